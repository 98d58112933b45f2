namespace Lexora.Services;

/// <summary>Starts one of the two ways to adverts, as the settings have it, once it is known what the player allows.</summary>
public sealed partial class AdService : SceneSingleton<AdService>, IService
{
    private ConsentProviderAdapter? consent;

    /// <summary>Adverts can be asked for.</summary>
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Whether adverts may be chosen for the player; none where that is not known.</summary>
    public bool? HasUserConsent { get; set; }

    /// <summary>Whether the player's data may not be sold; none where that is not known.</summary>
    public bool? DoNotSell { get; set; }

    public IAdModule? AdModule { get; private set; }

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    private AdUnitsSettings AdUnitsSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Adverts start only when it is known what the player allows.</summary>
    public void Initialize() { }

    public void Initialize(bool? hasConsent, bool? doNotSell)
    {
        (HasUserConsent, DoNotSell) = (hasConsent, doNotSell);
        switch (AdsSettings.AdBehavior)
        {
            case 1 or 2:
                InitializeHalcyraAdModule();
                Tell("Halcyra");
                break;
            case 3:
                InitializeEmberwickAdModule();
                Tell("Emberwick");
                break;
        }

        void Tell(string name) =>
            Log.Info(
                $"AdService {name} AdModule Initialize with HasUserConsent: {hasConsent} and DoNotSell: {doNotSell}"
            );
    }

    public string[]? GetInterstitialAdUnits() => AdUnitsSettings.InterstitialAdIds;

    public string[]? GetRewardedAdUnits() => AdUnitsSettings.RewardedAdIds;

    public string[]? GetBannerAdUnits() => AdUnitsSettings.BannerAdIds;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        consent?.OnHasUserConsentChanged -= Halcyra.UpdateConsent;
        consent?.OnDoNotSellChanged -= Halcyra.UpdateDoNotSell;
        endModule?.Invoke();
    }

    private void InitializeHalcyraAdModule()
    {
        AdModule = new HalcyraAdModule();
        Halcyra.ServiceInitialized += OnHalcyraServiceInitialized;
        var isFake = ConfigController.Instance.GetConfig<MediationSettings>().isFake;
        Halcyra.Init(HasUserConsent, DoNotSell, isFake ? new FakeHalcyra() : null);

        // Where only one of the two is asked for, it counts alone, and every change counts at once.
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
            consent = new(services.DoNotSellFlagProvider, services.ConsentService);
            consent.OnHasUserConsentChanged += Halcyra.UpdateConsent;
            consent.OnDoNotSellChanged += Halcyra.UpdateDoNotSell;
        }
    }

    private void OnHalcyraServiceInitialized()
    {
        OnInitialized?.Invoke();
        Halcyra.ServiceInitialized -= OnHalcyraServiceInitialized;
    }
}
