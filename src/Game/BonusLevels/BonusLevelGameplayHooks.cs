namespace Lexora.BonusLevels.Services;

/// <summary>
/// Notifies the bonus level service when a main level is completed. Must come after <see cref="LevelManager"/> in the
/// scene's list, because the level manager increases the level number.
/// </summary>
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
