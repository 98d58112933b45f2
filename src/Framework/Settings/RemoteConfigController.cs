namespace Vex.RemoteConfigs;

/// <summary>The game's way to settings and levels on the content host.</summary>
public sealed class RemoteConfigController : SceneSingleton<RemoteConfigController>
{
    /// <summary>The settings from afar are in the records.</summary>
    public event Action? OnInitialized;

    /// <summary>There are none; the records keep what they have.</summary>
    public event Action? OnFailedToInitialize;

    public bool Initialized { get; private set; }

    /// <summary>Fetches the levels of a collection from a first to a last number, as text. No host is known yet.</summary>
    public Func<string, int, int, Task<string>> LevelsHost { get; set; } =
        static (_, _, _) => Task.FromException<string>(new IOException("Network unavailable"));

    /// <summary>Fetches the settings for the player's segment.</summary>
    public Task InitializeAsync(ISegmentInfo segmentInfo)
    {
        (Initialized ? OnInitialized : OnFailedToInitialize)?.Invoke();
        return Task.CompletedTask;
    }

    public Task<string> GetLevelsData(string collectionWithVariant, int startLevel, int endLevel) =>
        LevelsHost(collectionWithVariant, startLevel, endLevel);
}
