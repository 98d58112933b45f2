namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>The decision whether a failed request is retried, and after which delay.</summary>
internal readonly record struct RetryDecision(bool ShouldRetry, long DelayMs)
{
    public static RetryDecision NoRetry => default;

    public static RetryDecision Retry(long delayMs) => new(true, Math.Max(0, delayMs));
}
