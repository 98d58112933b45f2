/*
 * Turns a network's full-screen events into shows that end once, in DisplayFailed or Hidden. Show
 * stores the attempt in current, lets the screen accept one ad and calls the network; MonitorShow
 * then waits for the screen's Opened and Dismissed signals. Network events are checked against the
 * same signals, so what the screen did outweighs what the network reports. Fail and End compete
 * for the attempt's Ended task, and the winner clears current, which allows the next Show. Loads
 * run separately through PendingRequests.
 */
using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>
/// Wraps full-screen ads, so that every load and every show completes. Timeouts and exceptions are reported as
/// failures, and events that arrive too late are ignored.
/// </summary>
internal sealed class ReliableFullscreenAds : IFullscreenAds
{
    /// <summary>Max seconds from requesting an ad until it appears on the screen.</summary>
    private const double DisplayTimeout = 3;

    /// <summary>Max seconds from closing an ad until the network reports it as hidden.</summary>
    private const double HiddenTimeout = 1;

    private readonly IFullscreenAds ads;
    private readonly ReliableScreen screen;
    private readonly PendingRequests loads = new();
    private Showing? current;

    public ReliableFullscreenAds(IFullscreenAds ads, ReliableScreen screen)
    {
        this.ads = ads;
        this.screen = screen;
        ads.Loaded += (id, info) => loads.Complete(id, () => Loaded?.Invoke(id, info));
        ads.LoadFailed += (id, error) => loads.Complete(id, () => LoadFailed?.Invoke(id, error));
        ads.Displayed += (id, info) => InvokeIfOpen(id, () => Displayed?.Invoke(id, info));
        ads.Clicked += (id, info) => InvokeIfOpen(id, () => Clicked?.Invoke(id, info));
        ads.ReviewCreativeIdGenerated += (id, creative, info) =>
            InvokeIfOpen(id, () => ReviewCreativeIdGenerated?.Invoke(id, creative, info));
        ads.RewardReceived += (id, reward, info) => InvokeIfOpen(id, () => ReportReward(reward, info));
        ads.DisplayFailed += (id, error, info) =>
        {
            // A failure counts only before the screen has opened the ad. Afterwards the player
            // sees it, so the show has to end through Hidden.
            if (current?.Id == id && !current.Opening.Opened.Task.IsCompleted)
            {
                Fail(current, error, info);
            }
        };
        ads.Hidden += (id, info) =>
        {
            // The screen sets Dismissed before it tells the network that the ad closed, so a
            // Hidden raised during that notification passes. An earlier one is ignored, and
            // MonitorShow ends the show unless another follows.
            if (current?.Id == id && current.Opening.Dismissed.Task.IsCompleted)
            {
                End(current, info);
            }
        };
    }

    public event Action<string, MediationAdInfo>? Loaded;

    public event Action<string, MediationErrorInfo>? LoadFailed;

    public event Action<string, MediationAdInfo>? Displayed;

    public event Action<string, MediationErrorInfo, MediationAdInfo>? DisplayFailed;

    public event Action<string, MediationAdInfo>? Clicked;

    public event Action<string, MediationAdInfo>? Hidden;

    public event Action<string, string, MediationAdInfo>? ReviewCreativeIdGenerated;

    public event Action<string, MediationReward, MediationAdInfo>? RewardReceived;

    /// <summary>Raised for all ad revenue, even if the network reports it after a timeout.</summary>
    public event Action<string, MediationAdInfo>? RevenuePaid
    {
        add => ads.RevenuePaid += value;
        remove => ads.RevenuePaid -= value;
    }

    public void Load(string adUnitId) =>
        loads.Start(adUnitId, () => ads.Load(adUnitId), error => LoadFailed?.Invoke(adUnitId, error));

    public bool IsReady(string adUnitId) => SafeCall.GetOrDefault(() => ads.IsReady(adUnitId), false, nameof(IsReady));

