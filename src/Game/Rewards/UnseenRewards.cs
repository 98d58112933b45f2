namespace Lexora.Rewards;

/// <summary>
/// What the player owns and is still to see: it lies in a gift that waits for him, or is on its way to where it is counted. Whoever shows
/// how much there is leaves that out.
/// </summary>
public sealed class UnseenRewards : SceneSingleton<UnseenRewards>, IEventObserver<LevelLoadedEvent>, ILateUpdated
{
    private readonly List<(IReadOnlyList<Reward> Rewards, Func<bool>? IsComing)> gifts = [];

    /// <summary>Something has been seen, and counts from now on.</summary>
    public event Action? OnSeen;

    private static bool IsGiftOpen =>
        PopUpsManager.FindOpen(static popUp => popUp is GiftPopup { IsClosing: false }) != null;

    /// <summary>Keeps back what is paid just now, as long as it is coming, and as long as the player looks into a gift.</summary>
    /// <param name="isComing">Asked in every frame, until it is so no longer; none for what lies in the gift that opens just now.</param>
    public void HoldBack(IEnumerable<Reward> rewards, Func<bool>? isComing = null) =>
        gifts.Add(([.. rewards], isComing));

    /// <summary>How much of a kind is still to be seen. The counters ask in every frame, and there is nothing as a rule.</summary>
    public int GetAmount(RewardType type) =>
        gifts.Count == 0 ? 0 : gifts.SelectMany(static gift => gift.Rewards).Sum(type);

    /// <summary>The player reads what he can pay, and all that he has must stand there.</summary>
    public void MarkAllSeen()
    {
        if (gifts.Count > 0)
        {
            gifts.Clear();
            OnSeen?.Invoke();
        }
    }

    /// <summary>Nothing is unwrapped on a board.</summary>
    public void OnNotify(LevelLoadedEvent loaded) => MarkAllSeen();

    void ILateUpdated.OnLateUpdate()
    {
        if (gifts.Count > 0 && !IsGiftOpen && gifts.RemoveAll(static gift => gift.IsComing?.Invoke() != true) > 0)
        {
            OnSeen?.Invoke();
        }
    }
}
