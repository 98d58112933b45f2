namespace Lexora.Configs;

/// <summary>
/// Timing of the board's animations. Delays, durations and frequencies are in seconds, movement speeds in canvas units
/// per second, and curves are names of easing functions.
/// </summary>
public sealed class AnimationData
{
    public float wordSpawnAnimationDelay = 0.1f;

    public float dropAnimationDuration = 0.2f;
    public string dropAnimationCurve = "out";
    public float dropAnimationSpeed = 1000;
    public float dropAnimationMinDuration = 0.05f;
    public float dropAnimationMaxDuration = 0.3f;

    public float swapAnimationDuration = 0.2f;
    public string swapAnimationCurve = "out";
    public float swapAnimationSpeed = 1000;
    public float swapAnimationMinDuration = 0.05f;
    public float swapAnimationMaxDuration = 0.3f;
    public float enableSwapTileDelay = 0.1f;

    public float revealAnimationDuration = 0.2f;
    public float categoryRevealDelay = 0.2f;
    public float categoryRevealAnimationSpeed = 1;

    public float mergeStartAnimationDelay = 0.1f;
    public float slideAnimationDuration = 0.2f;
    public string slideAnimationCurve = "out";
    public float slideAnimationFrequency = 0.05f;
    public float wordMoveDownAnimationDelay = 0.2f;
    public float wordMoveDownAnimationDuration = 1;
    public string wordMoveDownAnimationCurve = "out";
    public float newWordsSpawningAnimationDelay = 0.2f;
    public float newWordsSpawningAnimationSpeed = 1;

    public float hintSequenceDelay = 0.2f;

    [Unused]
    public float extraCategoryStartDelay = 2.5f;

    [Unused]
    public float extraCategoryWordsRevealDelay = 0.05f;

    public float extraCategoryWordsRevealDuration = 0.2f;

    [Unused]
    public float extraCategoryWordMoveOffset = 5;

    [Unused]
    public float extraCategoryRevealSequenceDelayBottomToTop = 0.05f;

    [Unused]
    public float delayBetweenTopToBottomWordsRevealExtraCategory = 0.05f;

    [Unused]
    public float extraCategoryRevealSequenceDelayTopToBottom = 0.05f;

    // Despite their names, the speeds of the hard mode animations are durations in seconds, so higher values are
    // slower.
    public float ftueHardModeAnimationSpeed = 1;
    public float hardModeSplashAnimationSpeed = 1;
    public float hardModeSplashAnimationDisappearDelay = 1;

    /// <summary>The animation timing from the current settings.</summary>
    public static AnimationData Current => ConfigController.Instance.GetConfig<AnimationConfig>().animationData;

    // Skip the reveal animations while a saved board is restored, because its categories were already found.
    public float RevealAnimationDuration => IsResuming ? 0 : revealAnimationDuration;
    public float CategoryRevealDelay => IsResuming ? 0 : categoryRevealDelay;

    private static bool IsResuming => GameManager.Instance.IsLoadingSave;
}
