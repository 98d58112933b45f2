using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Loads house adverts that fill the screen, lets them grow old and shows them.</summary>
/// <param name="name">The format as a scenario names it.</param>
internal sealed class SimulatedFullscreenAds(Simulation network, string name, string format, bool isRewarded)
    : IFullscreenAds
{
    private readonly Dictionary<string, LoadedAd> loaded = [];
    private readonly HashSet<string> loading = [];
    private Show? current;

    public event Action<string, MediationAdInfo>? Loaded;

    public event Action<string, MediationErrorInfo>? LoadFailed;

    public event Action<string, MediationAdInfo>? Displayed;

    public event Action<string, MediationErrorInfo, MediationAdInfo>? DisplayFailed;

    public event Action<string, MediationAdInfo>? Clicked;

    public event Action<string, MediationAdInfo>? Hidden;

    public event Action<string, MediationAdInfo>? RevenuePaid;

    public event Action<string, string, MediationAdInfo>? ReviewCreativeIdGenerated;

    public event Action<string, MediationReward, MediationAdInfo>? RewardReceived;

    public void Load(string adUnitId)
    {
        var fault = network.Enter($"{name}.load");
        if (fault.Silent || !loading.Add(adUnitId))
        {
            return;
        }

        var latency = network.NextLatency();
        network.Answer($"{name}.load", latency, () =>
        {
            loading.Remove(adUnitId);
            if (!IsFresh(adUnitId))
            {
                var (advert, revenue, error) = network.Look(fault, adUnitId, network.Scenario.FullscreenAds);
                if (advert == null)
                {
                    network.Note($"{name} {adUnitId}: {error}");
                    LoadFailed?.Invoke(adUnitId, Simulation.Error(error, latency));
                    return;
                }

                loaded[adUnitId] = new(
                    advert,
                    Simulation.Describe(adUnitId, format, advert, revenue, latency),
                    Clock.Real
                );
            }

            network.Note($"{name} {adUnitId}: \"{loaded[adUnitId].Advert.Id}\" is loaded");
            Loaded?.Invoke(adUnitId, loaded[adUnitId].Info);
        });
    }

    public bool IsReady(string adUnitId) =>
        network.Enter($"{name}.isReady") is { Fails: false, Refuses: false, Silent: false } && IsFresh(adUnitId);

    void IFullscreenAds.Show(string adUnitId, string? placement)
    {
        var fault = network.Enter($"{name}.show");
        var isFresh = IsFresh(adUnitId);
        if (fault.Silent)
        {
            return;
        }

        loaded.Remove(adUnitId, out var ad);
        var info = (ad?.Info ?? Simulation.Describe(adUnitId, format, null, 0, 0)) with { Placement = placement ?? "" };
        network.Answer($"{name}.show", 0, () =>
        {
            var error =
                current != null ? MediationErrorCode.AdAlreadyShowing
                : fault.Refuses || ad == null ? MediationErrorCode.AdNotReady
                : !isFresh ? MediationErrorCode.AdExpired
                : fault.Fails || !Open(ad.Advert, info) ? (MediationErrorCode?)MediationErrorCode.DisplayFailed
                : null;
            if (error != null)
            {
                network.Note($"{name} {adUnitId}: {error}");
                DisplayFailed?.Invoke(adUnitId, Simulation.Error(error.Value), info);
            }
        });
    }

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        SetLocalExtraParameter(adUnitId, key, value);

    public void SetLocalExtraParameter(string adUnitId, string key, object? value)
    {
        network.Enter($"{name}.parameter");
        network.Parameters[(adUnitId, key)] = value;
    }

    /// <summary>What is there of each ad unit, for who looks for a fault.</summary>
    internal IEnumerable<string> States() =>
        loaded.Select(unit =>
            $"{name} {unit.Key}: \"{unit.Value.Advert.Id}\", {(IsFresh(unit.Key) ? "ready" : "too old")}"
        );

    private bool IsFresh(string adUnitId) =>
        loaded.TryGetValue(adUnitId, out var ad) && Clock.Real - ad.Since < network.Scenario.Expiry;

    private bool Open(HouseAd advert, MediationAdInfo info)
    {
        current = new Show(this, info);
        if (network.Screen.Open(advert, isRewarded, current))
        {
            return true;
        }

        current = null;
        return false;
    }

    /// <summary>Passes on what happens to the advert on the screen.</summary>
    private void Tell(string adUnitId, string happening, Action tell)
    {
        network.Note($"{name} {adUnitId}: {happening}");
        network.Tell($"{name}.{happening}", tell);
    }

    private void Remember(MediationAdInfo info) => network.Remember(info);

    private sealed record LoadedAd(HouseAd Advert, MediationAdInfo Info, double Since);

    private sealed class Show(SimulatedFullscreenAds ads, MediationAdInfo info) : IAdShow
    {
        private readonly string id = info.AdUnitIdentifier;

        public void Displayed()
        {
            ads.Remember(info);
            ads.Tell(id, "displayed", () => ads.Displayed?.Invoke(id, info));
            ads.Tell(id, "revenue", () => ads.RevenuePaid?.Invoke(id, info));
            ads.Tell(id, "reviewId", () =>
                ads.ReviewCreativeIdGenerated?.Invoke(id, $"{info.CreativeIdentifier}-review", info)
            );
        }

        public void Clicked() => ads.Tell(id, "clicked", () => ads.Clicked?.Invoke(id, info));

        public void RewardEarned() =>
            ads.Tell(id, "reward", () => ads.RewardReceived?.Invoke(id, new("reward", 1), info));

        public void Closed()
        {
            ads.current = null;
            ads.Tell(id, "hidden", () => ads.Hidden?.Invoke(id, info));
        }
    }
}
