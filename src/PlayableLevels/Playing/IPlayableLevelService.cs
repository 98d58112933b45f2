namespace PlayableLevel.Infrastructure.Services;

/// <summary>Plays one mini-game at a time. Its page is loaded, then shown, and ends with a result.</summary>
public interface IPlayableLevelService
{
    /// <summary>Whether a level is loaded or being loaded.</summary>
    bool IsActive { get; }

    /// <param name="relativePath">Path of an index.html that is shipped with the game.</param>
    void LoadFromStreamingAssets(
        string relativePath,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    );

    /// <param name="path">Path of an index.html, absolute or relative to the player's data folder.</param>
    void LoadFromPersistentDataPath(
        string path,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    );

    void Show();

    void ApplyPreferences(PlayableLevelPreferences preferences);

    /// <summary>
    /// Ends the level with the result <see cref="PlayableLevelResult.Exit"/>, unless the player has won.
    /// </summary>
    void Close();
}

/// <summary>The page of one level, from loading to its result.</summary>
public interface IPlayableLevelWebView
{
    event Action? LoadStarted;

    event Action? Loaded;

    event Action<PlayableLevelLoadFailure>? LoadFailed;

    /// <summary>
    /// Raised when the player has won. The page continues, but the result is a success from then on, however it ends.
    /// </summary>
    event Action? Won;

    event Action<PlayableLevelResult>? Finished;

    void Show();

    void ApplyPreferences(PlayableLevelPreferences preferences);

    void RequestExit();
}

/// <summary>Creates web views and starts loading their pages.</summary>
public interface IPlayableLevelWebViewFactory
{
    IPlayableLevelWebView CreateFromStreamingAssets(string relativePath, PlayableLevelWebViewSettings? settings);

    IPlayableLevelWebView CreateFromPersistentDataPath(string path, PlayableLevelWebViewSettings? settings);
}
