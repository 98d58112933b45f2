namespace Lexora.BonusLevels.Services;

/// <summary>Tells the bonus levels that the player has come further. It stands after <see cref="LevelManager"/>, which goes on to the next level first.</summary>
public sealed class BonusLevelGameplayHooks : Component, IEventObserver<LevelCompletedEvent>
{
    public void OnNotify(LevelCompletedEvent completed)
    {
        if (completed.gameType == GameType.MainGame)
        {
            ServicesController.Instance.BonusLevelService?.NotifyLevelProgressed();
        }
    }
}
