namespace Lexora.Services;

/// <content>One show from the wish for it to its answer.</content>
public sealed partial class AdsManager
{
    private Show? current;

    /// <summary>Whether an advert covers the whole game, or is about to.</summary>
    public bool IsFullscreenAdShowing { get; private set; }

    /// <summary>Whether somebody still waits to go on after an advert.</summary>
    public bool IsShowPending => current != null;

    private static AdScreen Screen => AdNetwork.Instance.Screen;

    /// <summary>Whether a reward for adverts that were watched keeps this place free of them.</summary>
    public static bool IsInterstitialBlockedByGrace(string placement) =>
        AdGracePeriodManager.Instance.IsInterstitialGraceActive()
        || (placement == AD_BREAK_INT_AD_PLACEMENT && AdGracePeriodManager.Instance.IsAdBreakGraceActive());

    public void SetFullscreenAdShowing(bool isShowing)
    {
        if (IsFullscreenAdShowing != isShowing)
        {
            IsFullscreenAdShowing = isShowing;
            Log.Info($"[AdsManager] IsFullscreenAdShowing = {isShowing}");
        }
    }

    private bool ShowInterstitialAd(string placement, Action<AdStatus> callback)
    {
        if (IsInterstitialBlockedByGrace(placement))
        {
            callback(AdStatus.NotRequired);
            return false;
        }

        return TryStartShow(
            AdType.Interstitial,
            placement,
            callback,
            AdModule?.IsInterstitialAdAvailable(placement) == true
        );
    }

    /// <param name="day">The past day that the advert opens.</param>
    private bool ShowRewardedAd(string placement, Action<AdStatus> callback, string day = "") =>
        TryStartShow(AdType.Rewarded, placement, callback, IsRewardedAdAvailable(placement), day);

    private bool TryStartShow(
        AdType type,
        string placement,
        Action<AdStatus> callback,
        bool isAvailable,
        string day = ""
    )
    {
        // Whoever asked first keeps the answer.
        if (!isAvailable || current != null)
        {
            if (current == null)
            {
                ShowNoAdNotice(type);
            }

            callback(AdStatus.NotAvailable);
            return false;
        }

        AdReward? reward =
            type == AdType.Rewarded
                ? AdPlacementReward.ForPlacement(placement)?.Description ?? default(AdReward)
                : null;
        var context = BuildContextParams(placement, type == AdType.Interstitial && InterstitialCdAppUsed);
        current = new(type, placement, callback, day);
        SetFullscreenAdShowing(true);
        Screen.StartWaiting(reward);
        RequestShow(current, context);
        return true;
    }

    private void RequestShow(Show show, EventParameters? context)
    {
        try
        {
            if (show.Type == AdType.Interstitial)
            {
                AdModule!.ShowInterstitialAd(show.Placement, () => End(show, hasReward: true).Forget(), context);
            }
            else
            {
                AdModule!.ShowRewardedAd(show.Placement, hasReward => End(show, hasReward).Forget(), context);
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[AdsManager] The advert can't be asked for");
            Frame.Post(() => OnFailedToDisplay(show.Type, new() { Code = -1, Message = exception.Message }));
        }
    }

    /// <summary>The advert was closed.</summary>
    private async Task End(Show show, bool hasReward)
    {
        if (current != show)
        {
            return;
        }

        // The player was told by the screen what he gets.
        hasReward = (hasReward || Screen.IsRewardEarned) && !Screen.WasLeftEarly;
        SetFullscreenAdShowing(false);
        await Frame.Next();
        if (current != show)
        {
            return;
        }

        UpdateAdWatchedTime(show.Type);
        if (show.Type == AdType.Interstitial || !hasReward)
        {
            Count(show.Type, BuildEndedEvent(show, hasReward ? "complete" : "skip"));
        }

        CompleteShow(show, hasReward ? AdStatus.Success : AdStatus.Skipped);
    }

    /// <summary>Who closes the whole game in place of the advert has still earned its reward.</summary>
    private void GrantRewardOnQuit()
    {
        if (current is { Type: AdType.Rewarded } show && Screen.IsRewardEarned)
        {
            CompleteShow(show, AdStatus.Success);
        }
    }

    /// <summary>The advert never came. Another one gets a chance, once, unless the player has waited for an answer already.</summary>
    private void OnFailedToDisplay(AdType type, HalcyraErrorInfo error)
    {
        if (AdModule?.HandlesAnalyticsInternally != true)
        {
            SendAdFailedAnalyticsEvent(type, error);
        }

        if (current is not { } show || show.Type != type)
        {
            return;
        }

        var isAvailable =
            type == AdType.Interstitial
                ? AdModule!.IsInterstitialAdAvailable(show.Placement)
                : IsRewardedAdAvailable(show.Placement);
        if (isAvailable && !show.IsRetry && !error.IsResponseTimeout)
        {
            show.IsRetry = true;
            RequestShow(show, context: null);
            return;
        }

        SetFullscreenAdShowing(false);
        ShowNoAdNotice(type);
        CompleteShow(show, AdStatus.Failed);
    }

    /// <summary>Nobody misses an advert that comes by itself.</summary>
    private static void ShowNoAdNotice(AdType type)
    {
        if (type == AdType.Rewarded)
        {
            Screen.ShowNoAdNotice();
        }
    }

    private void CompleteShow(Show show, AdStatus status)
    {
        current = null;
        Screen.StopWaiting();
        if (show.Type == AdType.Rewarded && status == AdStatus.Success)
        {
            GrantReward(show);
        }
        else
        {
            show.Callback(status);
        }

        // The next one may not be ready yet.
        EventManager.Instance.Notify(new RewardedAdLoadedEvent());
    }

    /// <summary>An advert was watched, or left.</summary>
    private static void Count(AdType type, AdEndedEventData? end)
    {
        if (type == AdType.Interstitial)
        {
            SaveManager.InterstitialAdCount++;
        }
        else
        {
            SaveManager.RewardedAdCount++;
        }

        Log.Info(
            "[AdsManager] SendEndedNextFrame — incremented "
                + $"{type} count → rewarded={SaveManager.RewardedAdCount}, interstitial={SaveManager.InterstitialAdCount}"
        );
        SendAdEndedAnalyticsEvent(type, end);
    }

    private sealed class Show(AdType type, string placement, Action<AdStatus> callback, string day)
    {
        public readonly AdType Type = type;
        public readonly string Placement = placement;
        public readonly Action<AdStatus> Callback = callback;
        public readonly string Day = day;
        public readonly double Start = Clock.Real;

        /// <summary>The first try has failed.</summary>
        public bool IsRetry;
    }
}
