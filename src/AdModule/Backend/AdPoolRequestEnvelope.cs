using EmberwickGames.Protocol.AdService;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// A request to the ad backend. Only the reported data is encrypted, not the header and the list of requested settings.
/// </summary>
internal sealed class AdPoolRequestEnvelope
{
    public required MessageHeader? Header;

    /// <summary>The settings requested from the backend.</summary>
    public required FieldMask FieldMask;

    /// <summary>
    /// The data reported by this request. If the backend doesn't respond, the next request reports it again.
    /// </summary>
    public required AdPoolRequestPayload Payload;

    public byte[]? PlainPayload;
    public byte[]? EncryptedPayload;
    public byte[]? Nonce;

    public A ToWire() =>
        new()
        {
            Aa = Header?.ToWire(),
            Ab = FieldMask,
            Ac = ByteString.CopyFrom(EncryptedPayload ?? []),
            Ad = ByteString.CopyFrom(Nonce ?? []),
        };
}
