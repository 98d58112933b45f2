namespace Lexora.Animations;

/// <summary>
/// Playback speeds of clips with configurable timing. If the settings contain a duration, the clip is one second long,
/// so that its speed is the inverse of that duration.
/// </summary>
public static class AnimationSpeeds
{
    /// <summary>
    /// Minimum duration in seconds. Keeps invalid settings from stopping a clip or skipping its animation events.
    /// </summary>
    private const float MinDuration = 0.001f;
    private const float MinSpeed = 0.1f;

    private static AnimationData Timing => AnimationData.Current;

    public static float CategoryReveal() => Math.Max(MinSpeed, Timing.categoryRevealAnimationSpeed);

    /// <summary>
    /// Speed of the state in which a category strip waits until this many tiles have been revealed one by one.
    /// </summary>
    public static float CategoryWave(int tiles) => SpeedForDuration(tiles * Timing.revealAnimationDuration);

    public static float WordDrop() => SpeedForDuration(Timing.dropAnimationDuration);

    public static float TileSwap() => SpeedForDuration(Timing.swapAnimationDuration);

    public static float WordMergeSlide() => SpeedForDuration(Timing.slideAnimationDuration);

    public static float WordMoveDown() => SpeedForDuration(Timing.wordMoveDownAnimationDuration);

    public static float WordNewTile() => Math.Max(MinSpeed, Timing.newWordsSpawningAnimationSpeed);

    public static float FTUEHardModeAppear() => SpeedForDuration(Timing.ftueHardModeAnimationSpeed);

    public static float HardModeAppear() => SpeedForDuration(Timing.hardModeSplashAnimationSpeed);

    private static float SpeedForDuration(float seconds) => 1 / Math.Max(MinDuration, seconds);
}
