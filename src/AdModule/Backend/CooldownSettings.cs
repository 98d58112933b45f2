using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>From when on the next interstitial may come, as the backend has said last.</summary>
internal sealed class CooldownSettings : ICooldownSettings
{
    public Timestamp? NextInterAllowed;
    public Timestamp? NextInterUpdatedAt;

    DateTime? ICooldownSettings.NextInterAllowed => NextInterAllowed?.ToDateTime();

    DateTime? ICooldownSettings.NextInterUpdatedAt => NextInterUpdatedAt?.ToDateTime();

    public static CooldownSettings? From(W? wire) =>
        wire == null
            ? null
            : new() { NextInterAllowed = ValidOrNull(wire.Wa), NextInterUpdatedAt = ValidOrNull(wire.Wb) };

    /// <summary>A time that no calendar has counts as none.</summary>
    private static Timestamp? ValidOrNull(Timestamp? time)
    {
        try
        {
            return time?.ToDateTime() == null ? null : time;
        }
        catch (InvalidOperationException)
        {
            return null;
        }
    }
}
