namespace Lexora.Gameplay;

/// <summary>What the hint button offers, or does.</summary>
public enum HintButtonState
{
    NotAvailable,
    Available,
    AvailableWithRewardedAd,
    AvailableWithCoins,
    FTUE,
    Activated,
}
