namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Whether and when a failed request is retried.</summary>
internal readonly record struct RetryDecision(bool ShouldRetry, long DelayMs)
{
    public static RetryDecision NoRetry => default;

    public static RetryDecision Retry(long delayMs) => new(true, Math.Max(0, delayMs));
}
