namespace Lexora.Configs;

/// <summary>Animation timing of color levels, in seconds unless noted.</summary>
public sealed class ColorLevelsAnimationData
{
    public float markerWaveStartAnimationDelay = 0.2f;
    public float markerWaveAnimationFrequency = 0.05f;
    public float colorLevelPopupPart1AnimationDelay = 1;
    public float wordsSwapAnimationDelay = 0.1f;
    public float delayBeforeMovingPaintedTiles = 1;
    public float delayBeforeShakingPaintedTiles = 0.5f;

    /// <summary>Progress of a swap, in percent, at which the second word starts to move.</summary>
    public float delayBeforeWordsSwapAnimation = 80;

    public float autoSelectNewMarkerDelay = 1;
}
