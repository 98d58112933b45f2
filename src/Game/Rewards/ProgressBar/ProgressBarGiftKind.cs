namespace Lexora.GiftProgressBar;

/// <summary>The kind of content that a step of the progress bar unlocks: a reward or a new feature.</summary>
public enum ProgressBarGiftKind
{
    Reward,
    Category,
    ColoredLevel,
    HardLevel,
    GluedTilesLevel,
    ScrewdriverLevel,
}
