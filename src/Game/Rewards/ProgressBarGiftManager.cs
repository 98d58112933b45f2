namespace Lexora.GiftProgressBar;

/// <summary>Gifts on the way to the next new thing. The game has none yet.</summary>
public sealed class ProgressBarGiftManager : SceneSingleton<ProgressBarGiftManager>
{
    /// <summary>Whether no level was won yet since the start.</summary>
    public bool IsStartUp => true;

    public bool IsRewardPendingPresentation => false;

    public bool TryShowCurrentRewardPopup() => false;

    /// <summary>Shows what the player has reached before another level begins.</summary>
    public bool TryPresentRewardNow() => false;
}
