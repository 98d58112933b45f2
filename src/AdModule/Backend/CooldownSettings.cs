using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// The time from which the backend allows the next interstitial, and the time at which it decided this.
/// </summary>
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

    /// <summary>Returns null for a timestamp outside the valid range of dates.</summary>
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
