namespace Lexora.GiftProgressBar;

/// <summary>The kind of content that a step of the progress bar unlocks: a reward or a new kind of level.</summary>
public enum ProgressBarGiftKind
{
    Reward,
    Category,
    ColoredLevel,
    HardLevel,
    GluedTilesLevel,
    ScrewdriverLevel,
}
