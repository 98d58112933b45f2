using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>
/// Full-screen adverts of which every load and every show has an end: silence and whatever is thrown become the word that the
/// network owed, and what it says later changes nothing.
/// </summary>
internal sealed class ReliableFullscreenAds : IFullscreenAds
{
    /// <summary>Seconds in which an advert must be on the screen.</summary>
    private const double LongestStart = 3;

    /// <summary>Seconds in which the network must tell that the advert has gone.</summary>
    private const double LongestEnd = 1;

    private readonly IFullscreenAds ads;
    private readonly ReliableScreen screen;
    private readonly OpenRequests loads = new();
    private Showing? current;

    public ReliableFullscreenAds(IFullscreenAds ads, ReliableScreen screen)
    {
        (this.ads, this.screen) = (ads, screen);
        ads.Loaded += (id, info) => loads.Answer(id, () => Loaded?.Invoke(id, info));
        ads.LoadFailed += (id, error) => loads.Answer(id, () => LoadFailed?.Invoke(id, error));
        ads.Displayed += (id, info) => IfOpen(id, () => Displayed?.Invoke(id, info));
        ads.Clicked += (id, info) => IfOpen(id, () => Clicked?.Invoke(id, info));
        ads.ReviewCreativeIdGenerated += (id, creative, info) =>
            IfOpen(id, () => ReviewCreativeIdGenerated?.Invoke(id, creative, info));
        ads.RewardReceived += (id, reward, info) => IfOpen(id, () => Pay(reward, info));
        ads.DisplayFailed += (id, error, info) =>
        {
            if (current?.Id == id && !current.Opening.Opened.Task.IsCompleted)
            {
                Fail(current, error, info);
            }
        };
        ads.Hidden += (id, info) =>
        {
            if (current?.Id == id && current.Opening.Gone.Task.IsCompleted)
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

    /// <summary>Money is money, whenever it comes.</summary>
    public event Action<string, MediationAdInfo>? RevenuePaid
    {
        add => ads.RevenuePaid += value;
        remove => ads.RevenuePaid -= value;
    }

    public void Load(string adUnitId) =>
        loads.Begin(adUnitId, () => ads.Load(adUnitId), error => LoadFailed?.Invoke(adUnitId, error));

    public bool IsReady(string adUnitId) => Guard.Ask(() => ads.IsReady(adUnitId), false, nameof(IsReady));

    public void Show(string adUnitId, string? placement = null)
    {
        if (current != null)
        {
            var info = new MediationAdInfo { AdUnitIdentifier = adUnitId, Placement = placement ?? "" };
            Frame.Post(() =>
                DisplayFailed?.Invoke(adUnitId, new() { Code = MediationErrorCode.AdAlreadyShowing }, info)
            );
            return;
        }

        current = new Showing(adUnitId, placement ?? "", screen.Expect());
        Follow(current, isAsked: Guard.Try(() => ads.Show(adUnitId, placement), nameof(Show))).Forget();
    }

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        Guard.Try(() => ads.SetExtraParameter(adUnitId, key, value), nameof(SetExtraParameter));

    public void SetLocalExtraParameter(string adUnitId, string key, object? value) =>
        Guard.Try(() => ads.SetLocalExtraParameter(adUnitId, key, value), nameof(SetLocalExtraParameter));

    private async Task Follow(Showing show, bool isAsked)
    {
        var opening = show.Opening;
        if (!isAsked || !await Frame.Within(Task.WhenAny(opening.Opened.Task, show.Ended.Task), LongestStart))
        {
            await Frame.Next();
            Fail(show, isAsked ? OpenRequests.NoAnswer : new() { Message = "The network can't be asked" }, show.Info);
            return;
        }

        await Task.WhenAny(opening.Gone.Task, show.Ended.Task);
        if (!await Frame.Within(show.Ended.Task, LongestEnd))
        {
            End(show, show.Info);
        }
    }

    private void IfOpen(string adUnitId, Action tell)
    {
        if (current?.Id == adUnitId && current.Opening.Opened.Task.IsCompleted)
        {
            tell();
        }
    }

    private void Pay(MediationReward reward, MediationAdInfo info)
    {
        if (!current!.IsPaid)
        {
            current.IsPaid = true;
            RewardReceived?.Invoke(current.Id, reward, info);
        }
    }

    private void Fail(Showing show, MediationErrorInfo error, MediationAdInfo info)
    {
        if (show.Ended.TrySetResult())
        {
            current = null;
            screen.GiveUp(show.Opening);
            DisplayFailed?.Invoke(show.Id, error, info);
        }
    }

    private void End(Showing show, MediationAdInfo info)
    {
        if (show.Ended.TrySetResult())
        {
            // The player was told that the reward is earned.
            if (show.Opening.IsRewardEarned)
            {
                Pay(new("reward", 1), info);
            }

            current = null;
            Hidden?.Invoke(show.Id, info);
        }
    }

    private sealed class Showing(string id, string placement, ReliableScreen.Opening opening)
    {
        public readonly string Id = id;
        public readonly ReliableScreen.Opening Opening = opening;
        public readonly TaskCompletionSource Ended = new();
        public bool IsPaid;

        /// <summary>All that is known of an advert of which the network says nothing.</summary>
        public MediationAdInfo Info { get; } = new() { AdUnitIdentifier = id, Placement = placement };
    }
}
