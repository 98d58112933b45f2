using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace Lexora.AdModule.Tests;

public sealed class SettingsMergeTests : ModuleTest
{
    private readonly CooldownSettingsProvider store = new(new());
    private readonly AdPoolSettingsUpdater updater;
    private readonly List<string> told = [];

    public SettingsMergeTests()
    {
        updater = new(new(), store, new(new(static () => false)));
        updater.AdUnitSettingsChanged += changed => told.Add($"{changed.Type} {changed.AdUnitId}");
        updater.SettingsUpdated += () => told.Add("updated");
        Update(Loading(N._1, Unit("a", "0.5"), Unit("b", "0.3")));
        told.Clear();
    }

    [Fact]
    public void What_others_hold_on_to_is_brought_up_to_date_in_its_place()
    {
        var (kind, unit) = (
            store.GetLoadingSettings(AdUnitType.Interstitial)!,
            store.GetLoadingSettings(AdUnitType.Interstitial)!.AdUnits[1]
        );
        Update(Loading(N._1, Unit("c"), Unit("b", "0.7")), Loading(N._2, Unit("d")));
        Assert.Same(kind, store.GetLoadingSettings(AdUnitType.Interstitial));
        Assert.Same(unit, kind.AdUnits[0]);
        Assert.Equal(["b", "c"], kind.GetAdUnitIds());
        Assert.Equal(["0.7"], unit.Bidfloor);
        Assert.Equal(["Interstitial b", "updated"], told);
    }

    [Fact]
    public void An_empty_list_changes_nothing_but_is_told()
    {
        Update();
        Assert.Equal(["a", "b"], store.GetLoadingSettings(AdUnitType.Interstitial)!.GetAdUnitIds());
        Assert.Equal(["updated"], told);
    }

    [Fact]
    public void What_is_the_same_or_only_for_shows_is_not_told()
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
        updater.Update(
            AdPoolResponsePayload.From(
                new()
                {
                    Ia = new() { Ja = { Loading(N._1, Unit("b", "0.3"), Unit("a", "0.5")) }, Jb = { showing } },
                    Ic = new() { Wa = new Timestamp { Seconds = 42 } },
                }
            )
        );
        Assert.Empty(told);
        Assert.Equal(["1", "2"], store.GetShowingSettings(AdUnitType.Rewarded)!.Ads.Select(static ad => ad.FillId));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(42), store.Value.NextInterAllowed);

        updater.Update(
            AdPoolResponsePayload.From(new() { Ic = new() { Wa = new Timestamp { Seconds = long.MaxValue } } })
        );
        Assert.Null(store.Value.NextInterAllowed);
    }

    [Fact]
    public void Repeated_and_nameless_entries_do_no_harm()
    {
        Update(Loading(N._2, Unit("")), Loading(N._2, Unit(""), Unit("d"), Unit("d", "9")));
        Assert.Contains(
            "[AdPoolSettingsUpdater] Found 1 duplicate(s) in AdaptiveAdSettings.Loading. Original count: 2, unique count: 1. Duplicates were discarded.",
            Lines
        );
        Assert.Contains(Lines, line => line.Contains("in AdaptiveAdSettings.Loading[Rewarded].AdUnits."));
        Update(Loading(N._2, Unit(""), Unit("d", "8")));
        Assert.Equal(["d", ""], store.GetLoadingSettings(AdUnitType.Rewarded)!.GetAdUnitIds());
        Assert.Equal(["8"], store.GetLoadingSettings(AdUnitType.Rewarded)!.FindAdUnitSettings("d")!.Bidfloor);
    }

    private static M Loading(N type, params O[] units) => new() { Ma = type, Mg = { units } };

    private static O Unit(string id, params string[] floors) => new() { Oa = id, Ob = { floors } };

    private void Update(params M[] loading) =>
        updater.Update(AdPoolResponsePayload.From(new() { Ia = new() { Ja = { loading } } }));
}
