using EmberwickGames.Protocol.AdService;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>A request as it travels: header and wishes in the clear, the report sealed.</summary>
internal sealed class AdPoolRequestEnvelope
{
    public required MessageHeader? Header;

    /// <summary>The parts of the answer that are asked for.</summary>
    public required FieldMask FieldMask;

    /// <summary>What is reported. It stays here, so that a later attempt can seal it anew.</summary>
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
