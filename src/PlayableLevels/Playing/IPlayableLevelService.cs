namespace PlayableLevel.Infrastructure.Services;

/// <summary>Plays one level at a time: a page that is loaded, then shown, and ends with a result.</summary>
public interface IPlayableLevelService
{
    /// <summary>Whether a level is loaded or being loaded.</summary>
    bool IsActive { get; }

    /// <param name="relativePath">Of an index page that is shipped with the game.</param>
    void LoadFromStreamingAssets(
        string relativePath,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    );

    /// <param name="path">Of an index page, as it is or from the player's data folder on.</param>
    void LoadFromPersistentDataPath(
        string path,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    );

    void Show();

    void ApplyPreferences(PlayableLevelPreferences preferences);

    /// <summary>Ends the level as left.</summary>
    void Close();
}

/// <summary>A page on its way from its loading to its result.</summary>
public interface IPlayableLevelWebView
{
    event Action? LoadStarted;

    event Action? Loaded;

    event Action<PlayableLevelLoadFailure>? LoadFailed;

    /// <summary>The player has won. The page goes on for a moment, and whatever ends it, the result is a success.</summary>
    event Action? Won;

    event Action<PlayableLevelResult>? Finished;

    void Show();

    void ApplyPreferences(PlayableLevelPreferences preferences);

    void RequestExit();
}

/// <summary>Makes views whose page is loading already.</summary>
public interface IPlayableLevelWebViewFactory
{
    IPlayableLevelWebView CreateFromStreamingAssets(string relativePath, PlayableLevelWebViewSettings? settings);

    IPlayableLevelWebView CreateFromPersistentDataPath(string path, PlayableLevelWebViewSettings? settings);
}
