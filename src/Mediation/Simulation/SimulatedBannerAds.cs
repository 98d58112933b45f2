using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Shows house ads as banners and replaces them regularly.</summary>
internal sealed class SimulatedBannerAds(SimulationContext network) : IBannerAds
{
    private readonly Dictionary<string, Banner> banners = [];

    public event Action<string, MediationAdInfo>? Loaded;

    public event Action<string, MediationErrorInfo>? LoadFailed;

    public event Action<string, MediationAdInfo>? RevenuePaid;

    public void Create(string adUnitId, BannerPosition position, bool isAdaptive = true)
    {
        var fault = network.BeginOperation("banner.create");
        Remove(adUnitId);
        var banner = banners[adUnitId] = new(adUnitId, position);
        if (fault.Silent)
        {
            return;
        }

        var latency = network.NextLatency();
        network.Respond("banner.create", latency, () =>
        {
            if (banners.GetValueOrDefault(adUnitId) != banner)
            {
                return;
            }

            if (Fill(banner, fault, latency) is { } error)
            {
                LoadFailed?.Invoke(adUnitId, SimulationContext.Error(error, latency));
            }
            else
            {
                Loaded?.Invoke(adUnitId, banner.Info!);
            }
        });
    }

    public void SetBackgroundColor(string adUnitId, uint color) =>
        SetLocalExtraParameter(adUnitId, "background", color);

    public void SetPlacement(string adUnitId, string? placement)
    {
        network.BeginOperation("banner.placement");
        Find(adUnitId)?.Placement = placement ?? "";
    }

    public void Show(string adUnitId)
    {
        var fault = network.BeginOperation("banner.show");
        if (fault is { Silent: false, Fails: false, Refuses: false } && Find(adUnitId) is { IsShown: false } banner)
        {
            banner.IsShown = true;
            if (banner.Round > 0)
            {
                // The player has already seen the previous ad.
                Fill(banner, new(), 0);
            }

            network.Respond("banner.show", 0, () => Display(banner));
        }
    }

    public void Hide(string adUnitId)
    {
        // Hide the banner even if a fault is simulated, because callers rely on it being hidden.
        if (Find(adUnitId) is { IsShown: true } banner)
        {
            banner.IsShown = false;
            banner.Round++;
            network.Screen.HideBanner();
        }

        network.BeginOperation("banner.hide");
    }

    public void Destroy(string adUnitId)
    {
        network.BeginOperation("banner.destroy");
        Remove(adUnitId);
    }

    public void StartAutoRefresh(string adUnitId) => Refresh(adUnitId, true);

    public void StopAutoRefresh(string adUnitId) => Refresh(adUnitId, false);

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        SetLocalExtraParameter(adUnitId, key, value);

    public void SetLocalExtraParameter(string adUnitId, string key, object? value)
    {
        network.BeginOperation("banner.parameter");
        network.Parameters[(adUnitId, key)] = value;
    }

    internal IEnumerable<string> States() =>
        banners.Values.Select(static banner =>
            $"banner {banner.AdUnitId}: \"{banner.Ad?.Id}\"{(banner.IsShown ? ", on the screen" : "")}"
        );

    private Banner? Find(string adUnitId) => banners.GetValueOrDefault(adUnitId);

    private void Remove(string adUnitId)
    {
        if (banners.Remove(adUnitId, out var banner) && banner.IsShown)
        {
            banner.IsShown = false;
            banner.Round++;
            network.Screen.HideBanner();
        }
    }

    /// <summary>Loads an ad other than the current one. Keeps the current one if this fails.</summary>
    private MediationErrorCode? Fill(Banner banner, MediationScenario.Fault fault, double latency)
    {
        var others = network.Scenario.Banners.Where(ad => ad != banner.Ad).ToList();
        others = others.Exists(network.Scenario.IsEligible) ? others : [.. network.Scenario.Banners];
        var (ad, revenue, error) = network.SelectAd(fault, banner.AdUnitId, others);
        if (ad == null)
        {
            network.LogVerbose($"banner {banner.AdUnitId}: {error}");
            return error;
        }

        banner.Ad = ad;
        banner.Info = SimulationContext.CreateAdInfo(banner.AdUnitId, "BANNER", ad, revenue, latency);
        network.LogVerbose($"banner {banner.AdUnitId}: \"{ad.Id}\" is loaded");
        return null;
    }

    private void Refresh(string adUnitId, bool isEnabled)
    {
        network.BeginOperation("banner.refresh");
        if (Find(adUnitId) is { } banner)
        {
            banner.IsAutoRefreshEnabled = isEnabled;
        }
    }

    /// <summary>
    /// Shows a banner and replaces it after the refresh interval. Keeps it if no other banner is available.
    /// </summary>
    private void Display(Banner banner)
    {
        if (!banner.IsShown || banner.Ad == null)
        {
            return;
        }

        network.Screen.ShowBanner(banner.Ad, banner.Position);
        var info = banner.Info! with { Placement = banner.Placement };
        network.RecordShownAd(info);
        network.Notify("banner.revenue", () => RevenuePaid?.Invoke(banner.AdUnitId, info));
        RefreshPeriodically(banner, ++banner.Round).Forget();
    }

    private async Task RefreshPeriodically(Banner banner, int round)
    {
        do
        {
            await Frame.Delay(network.Scenario.BannerRefresh, Time.Real);
            if (banner.Round != round)
            {
                return;
            }
        } while (!banner.IsAutoRefreshEnabled || Fill(banner, new(), 0) != null);

        Loaded?.Invoke(banner.AdUnitId, banner.Info!);
        Display(banner);
    }

    private sealed class Banner(string adUnitId, BannerPosition position)
    {
        public readonly string AdUnitId = adUnitId;
        public readonly BannerPosition Position = position;
        public HouseAd? Ad;
        public MediationAdInfo? Info;
        public string Placement = "";
        public bool IsAutoRefreshEnabled = true;
        public bool IsShown;

        /// <summary>
        /// Incremented each time the banner is shown or hidden, which ends the previous refresh loop.
        /// </summary>
        public int Round;
    }
}
