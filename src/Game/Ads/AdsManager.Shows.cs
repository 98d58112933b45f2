namespace Lexora.Services;

/// <content>Shows a full-screen ad and reports the result to the caller.</content>
public sealed partial class AdsManager
{
    private Show? current;

    /// <summary>Whether a full-screen ad is shown or about to be shown.</summary>
    public bool IsFullscreenAdShowing { get; private set; }

    /// <summary>Whether a caller is still waiting for the result of an ad.</summary>
    public bool IsShowPending => current != null;

    private static AdScreen Screen => AdNetwork.Instance.Screen;

    /// <summary>Whether a grace period blocks ads for this placement.</summary>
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

    /// <summary>Shows an ad for a reward.</summary>
    /// <param name="day">The past daily challenge that the ad unlocks.</param>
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
        // Only one ad can be requested at a time. If another request is pending, reject this one without a message.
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
            Log.Exception(exception, "[AdsManager] The ad request failed");
            Frame.Post(() => OnFailedToDisplay(show.Type, new() { Code = -1, Message = exception.Message }));
        }
    }

    /// <summary>Reports the result of an ad after it was closed.</summary>
    private async Task End(Show show, bool hasReward)
    {
        if (current != show)
        {
            return;
        }

        // Use the result that the player saw on the ad's screen, even if the network reports another one.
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

    /// <summary>Grants an earned reward if the player closes the game instead of the ad.</summary>
    private void GrantRewardOnQuit()
    {
        if (current is { Type: AdType.Rewarded } show && Screen.IsRewardEarned)
        {
            CompleteShow(show, AdStatus.Success);
        }
    }

    /// <summary>
    /// Handles an ad that failed to display. Retries once with another ad, but not after a timeout, because the player
    /// has already waited long enough.
    /// </summary>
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

    /// <summary>Shows a message that no ad is available, if the player requested one.</summary>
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

        // Let buttons that offer rewarded ads check the availability again, because the next ad may not be loaded yet.
        EventManager.Instance.Notify(new RewardedAdLoadedEvent());
    }

    /// <summary>Counts a closed ad and reports it to analytics.</summary>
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

        /// <summary>Whether this is the second attempt to show an ad, after the first one failed.</summary>
        public bool IsRetry;
    }
}
