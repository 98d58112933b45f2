namespace Lexora.GiftProgressBar;

/// <summary>Sent when the bar should show new progress towards the current reward.</summary>
public record struct ProgressBarProgressChangedEvent(int currentProgress, int requiredProgress, int rewardIndex);

/// <summary>Sent when a reward was reached and is pending.</summary>
public record struct ProgressBarCompletedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the pending reward was granted.</summary>
public record struct ProgressBarRewardGrantedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the pending reward was presented and the player closed it.</summary>
public record struct ProgressBarRewardPresentationCompleteEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the NEW tag of the play button is removed.</summary>
public record struct ProgressBarNewTagConsumedEvent;
