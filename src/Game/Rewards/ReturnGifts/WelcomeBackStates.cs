namespace Lexora.WelcomeBack;

/// <summary>How the return gifts stand.</summary>
public enum WelcomeBackFeatureState
{
    Inactive,
    ActiveRewardAvailable,
    ActiveTimerRunning,
    Completed,
}

/// <summary>How one of their days stands. The next one counts as available also while its time runs.</summary>
public enum WelcomeBackDayState
{
    Locked,
    Available,
    Claimed,
}

/// <summary>Who has opened the return gifts.</summary>
public enum WelcomeBackOpenReason
{
    Auto,
    LobbyButton,
    OtherButton,
}
