using SkiaSharp;

namespace PlayableLevel.Infrastructure.Services;

/// <summary>What a page may do of what the player has switched on or off.</summary>
public readonly record struct PlayableLevelPreferences(bool MusicEnabled, bool SoundEnabled, bool VibrationEnabled)
{
    public static readonly PlayableLevelPreferences AllEnabled = new(true, true, true);
}

/// <summary>How a page is shown.</summary>
/// <param name="frame">In pixels of the window; the whole window without one.</param>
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

/// <summary>What the player of a level is told. Each may be left out.</summary>
public sealed class PlayableLevelCallbacks
{
    public Action? OnLoadStarted { get; set; }

    public Action? OnLoaded { get; set; }

    public Action<PlayableLevelLoadFailure>? OnLoadFailed { get; set; }

    /// <summary>The player has won, which nothing can change any more. <see cref="OnFinished"/> is still to come.</summary>
    public Action? OnWon { get; set; }

    public Action<PlayableLevelResult>? OnFinished { get; set; }
}
