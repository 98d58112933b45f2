using static EmberwickGames.Ads.Internal.Backend.RetryDecision;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Decides by status code and number of attempts whether and when a failed request is retried.</summary>
internal sealed class AdPoolRetryPolicy(ExponentialBackoff backoff)
{
    private const int RateLimitDelayMs = 5000;

    /// <param name="attempts">Number of attempts so far.</param>
    public RetryDecision Decide(AdPoolHttpResponse response, int attempts) =>
        (int)response.StatusCode switch
        {
            0 or 408 or 500 or 502 or 504 => Retry(backoff.GetDelayMs(attempts - 1)),
            401 when attempts <= 1 => Retry(backoff.GetDelayMs(0)),
            429 when attempts <= 1 => Retry(response.RetryAfterSeconds * 1000L ?? RateLimitDelayMs),
            503 => Retry(response.RetryAfterSeconds * 1000L ?? backoff.GetDelayMs(attempts - 1)),
            _ => NoRetry,
        };
}
