namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Creates requests to the ad backend with all unreported data. The data is serialized and encrypted on a worker
/// thread. If that fails, the error is reported and the result is null.
/// </summary>
internal sealed class AdPoolRequestFactory(
    AdPoolRequestBuilder requests,
    AdPoolPayloadBuilder payloads,
    AdPoolRequestContext context,
    AdPoolRequestSerializer serializer,
    AdPoolPayloadEncryptor encryptor
)
{
    private static readonly string[] All = Paths(
        nameof(AdaptiveAdSettings),
        nameof(AdConfigBundle),
        nameof(CooldownSettings)
    );
    private static readonly string[] Changing = Paths(nameof(AdaptiveAdSettings), nameof(CooldownSettings));

    /// <summary>Creates a request for all settings.</summary>
    public Task<AdPoolRequestEnvelope?> CreateFull() => Create(All);

    /// <summary>Creates a request for only the settings that change while the game runs.</summary>
    public Task<AdPoolRequestEnvelope?> CreatePartial() => Create(Changing);

    /// <summary>Updates the timestamp of a request and encrypts it again for a retry.</summary>
    public Task<AdPoolRequestEnvelope?> Restamp(AdPoolRequestEnvelope envelope)
    {
        envelope.Header!.CreatedAt = requests.Now();
        return SerializeAndEncrypt(envelope);
    }

    private static string[] Paths(params string[] parts) =>
        [.. parts.Select(static part => AdPoolResponsePayload.FieldMaskPaths[part])];

    private Task<AdPoolRequestEnvelope?> Create(string[] paths) =>
        SerializeAndEncrypt(
            new()
            {
                Header = requests.BuildHeader(),
                FieldMask = context.MergeFieldMask(paths),
                Payload = payloads.Build(),
            }
        );

    private Task<AdPoolRequestEnvelope?> SerializeAndEncrypt(AdPoolRequestEnvelope envelope) =>
        Frame.OnWorker(() =>
        {
            envelope.PlainPayload ??= serializer.SerializePayload(envelope.Payload);
            envelope.Nonce = requests.CreateNonce();
            return encryptor.Encrypt(envelope);
        });
}
