/*
 * Checks how responses of the ad server are merged into the settings that the provider holds. The
 * constructor stores two ad units, a and b, and clears the recorded events, so each test sees only
 * the events of its own updates. Tests pass new settings through Update, or call the updater
 * directly if they need more than loading settings, and then compare object identity, order and
 * events.
 */
using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace Lexora.AdModule.Tests;

public sealed class SettingsMergeTests : ModuleTest
{
    private readonly CooldownSettingsProvider provider = new(new());
    private readonly AdPoolSettingsUpdater updater;
    private readonly List<string> events = [];

    public SettingsMergeTests()
    {
        updater = new(new(), provider, new(new(static () => false)));
        // Both handlers write to one list, so the tests can check the order between the two events
        // too.
        updater.AdUnitSettingsChanged += changed => events.Add($"{changed.Type} {changed.AdUnitId}");
        updater.SettingsUpdated += () => events.Add("updated");
        Update(Loading(N._1, Unit("a", "0.5"), Unit("b", "0.3")));
        events.Clear();
    }

    [Fact]
    public void Ad_settings_update_modifies_the_existing_ad_units_instead_of_replacing_them()
    {
        var type = provider.GetLoadingSettings(AdUnitType.Interstitial)!;
        var unit = provider.GetLoadingSettings(AdUnitType.Interstitial)!.AdUnits[1];
        // Relative to the stored units, a is missing, b has a new floor and c is new. The second
        // entry adds settings for another type.
        Update(Loading(N._1, Unit("c"), Unit("b", "0.7")), Loading(N._2, Unit("d")));
        Assert.Same(type, provider.GetLoadingSettings(AdUnitType.Interstitial));
        Assert.Same(unit, type.AdUnits[0]);
        // The existing unit comes before the new one, although the server sent c first.
        Assert.Equal(["b", "c"], type.GetAdUnitIds());
        Assert.Equal(["0.7"], unit.Bidfloor);
        // Only b is reported as changed, since c and d didn't exist before. The general event
        // follows once, at the end.
        Assert.Equal(["Interstitial b", "updated"], events);
    }

    [Fact]
    public void Ad_settings_update_without_ad_units_keeps_the_existing_ad_units()
    {
        // An update without entries removes nothing, but is still reported.
        Update();
        Assert.Equal(["a", "b"], provider.GetLoadingSettings(AdUnitType.Interstitial)!.GetAdUnitIds());
        Assert.Equal(["updated"], events);
    }

    [Fact]
    public void Ad_settings_update_raises_no_event_if_the_loading_settings_are_unchanged()
    {
        var showing = new P
        {
            Pa = N._2,
            Pb =
            {
                new Q { Qa = "1", Qb = N._1 },
                new Q { Qa = "2" },
            },
        };
        // The units have the same floors and differ only in order, which doesn't count as a
        // change.
        updater.Update(
            AdPoolResponsePayload.From(
                new()
                {
                    Ia = new() { Ja = { Loading(N._1, Unit("b", "0.3"), Unit("a", "0.5")) }, Jb = { showing } },
                    Ic = new() { Wa = new Timestamp { Seconds = 42 } },
                }
            )
        );
        // Not even the general event is raised, although the showing settings and the time below
        // were stored.
        Assert.Empty(events);
        Assert.Equal(["1", "2"], provider.GetShowingSettings(AdUnitType.Rewarded)!.Ads.Select(static ad => ad.FillId));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(42), provider.Value.NextInterAllowed);

        // This many seconds exceed the range of DateTime, so the time becomes null instead of
        // causing an exception.
        updater.Update(
            AdPoolResponsePayload.From(new() { Ic = new() { Wa = new Timestamp { Seconds = long.MaxValue } } })
        );
        Assert.Null(provider.Value.NextInterAllowed);
    }

    [Fact]
    public void Ad_settings_update_accepts_duplicate_ad_units_and_ad_units_without_an_ID()
    {
        // Contains duplicates on two levels: two entries for the same type, and d twice within the
        // second one.
        Update(Loading(N._2, Unit("")), Loading(N._2, Unit(""), Unit("d"), Unit("d", "9")));
        Assert.Contains(
            "[AdPoolSettingsUpdater] Found 1 duplicate(s) in AdaptiveAdSettings.Loading. Original count: 2, unique count: 1. Duplicates were discarded.",
            Lines
        );
        Assert.Contains(Lines, line => line.Contains("in AdaptiveAdSettings.Loading[Rewarded].AdUnits."));
        Update(Loading(N._2, Unit(""), Unit("d", "8")));
        // The unit without an ID ends up after d, although it was sent first.
        Assert.Equal(["d", ""], provider.GetLoadingSettings(AdUnitType.Rewarded)!.GetAdUnitIds());
        Assert.Equal(["8"], provider.GetLoadingSettings(AdUnitType.Rewarded)!.FindAdUnitSettings("d")!.Bidfloor);
    }

    private static M Loading(N type, params O[] units) => new() { Ma = type, Mg = { units } };

    /// <summary>
    /// Without floors, the unit gets an empty list.
    /// </summary>
    private static O Unit(string id, params string[] floors) => new() { Oa = id, Ob = { floors } };

    private void Update(params M[] loading) =>
        updater.Update(AdPoolResponsePayload.From(new() { Ia = new() { Ja = { loading } } }));
}
