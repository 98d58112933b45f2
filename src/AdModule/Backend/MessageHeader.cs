using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>What stands in the clear before every message, and by which it is sealed.</summary>
internal sealed class MessageHeader
{
    public string? RequestId;
    public Timestamp? CreatedAt;
    public string? SdkVersion;

    public static MessageHeader? From(C? wire) =>
        wire == null
            ? null
            : new()
            {
                RequestId = wire.Ca,
                CreatedAt = wire.Cb,
                SdkVersion = wire.Cc,
            };

    public C ToWire() =>
        new()
        {
            Ca = RequestId ?? "",
            Cb = CreatedAt,
            Cc = SdkVersion ?? "",
        };
}
