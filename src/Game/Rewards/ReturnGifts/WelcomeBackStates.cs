namespace Lexora.WelcomeBack;

/// <summary>State of the return gifts.</summary>
public enum WelcomeBackFeatureState
{
    Inactive,
    ActiveRewardAvailable,
    ActiveTimerRunning,
    Completed,
}

/// <summary>State of one day's gift. The next gift is Available even while the player has to wait for it.</summary>
public enum WelcomeBackDayState
{
    Locked,
    Available,
    Claimed,
}

/// <summary>How the popup with the return gifts was opened.</summary>
public enum WelcomeBackOpenReason
{
    Auto,
    LobbyButton,
    OtherButton,
}
