namespace Lexora.GiftProgressBar;

/// <summary>A step of the progress bar: from which level on it is reached, and what it gives.</summary>
public sealed class ProgressBarRewardData
{
    public int rewardID;
    public ProgressBarGiftKind kind;
    public int unlockLevel;

    /// <summary>The title of its popup, or the category that the step brings.</summary>
    public string? displayTitleKey;

    public string? displayDescriptionKey;

    public bool IsValid() => unlockLevel >= 1 && rewardID > 0;
}
