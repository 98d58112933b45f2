using EmberwickGames.Protocol.AdService;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// A complete request. Its header and the list of requested fields are plain, the reported data is encrypted.
/// </summary>
internal sealed class AdPoolRequestEnvelope
{
    public required MessageHeader? Header;

    /// <summary>The settings requested from the backend.</summary>
    public required FieldMask FieldMask;

    /// <summary>The reported data. It is kept so that a retry can encrypt it again.</summary>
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
