using System.Security.Cryptography;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Each wait is about twice the one before, and never quite the same, so that not all players come back together.</summary>
internal sealed class ExponentialBackoff
{
    private const int BaseDelay = 150;
    private const int LongestDelay = 9000;
    private const int MostRetries = 10;

    /// <summary>What an attempt is reckoned to take.</summary>
    private const float AttemptCost = 2500;

    /// <summary>What a wait takes of its base on average.</summary>
    private const float DelayShare = 0.75f;

    /// <summary>The first attempt is free; the budget buys the others.</summary>
    public int GetMaxAttempts(long budgetMs)
    {
        var sum = 0;
        for (var attempt = 1; attempt <= MostRetries; attempt++)
        {
            var cost = BaseDelayMs(attempt - 1) * DelayShare + AttemptCost;
            if (cost + sum > budgetMs)
            {
                return attempt;
            }

            sum += (int)cost;
        }

        return MostRetries + 1;
    }

    public int GetDelayMs(int retry)
    {
        var half = BaseDelayMs(retry) / 2;
        return half + RandomNumberGenerator.GetInt32(half);
    }

    private static int BaseDelayMs(int retry) => (int)Math.Min(LongestDelay, BaseDelay * Math.Pow(2, retry));
}
