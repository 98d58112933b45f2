/*
 * Runs one ad break cycle at a time during a level. LevelStartedEvent starts a timer, and when it
 * runs out, ShowAtNextPause waits for a found category and an idle board, announces the break and
 * requests the ad. OnAdBreakClosed then schedules the next cycle, with a delay that depends on the
 * ad's status. Timer, waiting routine, category flag and popup belong to the same cycle, so
 * ResetAdBreakTween clears them together when a level starts, ends or restarts, or the screen
 * changes.
 */
namespace Lexora.Services;

/// <summary>
/// Interrupts long levels with an ad. Waits until the player has found a category and the board is idle.
/// </summary>
public sealed class AdBreakManager
    : SceneSingleton<AdBreakManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<LevelRestartedEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<CategoryRevealedEvent>,
        IEventObserver<PictureCategoryFoundEvent>,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<WordDragEndedEvent>
{
    /// <summary>Min number of remaining categories for an ad break, except after a picture category.</summary>
    private const int MinRemainingCategories = 3;

    /// <summary>Seconds for which the announcement is shown before the ad.</summary>
    private const float AnnouncementTime = 1.5f;

    private Tween? timer;
    private Routine? waiting;
    private AdBreakPopup? popup;
    /// <summary>
    /// Set only while the routine is running, so a category found during the countdown doesn't
    /// count.
    /// </summary>
    private bool isAnyCategoryRevealed;
    private WordItem? draggedTile;
    private GameType _currentGameType;

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    private AdBreakCollection AdBreakCollection => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Also true during the announcement, since that is part of the same routine.
    /// </summary>
    private bool IsWaiting => waiting is { IsRunning: true };

    public void OnNotify(LevelStartedEvent started)
    {
        // Must be set before GetTimeout, which selects the timeouts by game type.
        _currentGameType = started.gameType;
        draggedTile = null;
        // Needed although CalculateNextAdBreak resets too, because that method returns before its
        // reset if the level has no ad break.
        ResetAdBreakTween();
        CalculateNextAdBreak(started.level, GetTimeout(started.level, isStart: true));
    }

    public void OnNotify(LevelCompletedEvent completed) => ResetAdBreakTween();

    public void OnNotify(LevelRestartedEvent restarted) => ResetAdBreakTween();

    public void OnNotify(ScreenTransitionEvent transition) => ResetAdBreakTween();

    public void OnNotify(CategoryRevealedEvent revealed)
    {
        // With 3 categories left the break may follow. With 2 left, the flag stays as it is and
        // the routine keeps waiting.
        if (IsWaiting && revealed.remainingCategories >= MinRemainingCategories)
        {
            isAnyCategoryRevealed = true;
            Log.Info("[AdBreakManager] Category revealed.");
        }
    }

    public void OnNotify(PictureCategoryFoundEvent found)
    {
        if (IsWaiting)
        {
            isAnyCategoryRevealed = true;
            Log.Info("[AdBreakManager] Picture category found.");
        }
    }

    public void OnNotify(WordDragStartedEvent started) => draggedTile = started.word;

    public void OnNotify(WordDragEndedEvent ended) => draggedTile = null;

    protected override void OnDisabled() => ResetAdBreakTween();

    /// <summary>
    /// Season events without a positive themed timeout, and daily challenges without their own
    /// entry, fall back to the type of the loaded level and then to its difficulty. A null entry
    /// for the chosen type isn't replaced by Normal. It makes GetTimeout return null, which means
    /// no ad break.
    /// </summary>
    private static TimeoutPair? SelectTimeoutForRange(AdBreakTimeoutRange range, GameType gameType) =>
        gameType switch
        {
            GameType.SeasonEvent when range.Themed is { Timeout: > 0 } => range.Themed,
            GameType.DailyChallenge when range.DailyChallenge != null => range.DailyChallenge,
            _ => LevelManager.Instance.CurrentLoadedLevel?.type?.ToLowerInvariant() switch
            {
                LevelManager.EMOJI_TYPE => range.Emoji,
                LevelManager.COLOR_TYPE => range.Colored,
                _ => LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard
                    ? range.Hard
                    : range.Normal,
            },
        };

    /// <summary>
    /// Returns the seconds until the next ad break, or null if the settings have none for this level.
    /// </summary>
    private float? GetTimeout(int level, bool isStart)
    {
        var ranges = AdBreakCollection.AdsTimeouts;
        // Without ranges, the first and later breaks use the same delay, 30 seconds by default.
        // This return also guarantees that the last element exists below.
        if (ranges.Count == 0)
        {
            return MathF.Round(AdsSettings.InterstitialTimeout);
        }

        // A level outside all ranges uses the last one, which has the highest FromLevel after
        // AdBreakCollection has sorted loaded ranges. With ranges 1–10 and 11–50, level 60 gets
        // the timeouts of 11–50.
        var range = ranges.Find(range => range.FromLevel <= level && level <= range.ToLevel) ?? ranges[^1];
        var pair = SelectTimeoutForRange(range, _currentGameType);
        return isStart ? pair?.StartTimeout : pair?.Timeout;
    }

    private void CalculateNextAdBreak(int level, float? timeout)
    {
        // The unlock level applies to the main game only, as other game types count their own
        // levels. With the default of 7, main level 6 gets no timer and level 7 does.
        if (
            timeout is not { } seconds
            || !AdsSettings.IsAdBreakEnabled
            || (_currentGameType == GameType.MainGame && level < AdsSettings.Adbreak_UnlockLevel)
        )
        {
            return;
        }

        ResetAdBreakTween();
        timer = Tween.Delay(seconds, ShowAdBreak, this);
        Log.Info($"[AdBreakManager] Next ad break in {seconds} seconds (gameType={_currentGameType})");
    }

    /// <summary>Cancels the next ad break and hides its announcement.</summary>
    private void ResetAdBreakTween()
    {
        timer?.Kill();
        // Stops the routine at its current wait, so a level that ends during the announcement
        // doesn't request an ad. If the routine itself got here through OnAdBreakClosed, it
        // returns right afterwards.
        waiting?.Stop();
        isAnyCategoryRevealed = false;
        popup?.Hide();
        popup = null;
    }

    private void ShowAdBreak()
    {
        waiting?.Stop();
        waiting = Run(ShowAtNextPause);
    }

    private async Task ShowAtNextPause(CancellationToken token)
    {
        Log.Info("[AdBreakManager] Waiting for category to be revealed.");
        await Frame.Until(() => isAnyCategoryRevealed, token);
        Log.Info("[AdBreakManager] waiting for accept input");
        // All three conditions must hold at the same moment, so that the announcement doesn't
        // interrupt a drag or cover another popup.
        await Frame.Until(
            () =>
                GameManager.AcceptInput && draggedTile is not { dragData.isDragging: true } && !PopUpsManager.PopUpOpen,
            token
        );
        // Checked only after the waits, which can take long enough for the answer to change, and
        // before the popup, so that no break is announced without an ad.
        if (!AdsManager.Instance.CanShowAdBreak())
        {
            Log.Info("[AdBreakManager] Ad break blocked by timeout, skipping popup and rescheduling.");
            OnAdBreakClosed(AdStatus.NotRequired);
            return;
        }

        Log.Info("[AdBreakManager] Showing ad break popup.");
        // Kept in the field so that ResetAdBreakTween can hide it, whether the ad has closed or
        // the level ends first.
        popup = PopUpsManager.ShowPopUp<AdBreakPopup>();
        popup?.Show();
        await Frame.Delay(AnnouncementTime, token);
        AdsManager.Instance.ShowAdBreak(OnAdBreakClosed);
        Log.Info("[AdBreakManager] Showing ad.");
    }

    private void OnAdBreakClosed(AdStatus status)
    {
        Log.Info($"[AdBreakManager] Ad break closed :{status}");
        ResetAdBreakTween();
        // After the level is over no timer is set. The next LevelStartedEvent begins a new cycle.
        if (!GameManager.Instance.IsGameActive || GameManager.Instance.IsCompleted)
        {
            return;
        }

        var level = LevelManager.CurrentLevelIndex(_currentGameType);
        var timeout = GetTimeout(level, isStart: false);
        // Replaces the configured delay, even a null one, by a retry after 20 seconds by default.
        // Other statuses keep the range's regular timeout.
        if (status == AdStatus.NotRequired)
        {
            timeout = AdsSettings.TimeoutAfterRewardedAd;
            Log.Info($"[AdBreakManager] Ad break blocked by timeout, retrying in {timeout} seconds");
        }

        CalculateNextAdBreak(level, timeout);
    }
}
