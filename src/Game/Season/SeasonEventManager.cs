namespace Lexora.SeasonEvent;

/// <summary>The season event that is on.</summary>
public sealed class SeasonEventManager : SceneSingleton<SeasonEventManager>
{
    public int CurrentLevelIndex => SaveManager.SeasonEvent?.currentLevelIndex ?? 0;

    /// <summary>The event's level in play was won.</summary>
    public void CompleteLevel()
    {
    }
}
