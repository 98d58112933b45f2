namespace Lexora.Rewards;

/// <summary>
/// Rewards that were granted but haven't been shown yet, because they are in an unopened gift or still flying to their
/// counter. Counters subtract them from the displayed balance.
/// </summary>
public sealed class UnseenRewards : SceneSingleton<UnseenRewards>, IEventObserver<LevelLoadedEvent>, ILateUpdated
{
    private readonly List<(IReadOnlyList<Reward> Rewards, Func<bool>? IsPending)> gifts = [];

    /// <summary>Raised when rewards have been shown and counters should include them.</summary>
    public event Action? OnSeen;

    private static bool IsGiftOpen =>
        PopUpsManager.FindOpen(static popUp => popUp is GiftPopup { IsClosing: false }) != null;

    /// <summary>Excludes granted rewards from the displayed balance until the player has seen them.</summary>
    /// <param name="isPending">
    /// Returns whether the player still has to see the rewards. Called every frame. Pass null for the rewards of a gift
    /// that is being opened, to exclude them until its popup closes.
    /// </param>
    public void HoldBack(IEnumerable<Reward> rewards, Func<bool>? isPending = null) =>
        gifts.Add(([.. rewards], isPending));

    /// <summary>Returns the amount to subtract from the displayed balance. Called every frame.</summary>
    public int GetAmount(RewardType type) =>
        gifts.Count == 0 ? 0 : gifts.SelectMany(static gift => gift.Rewards).Sum(type);

    /// <summary>
    /// Adds all unseen rewards to the displayed balance immediately. Call this on screens where the player can spend
    /// them.
    /// </summary>
    public void MarkAllSeen()
    {
        if (gifts.Count > 0)
        {
            gifts.Clear();
            OnSeen?.Invoke();
        }
    }

    /// <summary>
    /// Adds all unseen rewards to the displayed balance when a level loads, because gifts are only shown in the lobby.
    /// </summary>
    public void OnNotify(LevelLoadedEvent loaded) => MarkAllSeen();

    void ILateUpdated.OnLateUpdate()
    {
        if (gifts.Count > 0 && !IsGiftOpen && gifts.RemoveAll(static gift => gift.IsPending?.Invoke() != true) > 0)
        {
            OnSeen?.Invoke();
        }
    }
}
