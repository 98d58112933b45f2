namespace Lexora.SeasonEvent;

/// <summary>The season event that is on.</summary>
public sealed class SeasonEventManager : SceneSingleton<SeasonEventManager>
{
    public int CurrentLevelIndex => SaveManager.SeasonEvent?.currentLevelIndex ?? 0;

    /// <summary>The event's level in play was won.</summary>
    public void CompleteLevel()
    {
    }

    /// <summary>Opens the event's window after one of its levels, if that is due, and tells whether it did.</summary>
    public Task<bool> AutoOpenAfterLevelAsync() => Task.FromResult(false);

    /// <summary>Closes the accounts of events that are over.</summary>
    public Task AutoResolveExpiredAsync() => Task.CompletedTask;
}
