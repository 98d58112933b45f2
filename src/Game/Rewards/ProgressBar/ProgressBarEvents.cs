namespace Lexora.GiftProgressBar;

/// <summary>The progress towards the current gift is to be shown.</summary>
public record struct ProgressBarProgressChangedEvent(int currentProgress, int requiredProgress, int rewardIndex);

/// <summary>A gift of the bar was reached and waits for the player.</summary>
public record struct ProgressBarCompletedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>The rewards of the waiting gift were granted.</summary>
public record struct ProgressBarRewardGrantedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>The waiting gift was presented and claimed.</summary>
public record struct ProgressBarRewardPresentationCompleteEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>The NEW tag of the play button was used up.</summary>
public record struct ProgressBarNewTagConsumedEvent;
