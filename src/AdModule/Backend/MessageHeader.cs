using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// The unencrypted header of a message. The request ID and time are authenticated together with the encrypted data, so
/// they can't be changed.
/// </summary>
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
