using SkiaSharp;

namespace PlayableLevel.Infrastructure.Services;

/// <summary>The player's settings that a page has to respect.</summary>
public readonly record struct PlayableLevelPreferences(bool MusicEnabled, bool SoundEnabled, bool VibrationEnabled)
{
    public static readonly PlayableLevelPreferences AllEnabled = new(true, true, true);
}

/// <summary>Display options and start parameters of a page.</summary>
/// <param name="frame">Position and size in window pixels, or null for the whole window.</param>
public sealed class PlayableLevelWebViewSettings(
    SKRect? frame = null,
    SKColorF? backgroundColor = null,
    bool showSpinnerWhileLoading = true,
    PlayableLevelPreferences? preferences = null,
    string? language = null
)
{
    public static readonly PlayableLevelWebViewSettings Default = new();

    public SKRect? Frame => frame;

    public SKColorF BackgroundColor { get; } = backgroundColor ?? new(1, 1, 1);

    public bool ShowSpinnerWhileLoading => showSpinnerWhileLoading;

    public PlayableLevelPreferences Preferences { get; } = preferences ?? PlayableLevelPreferences.AllEnabled;

    public string? Language => language;
}

/// <summary>Notifications about a level. All of them are optional.</summary>
public sealed class PlayableLevelCallbacks
{
    public Action? OnLoadStarted { get; set; }

    public Action? OnLoaded { get; set; }

    public Action<PlayableLevelLoadFailure>? OnLoadFailed { get; set; }

    /// <summary>
    /// Called when the player has won and the result can no longer change. <see cref="OnFinished"/> is called later,
    /// when the page ends.
    /// </summary>
    public Action? OnWon { get; set; }

    public Action<PlayableLevelResult>? OnFinished { get; set; }
}
