using System.Runtime.CompilerServices;
using EmberwickGames.Ads;
using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>The advertising module as the game uses it. It tells analytics itself what it shows.</summary>
public sealed class EmberwickAdModule : IAdModule, IBackendAdModule
{
    private const string LogTag = "[EmberwickAdModule]";

    private readonly IAdvertisementModuleServicesProvider module;

    /// <param name="isFlexibleAds">Whether a loaded interstitial can be offered for a reward.</param>
    public EmberwickAdModule(IAdvertisementModuleServicesProvider module, bool isFlexibleAds)
    {
        this.module = module;
        module.RewardedAdLoadEventsProvider.OnAdLoaded += loaded =>
            NotifyLoaded(RewardedAdLoadedEvent, loaded, "Rewarded");
        module.BannerAdLoadEventsProvider.OnAdLoaded += loaded => NotifyLoaded(BannerAdLoadedEvent, loaded, "Banner");
        module.InterstitialAdLoadEventsProvider.OnAdLoaded += loaded =>
            NotifyLoaded(isFlexibleAds ? RewardedAdLoadedEvent : null, loaded, "Interstitial");
        Log.Info($"{LogTag} SubscribeToProviderEvents completed");
    }

    public event Action<HalcyraAdInfo>? RewardedAdLoadedEvent;

    public event Action<HalcyraAdInfo>? BannerAdLoadedEvent;

    public event Action<HalcyraErrorInfo>? InterstitialAdFailedToDisplayEvent;

    public event Action<HalcyraErrorInfo>? RewardedAdFailedToDisplayEvent;

    public bool HandlesAnalyticsInternally => true;

    public DateTime? NextInterAllowed => module.CooldownSettingsProvider.Value.NextInterAllowed;

    public bool IsInterstitialAdAvailable(string placement) => IsAvailable(module.InterstitialAd, placement);

    public bool IsRewardedAdAvailable(string placement) => IsAvailable(module.RewardedAd, placement);

    public bool IsBannerAdAvailable(string placement) => IsAvailable(module.BannerAd, placement);

    public void ShowInterstitialAd(string placement, Action onClosed, EventParameters? contextParams) =>
        Show(
                module.InterstitialAd,
                placement,
                contextParams,
                _ => onClosed(),
                error => InterstitialAdFailedToDisplayEvent?.Invoke(error)
            )
            .Forget();

    public void ShowRewardedAd(string placement, Action<bool> onClosed, EventParameters? contextParams) =>
        Show(module.RewardedAd, placement, contextParams, onClosed, error =>
                RewardedAdFailedToDisplayEvent?.Invoke(error)
            )
            .Forget();

    public bool ShowBannerAd(string placement)
    {
        Log.Info($"{LogTag} ShowBannerAd called — placement: {placement}, BannerAd null: {module.BannerAd == null}");
        ShowBanner(placement).Forget();
        return true;
    }

    public void HideBannerAd()
    {
        Log.Info($"{LogTag} HideBannerAd called");
        module.BannerAd.Hide().Forget();
    }

    public void NotifyPurchase(string productId) =>
        module.InAppPurchaseNotifier.NotifyPurchase(new(productId, Clock.UtcNow));

    private static bool IsAvailable(IAdUnit unit, string placement, [CallerMemberName] string question = "")
    {
        var isReady = unit.IsReady;
        Log.Info($"{LogTag} {question}({placement}): {isReady}");
        return isReady;
    }

    private static void NotifyLoaded(Action<HalcyraAdInfo>? listeners, CustomAdInfo loaded, string format)
    {
        Log.Info(
            $"{LogTag} {format}Ad OnAdLoaded fired — AdInfo null: {loaded.AdInfo == null}, subscribers: {listeners?.GetInvocationList().Length ?? 0}"
        );
        listeners?.Invoke(ToHalcyraAdInfo(loaded.AdInfo, format)!);
    }

    private static AdUnitContext BuildContext(string placement, EventParameters? parameters) =>
        new(placement, parameters?.ToDictionary(), parameters?.ToDictionary(), triggerKey: null);

    private static HalcyraAdInfo? ToHalcyraAdInfo(MediationAdInfo? info, string format) =>
        info == null
            ? null
            : new()
            {
                AdUnitIdentifier = info.AdUnitIdentifier,
                AdFormat = format,
                NetworkName = info.NetworkName,
                DspName = info.DspName,
                Revenue = info.Revenue,
                LatencyMillis = info.LatencyMillis,
                CreativeIdentifier = info.CreativeIdentifier,
                Placement = info.Placement,
                WaterfallInfo = new(
                    info.WaterfallInfo?.Name ?? "",
                    info.WaterfallInfo?.TestName ?? "",
                    info.LatencyMillis
                ),
            };

    private async Task ShowBanner(string placement)
    {
        Log.Info($"{LogTag} ShowBannerAsync start — placement: {placement}");
        await module.BannerAd.Show(BuildContext(placement, null));
        Log.Info($"{LogTag} ShowBannerAsync completed — placement: {placement}");
    }

    /// <summary>
    /// The module says no both when the player has closed an advert early and when none could begin. Taken for each other, closing an
    /// advert would bring the next one.
    /// </summary>
    private async Task Show(
        IBigAdUnit unit,
        string placement,
        EventParameters? parameters,
        Action<bool> closed,
        Action<HalcyraErrorInfo> failed,
        [CallerMemberName] string request = ""
    )
    {
        Log.Info($"{LogTag} {request} called — placement: {placement}");
        var (wasShown, isComplete, code) = (false, false, MediationErrorCode.Unspecified);
        unit.AdHidden += OnHidden;
        module.BigAdEventsProvider.AdNotStarted += OnNotStarted;
        try
        {
            isComplete = await unit.ShowAsync(BuildContext(placement, parameters));
        }
        catch (Exception exception)
        {
            // The game stands still until it has an answer.
            Log.Exception(exception, $"{LogTag} A show has failed");
        }

        unit.AdHidden -= OnHidden;
        module.BigAdEventsProvider.AdNotStarted -= OnNotStarted;

        // The caller never hears of it within the call.
        await Frame.Next();
        Log.Info(
            $"{LogTag} {request}Async completed — placement: {placement}, {(wasShown ? $"rewarded: {isComplete}" : "not shown")}"
        );
        if (wasShown)
        {
            closed(isComplete);
        }
        else
        {
            failed(
                new()
                {
                    Code = (int)code,
                    Message = "No advert could be shown",
                    AdInfo = new() { Placement = placement },
                }
            );
        }

        void OnHidden(AdHiddenPayload payload) => wasShown = true;

        void OnNotStarted(AdUnitType type, AdNotStartedInfo info) =>
            code = info.CustomErrorAdInfo?.ErrorInfo?.Code ?? code;
    }
}
