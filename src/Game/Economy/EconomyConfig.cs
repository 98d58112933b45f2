namespace Lexora.CoinEconomy;

/// <summary>Coin rewards, and prices in coins.</summary>
public sealed class EconomyConfig : AbstractConfig
{
    /// <summary>Coins granted once, when the player unlocks coins.</summary>
    public int startingCoins;

    public int rewardLevelNormal = 40;
    public int rewardLevelHard = 80;

    /// <summary>Coins for each move left at the end of a level.</summary>
    [NonNegative]
    public int extraEnergyMultiplier = 2;

    /// <summary>How players can pay for extra moves: the numeric value of a <see cref="ReviveMode"/>.</summary>
    public int reviveMode = (int)ReviveMode.CoinsOrAd;

    /// <summary>Whether each purchase of moves doubles the price of the next one in the same attempt.</summary>
    public bool doubleRevivePrice = true;

    /// <summary>Price of one hint purchase, in coins.</summary>
    [NonNegative]
    public int powerUpsPrice = 400;

    /// <summary>Number of hints in one purchase.</summary>
    [NonNegative]
    public int powerUpsQuant = 2;

    /// <summary>Number of ads that the player can watch for hints before the cooldown starts.</summary>
    public int hintMaxRewarded = 2;

    /// <summary>Cooldown in minutes after the player has watched the maximum number of ads for hints.</summary>
    public int hintMaxResetTime = 1440;

    /// <summary>Coins for watching an ad in the shop.</summary>
    [NonNegative]
    public int freeCoins = 50;

    /// <summary>Cooldown between two claims of free coins, in minutes.</summary>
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
