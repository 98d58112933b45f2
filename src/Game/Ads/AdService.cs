namespace Lexora.Services;

/// <summary>
/// Starts the ad network or the studio's ad module, depending on the settings, once the player's consent is known.
/// </summary>
public sealed partial class AdService : SceneSingleton<AdService>, IService
{
    /// <summary>Raised when ads can be requested.</summary>
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Whether ads may be personalized; null if unknown.</summary>
    public bool? HasUserConsent { get; set; }

    /// <summary>Whether the player's data must not be sold; null if unknown.</summary>
    public bool? DoNotSell { get; set; }

    public IAdModule? AdModule { get; private set; }

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    [Unused]
    private AdUnitsSettings AdUnitsSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Does nothing, because ads are initialized by the overload with the player's consent.</summary>
    public void Initialize() { }

    public void Initialize(bool? hasConsent, bool? doNotSell)
    {
        HasUserConsent = hasConsent;
        DoNotSell = doNotSell;
        switch (AdsSettings.AdBehavior)
        {
            case 1 or 2:
                InitializeHalcyraAdModule();
                LogStart("Halcyra");
                break;
            case 3:
                InitializeEmberwickAdModule();
                LogStart("Emberwick");
                break;
        }

        void LogStart(string name) =>
            Log.Info(
                $"AdService {name} AdModule Initialize with HasUserConsent: {hasConsent} and DoNotSell: {doNotSell}"
            );
    }

    [Unused]
    public string[]? GetInterstitialAdUnits() => AdUnitsSettings.InterstitialAdIds;

    [Unused]
    public string[]? GetRewardedAdUnits() => AdUnitsSettings.RewardedAdIds;

    [Unused]
    public string[]? GetBannerAdUnits() => AdUnitsSettings.BannerAdIds;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        endModule?.Invoke();
    }

    private void InitializeHalcyraAdModule()
    {
        AdModule = new HalcyraAdModule();
        Halcyra.ServiceInitialized += OnHalcyraServiceInitialized;
        var isFake = ConfigController.Instance.GetConfig<MediationSettings>().isFake;
        Halcyra.Init(HasUserConsent, DoNotSell, isFake ? new FakeHalcyra() : null);

        // Halcyra.Init ignores the consent values unless both are known, so apply a single known value here.
        if (HasUserConsent is { } isAllowed)
        {
            Halcyra.UpdateConsent(isAllowed);
        }

        if (DoNotSell is { } isSaleRefused)
        {
            Halcyra.UpdateDoNotSell(isSaleRefused);
        }

        if (UCConsentService.Instance.ConsentServices is { } services)
        {
            var consent = new ConsentProviderAdapter(services.DoNotSellFlagProvider, services.ConsentService);
            Subscribe(
                Halcyra.UpdateConsent,
                on => consent.OnHasUserConsentChanged += on,
                off => consent.OnHasUserConsentChanged -= off
            );
            Subscribe(
                Halcyra.UpdateDoNotSell,
                on => consent.OnDoNotSellChanged += on,
                off => consent.OnDoNotSellChanged -= off
            );
        }
    }

    private void OnHalcyraServiceInitialized()
    {
        OnInitialized?.Invoke();
        Halcyra.ServiceInitialized -= OnHalcyraServiceInitialized;
    }
}
