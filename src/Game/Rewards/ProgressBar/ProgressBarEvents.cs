namespace Lexora.GiftProgressBar;

/// <summary>Sent when the bar should show new progress towards the current reward.</summary>
public record struct ProgressBarProgressChangedEvent(int currentProgress, int requiredProgress, int rewardIndex);

/// <summary>Sent when the player has reached a reward. Its popup may open later.</summary>
public record struct ProgressBarCompletedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the player has received the reward.</summary>
public record struct ProgressBarRewardGrantedEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the player has closed the popup of the reward.</summary>
public record struct ProgressBarRewardPresentationCompleteEvent(int rewardIndex, ProgressBarGiftKind kind);

/// <summary>Sent when the NEW tag of the play button is removed.</summary>
public record struct ProgressBarNewTagConsumedEvent;
