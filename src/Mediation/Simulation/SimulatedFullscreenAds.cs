using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Loads and shows full-screen house ads, which expire after a while.</summary>
/// <param name="name">Name by which simulation scenarios refer to this ad format.</param>
internal sealed class SimulatedFullscreenAds(SimulationContext network, string name, string format, bool isRewarded)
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
        var fault = network.BeginOperation($"{name}.load");
        if (fault.Silent || !loading.Add(adUnitId))
        {
            return;
        }

        var latency = network.NextLatency();
        network.Respond($"{name}.load", latency, () =>
        {
            loading.Remove(adUnitId);
            if (!HasUnexpiredAd(adUnitId))
            {
                var (ad, revenue, error) = network.SelectAd(fault, adUnitId, network.Scenario.FullscreenAds);
                if (ad == null)
                {
                    network.LogVerbose($"{name} {adUnitId}: {error}");
                    LoadFailed?.Invoke(adUnitId, SimulationContext.Error(error, latency));
                    return;
                }

                loaded[adUnitId] = new(
                    ad,
                    SimulationContext.CreateAdInfo(adUnitId, format, ad, revenue, latency),
                    Clock.Real
                );
            }

            network.LogVerbose($"{name} {adUnitId}: \"{loaded[adUnitId].Ad.Id}\" is loaded");
            Loaded?.Invoke(adUnitId, loaded[adUnitId].Info);
        });
    }

    public bool IsReady(string adUnitId) =>
        network.BeginOperation($"{name}.isReady") is { Fails: false, Refuses: false, Silent: false }
        && HasUnexpiredAd(adUnitId);

    void IFullscreenAds.Show(string adUnitId, string? placement)
    {
        var fault = network.BeginOperation($"{name}.show");
        var isFresh = HasUnexpiredAd(adUnitId);
        if (fault.Silent)
        {
            return;
        }

        loaded.Remove(adUnitId, out var ad);
        var info = (ad?.Info ?? SimulationContext.CreateAdInfo(adUnitId, format, null, 0, 0)) with
        {
            Placement = placement ?? "",
        };
        network.Respond($"{name}.show", 0, () =>
        {
            var error =
                current != null ? MediationErrorCode.AdAlreadyShowing
                : fault.Refuses || ad == null ? MediationErrorCode.AdNotReady
                : !isFresh ? MediationErrorCode.AdExpired
                : fault.Fails || !Open(ad.Ad, info) ? (MediationErrorCode?)MediationErrorCode.DisplayFailed
                : null;
            if (error != null)
            {
                network.LogVerbose($"{name} {adUnitId}: {error}");
                DisplayFailed?.Invoke(adUnitId, SimulationContext.Error(error.Value), info);
            }
        });
    }

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        SetLocalExtraParameter(adUnitId, key, value);

    public void SetLocalExtraParameter(string adUnitId, string key, object? value)
    {
        network.BeginOperation($"{name}.parameter");
        network.Parameters[(adUnitId, key)] = value;
    }

    /// <summary>Load state of each ad unit, for debugging.</summary>
    internal IEnumerable<string> States() =>
        loaded.Select(unit =>
            $"{name} {unit.Key}: \"{unit.Value.Ad.Id}\", {(HasUnexpiredAd(unit.Key) ? "ready" : "expired")}"
        );

    private bool HasUnexpiredAd(string adUnitId) =>
        loaded.TryGetValue(adUnitId, out var ad) && Clock.Real - ad.Since < network.Scenario.Expiry;

    private bool Open(HouseAd ad, MediationAdInfo info)
    {
        current = new Show(this, info);
        if (network.Screen.Open(ad, isRewarded, current))
        {
            return true;
        }

        current = null;
        return false;
    }

    /// <summary>Reports an event of the visible ad.</summary>
    private void Notify(string adUnitId, string eventName, Action notify)
    {
        network.LogVerbose($"{name} {adUnitId}: {eventName}");
        network.Notify($"{name}.{eventName}", notify);
    }

    private void RecordShownAd(MediationAdInfo info) => network.RecordShownAd(info);

    private sealed record LoadedAd(HouseAd Ad, MediationAdInfo Info, double Since);

    private sealed class Show(SimulatedFullscreenAds ads, MediationAdInfo info) : IAdShowListener
    {
        private readonly string id = info.AdUnitIdentifier;

        public void Displayed()
        {
            ads.RecordShownAd(info);
            ads.Notify(id, "displayed", () => ads.Displayed?.Invoke(id, info));
            ads.Notify(id, "revenue", () => ads.RevenuePaid?.Invoke(id, info));
            ads.Notify(id, "reviewId", () =>
                ads.ReviewCreativeIdGenerated?.Invoke(id, $"{info.CreativeIdentifier}-review", info)
            );
        }

        public void Clicked() => ads.Notify(id, "clicked", () => ads.Clicked?.Invoke(id, info));

        public void RewardEarned() =>
            ads.Notify(id, "reward", () => ads.RewardReceived?.Invoke(id, new("reward", 1), info));

        public void Closed()
        {
            ads.current = null;
            ads.Notify(id, "hidden", () => ads.Hidden?.Invoke(id, info));
        }
    }
}
