namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Sends a request to the ad backend, with retries within a time budget.</summary>
internal sealed class AdPoolRequestRetrier(
    AdPoolRequest sender,
    ExponentialBackoff backoff,
    AdPoolRetryPolicy policy,
    AdModuleErrorReporter errors
)
{
    /// <param name="refresh">
    /// Creates the request body for a retry. If it returns null, the previous body is sent again.
    /// </param>
    /// <param name="budgetMs">
    /// Milliseconds for all attempts together. The timeout of the first attempt isn't shortened.
    /// </param>
    /// <param name="isOutdated">Returns whether newer data is waiting. If so, the request isn't retried.</param>
    /// <returns>The response body; null if no attempt succeeded.</returns>
    public async Task<byte[]?> SendWithRetriesAsync(
        byte[] body,
        Func<Task<byte[]?>> refresh,
        long budgetMs,
        Func<bool> isOutdated,
        CancellationToken token = default
    )
    {
        var end = Clock.Real + budgetMs / 1000.0;
        var maxAttempts = backoff.GetMaxAttempts(budgetMs);
        double timeout = AdPoolRequest.AdPoolRequestTimeoutSeconds;
        for (var attempts = 1; ; attempts++)
        {
            var response = await sender.SendAsync(body, timeout, token);
            if (response.IsSuccess)
            {
                return response.Body;
            }

            if (attempts >= maxAttempts)
            {
                errors.Report($"[AdPoolRequest] [SendFail] Maximum retry attempts ({maxAttempts}) exhausted.");
                return null;
            }

            var decision = policy.Decide(response, attempts);
            if (!decision.ShouldRetry || isOutdated() || Clock.Real + decision.DelayMs / 1000.0 >= end)
            {
                return null;
            }

            await Frame.Delay(decision.DelayMs / 1000.0, Time.Real, token);
            timeout = Math.Min(AdPoolRequest.AdPoolRequestTimeoutSeconds, end - Clock.Real);
            body = await refresh() ?? body;
        }
    }
}
