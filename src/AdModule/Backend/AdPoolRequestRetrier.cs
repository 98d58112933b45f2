namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Repeats a request until it succeeds or its time is used up.</summary>
internal sealed class AdPoolRequestRetrier(
    AdPoolRequest sender,
    ExponentialBackoff backoff,
    AdPoolRetryPolicy policy,
    AdModuleErrorReporter errors
)
{
    /// <param name="refresh">Creates the body for the next attempt; null repeats the previous one.</param>
    /// <param name="budgetMs">Real time for all attempts together. The first attempt isn't cut short.</param>
    /// <param name="isOutdated">Whether newer data is waiting to be sent.</param>
    /// <returns>The body of the response; null if there was none in time.</returns>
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
