/*
 * Posts one request body on a worker thread and waits for the response up to a time limit.
 * SendAsync stores the start time and whether the app was in the background, and Report adds both
 * to each error message. These two fields belong to the current call, so calls on the same
 * instance must not overlap.
 */
namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Sends a single request without retries. If the server didn't respond, reports the error and returns a response with
/// the status code 0.
/// </summary>
internal sealed class AdPoolRequest(AdPoolEndpoints endpoints, RetryAfterParser parser, AdModuleErrorReporter errors)
{
    /// <summary>
    /// Also the upper limit that AdPoolRequestRetrier sets for the timeout of each attempt.
    /// </summary>
    public const int AdPoolRequestTimeoutSeconds = 10;

    private double startedAt;
    private bool wasInBackground;

    /// <param name="timeout">Timeout in seconds.</param>
    public async Task<AdPoolHttpResponse> SendAsync(byte[] body, double timeout, CancellationToken token)
    {
        var stage = Stage.Current!;
        startedAt = Clock.Real;
        wasInBackground = !stage.IsInFront;
        stage.FocusChanged += OnFocusChanged;
        // The linked source lets this method stop its own exchange without cancelling the caller's
        // token.
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            // Send on a worker thread, because the first request of a session takes longer than a frame.
            var exchange = Frame.OnWorker(() => Send(body, cancellation.Token), token);
            if (!await Frame.Within(exchange, timeout, token))
            {
                throw new TimeoutException("Request timeout");
            }

            var response = await exchange;
            // An error status is reported but still returned, because the retrier decides by the
            // response whether to try again.
            if ((int)response.StatusCode >= 300)
            {
                Report(nameof(HttpRequestException), $"HTTP/1.1 {(int)response.StatusCode}");
            }

            return response;
        }
        catch (Exception exception) when (!token.IsCancellationRequested)
        {
            Report(exception.GetType().Name, exception.Message, exception);
        }
        catch (OperationCanceledException) { }
        finally
        {
            stage.FocusChanged -= OnFocusChanged;
            // After a timeout the exchange is still running, and this stops it. After a completed
            // exchange it has no effect.
            cancellation.Cancel();
        }

        return new();
    }

    /// <summary>
    /// Once true, the flag stays true for this request, even if the app returns to the front.
    /// </summary>
    private void OnFocusChanged(bool isInFront) => wasInBackground |= !isInFront;

    private async Task<AdPoolHttpResponse> Send(byte[] body, CancellationToken token)
    {
        using var request = endpoints.Build(body);
        using var response = await Web.Direct.SendAsync(request, token);
        return await parser.FromResponse(response, token);
    }

    private void Report(string error, string message, Exception? exception = null) =>
        errors.Report(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[AdPoolRequest] [SendFail] [ResponseTime: {(Clock.Real - startedAt) * 1000:0}ms{(wasInBackground ? " (app was in background)" : "")}] {error}: {message}"
            ),
            exception
        );
}
