/*
 * Gathers the services that the game may use into one object. The property initializers resolve
 * all of them during construction, so creating this object also creates those services that don't
 * exist yet, and a missing registration throws here rather than at a later property read.
 * Afterwards the properties keep returning the same instances.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>The public services of the module.</summary>
internal sealed class AdvertisementModuleServicesProvider(ServiceContainer services)
    : IAdvertisementModuleServicesProvider
{
    public IAdInfoService AdInfoService { get; } = services.Resolve<IAdInfoService>();

    /// <summary>
    /// Resolved by its class and not by its interface, because three properties share
    /// IAdLoadEventsProvider and the container accepts only one registration per type.
    /// </summary>
    public IAdLoadEventsProvider BannerAdLoadEventsProvider { get; } = services.Resolve<BannerAdLoadEventsProvider>();

    public IAdLoadEventsProvider InterstitialAdLoadEventsProvider { get; } =
        services.Resolve<InterstitialAdLoadEventsProvider>();

    public IAdLoadEventsProvider RewardedAdLoadEventsProvider { get; } =
        services.Resolve<RewardedAdLoadEventsProvider>();

    public IBannerAd BannerAd { get; } = services.Resolve<IBannerAd>();

    public IBigAdProvider BigAdProvider { get; } = services.Resolve<IBigAdProvider>();

    public IBigAdEventsProvider BigAdEventsProvider { get; } = services.Resolve<IBigAdEventsProvider>();

    public IInterstitialAd InterstitialAd { get; } = services.Resolve<IInterstitialAd>();

    public IRewardedAd RewardedAd { get; } = services.Resolve<IRewardedAd>();

    public ICooldownSettingsProvider CooldownSettingsProvider { get; } = services.Resolve<ICooldownSettingsProvider>();

    public IInAppPurchaseNotifier InAppPurchaseNotifier { get; } = services.Resolve<IInAppPurchaseNotifier>();

    public IAdSessionAnalyticsCounters SessionAnalyticsCounters { get; } =
        services.Resolve<IAdSessionAnalyticsCounters>();

    public IAdSdkInGameEventsTracker AdSdkInGameEventsTracker { get; } = services.Resolve<IAdSdkInGameEventsTracker>();
}
