using EmberwickGames.Protocol.AdService;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>An answer as it travels. Opening it puts the plain payload in the place of the sealed one.</summary>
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

/// <summary>What the backend wants. A part that is absent stays as it was.</summary>
internal sealed class AdPoolResponsePayload
{
    /// <summary>The names of the parts in a request's field mask.</summary>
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