    public void Show(string adUnitId, string? placement = null)
    {
        if (current != null)
        {
            var info = new MediationAdInfo { AdUnitIdentifier = adUnitId, Placement = placement ?? "" };
            // Posted instead of raised here, so that the caller gets the event after Show has
            // returned.
            Frame.Post(() =>
                DisplayFailed?.Invoke(adUnitId, new() { Code = MediationErrorCode.AdAlreadyShowing }, info)
            );
            return;
        }

        // The screen's permission must exist before the network is called, because
        // ReliableScreen.Open returns false without it.
        current = new Showing(adUnitId, placement ?? "", screen.AllowOpening());
        MonitorShow(current, isRequested: SafeCall.Try(() => ads.Show(adUnitId, placement), nameof(Show))).Forget();
    }

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        SafeCall.Try(() => ads.SetExtraParameter(adUnitId, key, value), nameof(SetExtraParameter));

    public void SetLocalExtraParameter(string adUnitId, string key, object? value) =>
        SafeCall.Try(() => ads.SetLocalExtraParameter(adUnitId, key, value), nameof(SetLocalExtraParameter));

    /// <summary>
    /// Follows one attempt to its end. If the screen opens no ad within 3 seconds, the show fails
    /// with NoAnswer. If an ad opens after 1 second and is closed after 20, the network has until
    /// second 21 to report Hidden before End is called here.
    /// </summary>
    private async Task MonitorShow(Showing show, bool isRequested)
    {
        var opening = show.Opening;
        if (!isRequested || !await Frame.Within(Task.WhenAny(opening.Opened.Task, show.Ended.Task), DisplayTimeout))
        {
            // If the network's call threw, nothing has been awaited yet. Waiting a frame keeps
            // DisplayFailed from being raised inside Show.
            await Frame.Next();
            Fail(
                show,
                isRequested ? PendingRequests.TimeoutError : new() { Message = "The network can't be asked" },
                show.Info
            );
            return;
        }

        // There is no timeout, since the player decides how long the ad stays open. Ended is
        // included for shows that the network reported as failed, which are never dismissed.
        await Task.WhenAny(opening.Dismissed.Task, show.Ended.Task);
        if (!await Frame.Within(show.Ended.Task, HiddenTimeout))
        {
            End(show, show.Info);
        }
    }

    private void InvokeIfOpen(string adUnitId, Action notify)
    {
        if (current?.Id == adUnitId && current.Opening.Opened.Task.IsCompleted)
        {
            notify();
        }
    }

    private void ReportReward(MediationReward reward, MediationAdInfo info)
    {
        // Both the network's event and End can get here, and the flag lets only the first reward
        // through.
        if (!current!.IsRewardReported)
        {
            current.IsRewardReported = true;
            RewardReceived?.Invoke(current.Id, reward, info);
        }
    }

    private void Fail(Showing show, MediationErrorInfo error, MediationAdInfo info)
    {
        if (show.Ended.TrySetResult())
        {
            current = null;
            // Withdraws an unused permission, so that the network can't open the ad after its
            // failure was reported.
            screen.CancelOpening(show.Opening);
            DisplayFailed?.Invoke(show.Id, error, info);
        }
    }

    private void End(Showing show, MediationAdInfo info)
    {
        if (show.Ended.TrySetResult())
        {
            // Report the reward even if the network didn't, because the player has already seen that they earned it.
            if (show.Opening.IsRewardEarned)
            {
                // Must come before current is cleared, because ReportReward reads it, and before
                // Hidden, as listeners expect.
                ReportReward(new("reward", 1), info);
            }

            // Cleared before the event, so that a listener can call Show from its Hidden handler.
            current = null;
            Hidden?.Invoke(show.Id, info);
        }
    }

    private sealed class Showing(string id, string placement, ReliableScreen.Opening opening)
    {
        public readonly string Id = id;
        public readonly ReliableScreen.Opening Opening = opening;
        public readonly TaskCompletionSource Ended = new();
        public bool IsRewardReported;

        /// <summary>Information about the ad, used if the network provides none.</summary>
        public MediationAdInfo Info { get; } = new() { AdUnitIdentifier = id, Placement = placement };
    }
}
