namespace Lexora.GiftProgressBar;

/// <summary>What waits at a step of the progress bar: a reward or a new kind of level.</summary>
public enum ProgressBarGiftKind
{
    Reward,
    Category,
    ColoredLevel,
    HardLevel,
    GluedTilesLevel,
    ScrewdriverLevel,
}
