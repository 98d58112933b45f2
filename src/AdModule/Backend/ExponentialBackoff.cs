using System.Security.Cryptography;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Calculates retry delays. The maximum delay doubles with each retry, up to 9 s. Each delay is a random value between
/// half the maximum and the maximum, so that the clients don't all retry at the same time.
/// </summary>
internal sealed class ExponentialBackoff
{
    private const int BaseDelay = 150;
    private const int MaxDelay = 9000;
    private const int MaxRetries = 10;

    /// <summary>Estimated duration of an attempt, in milliseconds.</summary>
    private const float EstimatedAttemptDuration = 2500;

    /// <summary>Average delay relative to the maximum delay of a retry.</summary>
    private const float AverageDelayFactor = 0.75f;

    /// <summary>
    /// Returns the max number of attempts within a time budget. The first attempt doesn't use up any of the budget.
    /// </summary>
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
