namespace Lexora.Gameplay;

/// <summary>State of the hint button.</summary>
public enum HintButtonState
{
    NotAvailable,
    Available,
    AvailableWithRewardedAd,
    AvailableWithCoins,
    FTUE,
    Activated,
}
