namespace Lexora.GiftProgressBar;

/// <summary>A step of the progress bar: the level at which it is reached, and what it unlocks.</summary>
public sealed class ProgressBarRewardData
{
    public int rewardID;
    public ProgressBarGiftKind kind;
    public int unlockLevel;

    /// <summary>Text key of the popup's title, or the name of the category that the step introduces.</summary>
    public string? displayTitleKey;

    public string? displayDescriptionKey;

    public bool IsValid() => unlockLevel >= 1 && rewardID > 0;
}
