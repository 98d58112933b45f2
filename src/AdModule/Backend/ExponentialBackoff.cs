using System.Security.Cryptography;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Each wait is about twice the one before, and never quite the same, so that not all players come back together.</summary>
internal sealed class ExponentialBackoff
{
    private const int BaseDelay = 150;
    private const int MaxDelay = 9000;
    private const int MaxRetries = 10;

    /// <summary>What an attempt is reckoned to take.</summary>
    private const float EstimatedAttemptDuration = 2500;

    /// <summary>What a wait takes of its base on average.</summary>
    private const float AverageDelayFactor = 0.75f;

    /// <summary>The first attempt is free; the budget buys the others.</summary>
    public int GetMaxAttempts(long budgetMs)
    {
        var sum = 0;
        for (var attempt = 1; attempt <= MaxRetries; attempt++)
        {
            var cost = BaseDelayMs(attempt - 1) * AverageDelayFactor + EstimatedAttemptDuration;
            if (cost + sum > budgetMs)
            {
                return attempt;
            }

            sum += (int)cost;
        }

        return MaxRetries + 1;
    }

    public int GetDelayMs(int retry)
    {
        var half = BaseDelayMs(retry) / 2;
        return half + RandomNumberGenerator.GetInt32(half);
    }

    private static int BaseDelayMs(int retry) => (int)Math.Min(MaxDelay, BaseDelay * Math.Pow(2, retry));
}
