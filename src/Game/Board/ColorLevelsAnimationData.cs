namespace Lexora.Configs;

/// <summary>The timing of colour levels, in seconds.</summary>
public sealed class ColorLevelsAnimationData
{
    public float markerWaveStartAnimationDelay = 0.2f;
    public float markerWaveAnimationFrequency = 0.05f;
    public float colorLevelPopupPart1AnimationDelay = 1;
    public float wordsSwapAnimationDelay = 0.1f;
    public float delayBeforeMovingPaintedTiles = 1;
    public float delayBeforeShakingPaintedTiles = 0.5f;

    /// <summary>The per cent of a swap after which the second word sets off.</summary>
    public float delayBeforeWordsSwapAnimation = 80;

    public float autoSelectNewMarkerDelay = 1;
}
