namespace Vex.RemoteConfigs;

/// <summary>The game's way to settings and levels on the content host.</summary>
public sealed class RemoteConfigController : SceneSingleton<RemoteConfigController>
{
    /// <summary>Fetches the levels of a collection from a first to a last number, as text. No host is known yet.</summary>
    public Func<string, int, int, Task<string>> LevelsHost { get; set; } =
        static (_, _, _) => Task.FromException<string>(new IOException("Network unavailable"));

    public Task<string> GetLevelsData(string collectionWithVariant, int startLevel, int endLevel) =>
        LevelsHost(collectionWithVariant, startLevel, endLevel);
}
