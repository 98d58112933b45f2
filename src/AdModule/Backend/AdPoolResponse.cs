using EmberwickGames.Protocol.AdService;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>A response of the ad backend. Decryption replaces the encrypted payload with the decrypted one.</summary>
internal sealed class AdPoolResponse
{
    public MessageHeader? Header;
    public byte[]? Payload;
    public byte[]? Nonce;

    public static AdPoolResponse From(B wire) =>
        new()
        {
            Header = MessageHeader.From(wire.Ba),
            Payload = wire.Bb.ToByteArray(),
            Nonce = wire.Bc.ToByteArray(),
        };
}

/// <summary>Settings sent by the backend. Missing parts leave the current settings unchanged.</summary>
internal sealed class AdPoolResponsePayload
{
    /// <summary>Path of each settings type in the field mask of a request.</summary>
    public static readonly IReadOnlyDictionary<string, string> FieldMaskPaths = new Dictionary<string, string>
    {
        [nameof(AdaptiveAdSettings)] = "ia",
        [nameof(AdConfigBundle)] = "ib",
        [nameof(CooldownSettings)] = "ic",
    };

    public AdaptiveAdSettings? AdaptiveAdSettings;
    public AdConfigBundle? AdConfigBundle;
    public CooldownSettings? CooldownSettings;

    public static AdPoolResponsePayload From(I wire) =>
        new()
        {
            AdaptiveAdSettings = AdaptiveAdSettings.From(wire.Ia),
            AdConfigBundle = AdConfigBundle.From(wire.Ib),
            CooldownSettings = CooldownSettings.From(wire.Ic),
        };
}
