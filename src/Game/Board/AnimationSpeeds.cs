namespace Lexora.Animations;

/// <summary>The pace of clips that the animation settings time. A clip of one second takes as long as they say.</summary>
public static class AnimationSpeeds
{
    /// <summary>No setting, however wrong, may bring a clip to a standstill or past its moments.</summary>
    private const float MinDuration = 0.001f;
    private const float MinSpeed = 0.1f;

    private static AnimationData Timing => AnimationData.Current;

    public static float CategoryReveal() => Math.Max(MinSpeed, Timing.categoryRevealAnimationSpeed);

    /// <summary>Keeps time with the tiles of a row that light up one after the other.</summary>
    public static float CategoryWave(int tiles) => Within(tiles * Timing.revealAnimationDuration);

    public static float WordDrop() => Within(Timing.dropAnimationDuration);

    public static float TileSwap() => Within(Timing.swapAnimationDuration);

    public static float WordMergeSlide() => Within(Timing.slideAnimationDuration);

    public static float WordMoveDown() => Within(Timing.wordMoveDownAnimationDuration);

    public static float WordNewTile() => Math.Max(MinSpeed, Timing.newWordsSpawningAnimationSpeed);

    public static float FTUEHardModeAppear() => Within(Timing.ftueHardModeAnimationSpeed);

    public static float HardModeAppear() => Within(Timing.hardModeSplashAnimationSpeed);

    private static float Within(float seconds) => 1 / Math.Max(MinDuration, seconds);
}
