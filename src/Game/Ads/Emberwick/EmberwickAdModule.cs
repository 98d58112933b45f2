/*
 * Translates the game's ad requests into calls of the studio's ad module, and the module's load
 * events into events with HalcyraAdInfo. Interstitial and rewarded requests both end in the
 * private Show method, which listens to the module's events while one ad runs, awaits it and then
 * reports either a closed ad or a failure to display. Banner requests are started without waiting
 * for their result. The adapter caches no ad state: availability and cooldown are read from the
 * module on each query.
 */
using System.Runtime.CompilerServices;
using EmberwickGames.Ads;
using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>Adapter for the studio's ad module, which sends its own analytics.</summary>
public sealed class EmberwickAdModule : IAdModule, IBackendAdModule
{
    private const string LogTag = "[EmberwickAdModule]";

    private readonly IAdvertisementModuleServicesProvider module;

    /// <summary>Creates the adapter and subscribes to the module's events.</summary>
    /// <param name="isFlexibleAds">Whether an interstitial can replace a rewarded ad.</param>
    public EmberwickAdModule(IAdvertisementModuleServicesProvider module, bool isFlexibleAds)
    {
        this.module = module;
        // The handlers read the event fields when an ad loads, not now, so listeners that are
        // added after construction are called too.
        module.RewardedAdLoadEventsProvider.OnAdLoaded += loaded =>
            NotifyLoaded(RewardedAdLoadedEvent, loaded, "Rewarded");
        module.BannerAdLoadEventsProvider.OnAdLoaded += loaded => NotifyLoaded(BannerAdLoadedEvent, loaded, "Banner");
        // With flexible ads, a loaded interstitial can serve a rewarded request, so it is
        // announced as a loaded rewarded ad. Otherwise there is no event to raise, and null makes
        // NotifyLoaded only write the log line.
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

    /// <summary>
    /// The closed callback drops the completion flag, because an interstitial gives no reward. If
    /// the ad never appeared, onClosed isn't called and InterstitialAdFailedToDisplayEvent is
    /// raised instead, so callers that wait for an end need both.
    /// </summary>
    public void ShowInterstitialAd(string placement, Action onClosed, EventParameters? contextParams) =>
        Show(
                module.InterstitialAd,
                placement,
                contextParams,
                _ => onClosed(),
                error => InterstitialAdFailedToDisplayEvent?.Invoke(error)
            )
            .Forget();

    /// <summary>
    /// The flag given to onClosed is the module's own result: true for a completed ad, false for
    /// one that was closed early. An ad that never appeared raises RewardedAdFailedToDisplayEvent
    /// instead.
    /// </summary>
    public void ShowRewardedAd(string placement, Action<bool> onClosed, EventParameters? contextParams) =>
        Show(module.RewardedAd, placement, contextParams, onClosed, error =>
                RewardedAdFailedToDisplayEvent?.Invoke(error)
            )
            .Forget();

    /// <summary>
    /// Returns true as soon as the request has been started, so the result doesn't tell whether the
    /// banner appeared. The log line of ShowBanner after its await marks the end of the request.
    /// </summary>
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

    /// <summary>
    /// The placement is only logged and doesn't affect the result. The compiler fills in the
    /// caller's name, so the log shows which of the public methods asked; pass no third argument.
    /// </summary>
    private static bool IsAvailable(IAdUnit unit, string placement, [CallerMemberName] string caller = "")
    {
        var isReady = unit.IsReady;
        Log.Info($"{LogTag} {caller}({placement}): {isReady}");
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

    /// <summary>
    /// Missing waterfall names become empty strings. The latency in the waterfall info is that of
    /// the ad info itself, so the same number appears in both places.
    /// </summary>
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
    /// Shows an ad. The module returns false both if the player closed the ad early and if the ad couldn't start, so
    /// its events are used to distinguish these cases. The game only tries another ad if the first one couldn't start.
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
        // Set only by the module's hidden event, so it means that the ad was on screen and has
        // gone again. It decides below which callback is used.
        var wasShown = false;
        var isComplete = false;
        // Stays Unspecified unless the module reports a failed start with an error code.
        var code = MediationErrorCode.Unspecified;
        // Both handlers are attached before the ad is requested, so that an event raised during
        // the call isn't missed.
        unit.AdHidden += OnHidden;
        module.BigAdEventsProvider.AdNotStarted += OnNotStarted;
        try
        {
            // If this throws, isComplete keeps its initial false. An ad that was hidden before the
            // exception then still counts as closed without a reward.
            isComplete = await unit.ShowAsync(BuildContext(placement, parameters));
        }
        catch (Exception exception)
        {
            // Continue and report a failure, because the game is paused until it receives a result.
            Log.Exception(exception, $"{LogTag} Showing an ad failed");
        }

        // Reached after an exception as well, because the catch block doesn't rethrow. Without the
        // removal, events of later ads would keep reaching the handlers of this finished request.
        unit.AdHidden -= OnHidden;
        module.BigAdEventsProvider.AdNotStarted -= OnNotStarted;

        // Wait a frame, so that the callbacks are never called before this method has returned to the caller.
        await Frame.Next();
        Log.Info(
            $"{LogTag} {request}Async completed — placement: {placement}, {(wasShown ? $"rewarded: {isComplete}" : "not shown")}"
        );
        // For example, an ad closed early gives wasShown true and isComplete false, so
        // closed(false) is called and no other ad is tried. If the ad couldn't start, wasShown is
        // false and failed receives the error code.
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
                    Message = "No ad could be shown",
                    AdInfo = new() { Placement = placement },
                }
            );
        }

        void OnHidden(AdHiddenPayload payload) => wasShown = true;

        void OnNotStarted(AdUnitType type, AdNotStartedInfo info) =>
            code = info.CustomErrorAdInfo?.ErrorInfo?.Code ?? code;
    }
}
