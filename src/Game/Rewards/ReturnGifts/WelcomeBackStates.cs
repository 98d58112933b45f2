namespace Lexora.WelcomeBack;

/// <summary>State of the return gifts.</summary>
public enum WelcomeBackFeatureState
{
    Inactive,
    ActiveRewardAvailable,
    ActiveTimerRunning,
    Completed,
}

/// <summary>State of one day. The next day is Available even while its cooldown is running.</summary>
public enum WelcomeBackDayState
{
    Locked,
    Available,
    Claimed,
}

/// <summary>How the return gifts were opened.</summary>
public enum WelcomeBackOpenReason
{
    Auto,
    LobbyButton,
    OtherButton,
}
