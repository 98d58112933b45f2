namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Sends reports to the ad backend and applies its responses. Only one request runs at a time. Calls made during a
/// request share one follow-up request, and all callers get the same result.
/// </summary>
internal sealed class AdPoolClient(
    AdPoolRequestFactory factory,
    AdPoolRequestContext context,
    AdPoolRequestSerializer serializer,
    AdPoolRequestRetrier retrier,
    AdPoolPayloadEncryptor encryptor,
    AdPoolSettingsUpdater updater,
    CooldownSettingsProvider settings
)
{
    private const int DefaultBudgetSeconds = 10;

    private TaskCompletionSource<AdPoolResponse?>? inFlight;
    private bool anotherRequestWaiting;
    private bool responseReceived;

    private long BudgetMs =>
        1000L
        * (
            settings
                .AdaptiveAdSettings.Loading.Find(static type => type.RequestTimeBudgetSeconds > 0)
                ?.RequestTimeBudgetSeconds
            ?? DefaultBudgetSeconds
        );

    /// <summary>
    /// Sends all unreported data. Returns the latest response, or null if there was none or it was invalid.
    /// </summary>
    public async Task<AdPoolResponse?> RequestAsync()
    {
        if (inFlight != null)
        {
            anotherRequestWaiting = true;
            return await inFlight.Task;
        }

        var shared = inFlight = new(TaskCreationOptions.RunContinuationsAsynchronously);
        AdPoolResponse? result = null;
        try
        {
            return result = await SendPendingRequests();
        }
        finally
        {
            inFlight = null;
            shared.TrySetResult(result);
        }
    }

    private async Task<AdPoolResponse?> SendPendingRequests()
    {
        AdPoolResponse? result = null;
        do
        {
            anotherRequestWaiting = false;
            var envelope = await (responseReceived ? factory.CreatePartial() : factory.CreateFull());
            if (
                envelope != null
                && serializer.SerializeRequest(envelope) is { } request
                && await retrier.SendWithRetriesAsync(
                    request,
                    () => Refresh(envelope),
                    BudgetMs,
                    () => anotherRequestWaiting
                )
                    is { } body
            )
            {
                responseReceived = true;
                (result, var payload) = await Frame.OnWorker(() => Open(body));
                if (payload != null)
                {
                    updater.Update(payload);
                }

                context.ClearAfterResponse(envelope);
            }
        } while (anotherRequestWaiting);
        return result;
    }

    private async Task<byte[]?> Refresh(AdPoolRequestEnvelope envelope) =>
        await factory.Restamp(envelope) is { } restamped ? serializer.SerializeRequest(restamped) : null;

    /// <summary>Decrypts and parses a response. Both results are null if that fails.</summary>
    private (AdPoolResponse? Response, AdPoolResponsePayload? Payload) Open(byte[] body) =>
        serializer.ParseResponse(body) is { } response
        && encryptor.Decrypt(response) is { Payload: { } plain }
        && serializer.ParsePayload(plain) is { } payload
            ? (response, payload)
            : (null, null);
}
