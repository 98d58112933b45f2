namespace Lexora.CoinEconomy;

/// <summary>What levels and adverts bring in coins, and what hints and moves cost.</summary>
public sealed class EconomyConfig : AbstractConfig
{
    /// <summary>Given once, when the player first has coins.</summary>
    public int startingCoins;

    public int rewardLevelNormal = 40;
    public int rewardLevelHard = 80;

    /// <summary>For each move that was left.</summary>
    [NonNegative]
    public int extraEnergyMultiplier = 2;

    public int reviveMode = (int)ReviveMode.CoinsOrAd;

    /// <summary>Whether each purchase of moves doubles the price of the next in the same attempt.</summary>
    public bool doubleRevivePrice = true;

    [NonNegative]
    public int powerUpsPrice = 400;

    /// <summary>The hints for that price.</summary>
    [NonNegative]
    public int powerUpsQuant = 2;

    /// <summary>Adverts for hints, until they are refilled.</summary>
    public int hintMaxRewarded = 2;

    /// <summary>Minutes from the last of them until they are.</summary>
    public int hintMaxResetTime = 1440;

    [NonNegative]
    public int freeCoins = 50;

    /// <summary>Minutes between free coins.</summary>
    public int freeCoinsTimer = 300;

    public ReviveMode GetReviveMode()
    {
        if (Enum.IsDefined((ReviveMode)reviveMode))
        {
            return (ReviveMode)reviveMode;
        }

        Log.Warning($"[EconomyConfig] Invalid reviveMode value: '{reviveMode}'. Defaulting to CoinsOrAd");
        return ReviveMode.CoinsOrAd;
    }

    public int GetFreeCoinsTimerSeconds() => int.CreateSaturating(60L * freeCoinsTimer);

    public int GetHintPrice() => powerUpsPrice;

    public int GetHintQuantity() => powerUpsQuant;

    public int GetHintMaxRewarded() => hintMaxRewarded;

    public int GetHintAdsResetTimeMinutes() => hintMaxResetTime;
}
