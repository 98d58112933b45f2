/*
 * Copies the ad units chosen by the backend from a wire message into mutable settings objects.
 * AdConfigBundle.From builds the whole tree, and the entry classes carry what is needed to merge a
 * newer list into an existing one. Key identifies an entry within its list, and Merge takes over
 * the values of the incoming entry. SessionAdUnitType contains a list itself, so its Merge hands
 * that list back to SettingsMerge, which makes the merge recursive.
 */
using EmberwickGames.Protocol.AdService;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>The ad units that the backend has selected for this session.</summary>
internal sealed class AdConfigBundle
{
    public BannerAdConfig? Banner = new();
    public SessionAdUnitConfig? SessionAdUnit = new();

    /// <summary>
    /// A part that is missing from the message becomes null, which replaces the empty default
    /// object. Null therefore differs from a part that is present but lists no ad units.
    /// </summary>
    public static AdConfigBundle? From(K? wire) =>
        wire == null
            ? null
            : new()
            {
                Banner =
                    wire.Ka == null
                        ? null
                        : new()
                        {
                            AdUnits =
                            [
                                .. wire.Ka.La.Select(static unit => new BannerAdUnitConfig { AdUnitId = unit.Ra }),
                            ],
                        },
                SessionAdUnit =
                    wire.Kb == null ? null : new() { AdTypes = [.. wire.Kb.Sa.Select(SessionAdUnitType.From)] },
            };
}

internal sealed class BannerAdConfig
{
    public List<BannerAdUnitConfig> AdUnits = [];

    public IEnumerable<string> GetAdUnitIds() => AdUnits.Select(static unit => unit.AdUnitId ?? "");
}

internal sealed class BannerAdUnitConfig : ISettingsEntry<BannerAdUnitConfig>
{
    public string? AdUnitId;

    public object? Key => AdUnitId;

    public void Merge(BannerAdUnitConfig incoming, SettingsMerge merge, string path) =>
        SettingsMerge.Take(ref AdUnitId, incoming.AdUnitId);
}

internal sealed class SessionAdUnitConfig
{
    public List<SessionAdUnitType> AdTypes = [];
}

/// <summary>The full-screen ad units of one type.</summary>
internal sealed class SessionAdUnitType : ISettingsEntry<SessionAdUnitType>
{
    public AdType AdType;
    public List<SessionAdUnit> AdUnits = [];

    /// <summary>
    /// The enum is boxed here, so compare keys with Equals; the operator == on two objects would
    /// compare references.
    /// </summary>
    public object Key => AdType;

    public static SessionAdUnitType From(T wire) =>
        new()
        {
            AdType = (AdType)wire.Ta,
            AdUnits =
            [
                .. wire.Tb.Select(static unit => new SessionAdUnit
                {
                    AdUnitId = unit.Ua,
                    DisableAutoRetries = unit.Ub,
                    DisableB2b = unit.Uc,
                }),
            ],
        };

    public IEnumerable<string> GetAdUnitIds() => AdUnits.Select(static unit => unit.AdUnitId ?? "");

    public void Merge(SessionAdUnitType incoming, SettingsMerge merge, string path)
    {
        AdType = incoming.AdType;
        // The path names the nested list: with the path "X" and a type that prints as Unspecified,
        // it is "X[Unspecified].AdUnits".
        merge.MergeByKey(AdUnits, incoming.AdUnits, $"{path}[{incoming.AdType}].AdUnits");
    }
}

internal sealed class SessionAdUnit : ISettingsEntry<SessionAdUnit>
{
    public string? AdUnitId;

    /// <summary>Whether the ad network must not retry failed loads itself.</summary>
    public bool DisableAutoRetries;

    /// <summary>Whether to list the ad unit in the network's parameter <c>disable_b2b_ad_unit_ids</c>.</summary>
    public bool DisableB2b;

    public object? Key => AdUnitId;

    public void Merge(SessionAdUnit incoming, SettingsMerge merge, string path)
    {
        SettingsMerge.Take(ref AdUnitId, incoming.AdUnitId);
        // A bool has no unset state, so an incoming false replaces an existing true.
        DisableAutoRetries = incoming.DisableAutoRetries;
        DisableB2b = incoming.DisableB2b;
    }
}
