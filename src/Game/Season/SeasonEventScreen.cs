/*
 * Shows an event's progress and animates the latest win. Bind stores the progress, updates the
 * bar, the gifts and the tiles, and starts Reveal if the win is still to be shown. Until Reveal
 * continues, shown is one less than the completed levels, so that the window first displays the
 * state before the win. Tiles are created when needed and reused by later binds. A reveal ends
 * early if its token is canceled or RebuildTiles raises _revealGeneration, and WaitRevealAsync
 * reports the result to the caller.
 */
namespace Lexora.SeasonEvent;

/// <summary>The event's full-screen window, with its progress bar, gifts, levels and play button.</summary>
public sealed partial class SeasonEventScreen : PopUp
{
    private const double _completionRevealDelay = 1;
    private const double _progressCueFallback = 0.8;

    /// <summary>Level tiles by level number, created when they become visible.</summary>
    private readonly Dictionary<int, SeasonLevelTileView> _spawnedTiles = [];

    /// <summary>
    /// Null until SetCountdownTarget is called. ShowTimeLeft leaves the label alone until then.
    /// </summary>
    private DateTime? _endUtc;
    /// <summary>
    /// Set by Bind when all levels are completed. It freezes the countdown and makes
    /// SetCountdownTarget ignore new end times.
    /// </summary>
    private bool _timerFinished;

    /// <summary>Increased whenever the tiles are rebuilt, to cancel running reveal animations.</summary>
    private int _revealGeneration;

    private int _counterTarget;
    private int total;

    /// <summary>Number of levels that are shown as completed.</summary>
    private int shown;

    /// <summary>The level in the center of the path.</summary>
    private int selected = 1;
    private HashSet<int> giftLevels = [];
    /// <summary>
    /// Created together with _revealTcs for each reveal, and cleared together with it in
    /// CancelReveal.
    /// </summary>
    private CancellationTokenSource? _revealCts;
    private TaskCompletionSource<bool>? _revealTcs;

    public override bool FillsScreen => true;

    public event Action? OnPlayRequested;

    public event Action? OnInfoRequested;

    /// <summary>Returns the first level with a gift, or -1 if no level before the last one has a gift.</summary>
    internal static int IntermediateLevel(SeasonEventDefinition? def, int total) =>
        GetMilestones(def).Where(gift => gift.Levels < total).MinBy(static gift => gift.Levels)?.Levels ?? -1;

    /// <summary>
    /// Needs a milestone at exactly this level and returns null if the event or the milestone is
    /// missing.
    /// </summary>
    internal static IReadOnlyList<SeasonReward>? MilestoneRewards(SeasonEventDefinition? def, int level) =>
        def?.Milestones?.FirstOrDefault(gift => gift.Levels == level)?.Rewards;

    /// <summary>
    /// A milestone beyond the last level counts as the final gift too. With 20 levels, one at 25 is
    /// accepted.
    /// </summary>
    internal static IReadOnlyList<SeasonReward>? FinalRewards(SeasonEventDefinition? def, int total) =>
        GetMilestones(def).FirstOrDefault(gift => gift.Levels >= total)?.Rewards;

    /// <summary>
    /// Returns the levels whose tiles show a gift. The gift for completing level 5, for example, is shown on level 6.
    /// </summary>
    internal static HashSet<int> IntermediateGiftLevels(SeasonEventDefinition? def, int total) =>
        [
            .. GetMilestones(def)
                .Where(gift => gift.Levels > 0 && gift.Levels < total)
                .Select(static gift => gift.Levels + 1),
        ];

    public void SetFtue(bool isFtue) => PopUpAnimator!.Set(FTUE, isFtue);

    /// <summary>
    /// Must be called before the window opens. Opened resets it.
    /// </summary>
    public void SetAutoOpen(bool isAutoOpen) => PopUpAnimator!.Set(SKIP, isAutoOpen);

    /// <summary>Shows the player's progress.</summary>
    /// <param name="animateCompletion">Whether to animate the last win, because the player hasn't seen it yet.</param>
    public void Bind(SeasonProgress progress, SeasonEventDefinition? def, int nextLevelNumber, bool animateCompletion)
    {
        (var completed, total, _counterTarget) = progress;
        // With 5 completed levels and a win to animate, 4 are shown as completed and level 5 still
        // as selected. Reveal raises the number later.
        shown = completed - (animateCompletion ? 1 : 0);
        // An event without levels doesn't count as completed.
        var isDone = total > 0 && completed >= total;
        ApplyTheme(def);
        _activeWhenOngoing.ForEach(part => part.Active = !isDone);
        _activeWhenCompleted.ForEach(part => part.Active = isDone);
        _timerFinished = isDone;
        _playLevelText.SetTextByKeyInt(
            SaveManager.Instance.HasBoardState(nextLevelNumber, GameType.SeasonEvent)
                ? LocallyKeys.RESUME_NO
                : LocallyKeys.LEVEL_NO,
            nextLevelNumber
        );
        _seasonDescriptionText.SetTextByKeyInt(LexoraKeys.SEASON_EVENT_POPUP_DESC, total);

        var intermediate = IntermediateLevel(def, total);
        _progressBar.SetInstant(shown, total, _counterTarget);
        PlaceGifts(intermediate, total);
        _smallGift.SetReward(intermediate >= 1 ? MilestoneRewards(def, intermediate) : null);
        // Uses the shown levels, so that a gift reached by the latest win is still there for
        // Reveal. With a gift at level 5 and 5 completed levels, it is visible if the win is
        // animated (4 < 5), and hidden otherwise.
        _smallGift.SetShownInstant(intermediate > 0 && shown < intermediate);
        _largeGift.SetReward(FinalRewards(def, total));
        _largeGift.SetShownInstant(FinalRewards(def, total) != null);
        // Stays closed while the last win is still to be animated, because the animation opens it.
        _largeGift.SetOpened(isDone && !animateCompletion);
        // Must be set before RebuildTiles, which reads it for each tile.
        giftLevels = IntermediateGiftLevels(def, total);
        // After the last level, the next number is beyond the path, so the last tile stays
        // selected. The inner Max keeps the range valid without levels, because Clamp throws if
        // the maximum is below the minimum.
        selected = Math.Clamp(nextLevelNumber, 1, Math.Max(total, 1));
        RebuildTiles();
        // Ends an earlier reveal before its sources are replaced, so that code waiting for it gets
        // false instead of waiting forever.
        CancelReveal();
        if (animateCompletion && completed > 0 && completed <= total)
        {
            // Code that waits for the reveal continues asynchronously, not inside the call that
            // sets the result.
            _revealTcs = new(TaskCreationOptions.RunContinuationsAsynchronously);
            _revealCts = CancellationTokenSource.CreateLinkedTokenSource(Destruction);
            var next = completed < total ? GetOrCreateTile(completed + 1) : null;
            // The generation is read after RebuildTiles has raised it, so this reveal is valid
            // until the next rebuild.
            Reveal(
                    _revealGeneration,
                    completed,
                    intermediate,
                    GetOrCreateTile(completed),
                    next,
                    _revealTcs,
                    _revealCts.Token
                )
                .Forget();
        }
    }

    public void SetCountdownTarget(DateTime endUtc)
    {
        if (!_timerFinished)
        {
            _endUtc = endUtc;
            ShowTimeLeft();
        }
    }

    /// <summary>
    /// Waits for the reveal animation. Returns false if the event's window was closed before the animation ended.
    /// </summary>
    public Task<bool> WaitRevealAsync() => _revealTcs?.Task ?? Task.FromResult(true);

    /// <summary>
    /// Updates the bar and the counter without animation. The tiles and gifts stay as Bind left
    /// them.
    /// </summary>
    public void RefreshProgress(SeasonProgress progress)
    {
        _counterTarget = progress.CounterTarget;
        PlaceCounter();
        _progressBar.SetInstant(progress.CompletedLevels, progress.TotalLevels, progress.CounterTarget);
    }

    public override void Close()
    {
        CancelReveal();
        base.Close();
    }

    protected override void OnDisabled()
    {
        CancelReveal();
        base.OnDisabled();
    }

    /// <summary>
    /// Milestones without rewards are left out, so they get no gift on the bar or the path.
    /// </summary>
    private static IEnumerable<SeasonMilestone> GetMilestones(SeasonEventDefinition? def) =>
        (def?.Milestones ?? []).Where(static milestone => milestone.HasRewards);

    private void OnPlayClicked()
    {
        if (InputEnabled)
        {
            // The handlers run before the window starts to close.
            OnPlayRequested?.Invoke();
            CloseClicked();
        }
    }

    private void RebuildTiles()
    {
        _revealGeneration++;
        // There is one gap fewer than levels: 5 levels need 4 spacings. Max keeps the width at 0
        // without levels.
        pathLine.Size = pathLine.Size with { X = Math.Max(0, total - 1) * SeasonLevelTileView.Spacing };
        foreach (var (level, tile) in _spawnedTiles)
        {
            SetUpTile(level, tile);
        }

        CenterOnSelected();
    }

    private void CreateVisibleTiles()
    {
        // Position at the middle of the view, counted from the center of the path like
        // GetTilePosition. With a view of 1000 and content of 3000, an offset of 0 gives -1000 and
        // an offset of 1000 gives 0.
        var middle = _scrollRect.Offset + (_scrollRect.Box.Width - _tilesContent.Box.Width) / 2;
        for (var level = 1; level <= total; level++)
        {
            // Half a spacing is added to half the view, so that a tile exists before its middle
            // scrolls into view.
            if (Math.Abs(GetTilePosition(level) - middle) < (_scrollRect.Box.Width + SeasonLevelTileView.Spacing) / 2)
            {
                GetOrCreateTile(level);
            }
        }
    }

    private SeasonLevelTileView GetOrCreateTile(int level)
    {
        if (!_spawnedTiles.TryGetValue(level, out var tile))
        {
            var tree = SeasonLevelTileView.Build();
            _tilesContent.Add(tree);
            _spawnedTiles[level] = tile = tree.Get<SeasonLevelTileView>()!;
            SetUpTile(level, tile);
        }

        return tile;
    }

    private void SetUpTile(int level, SeasonLevelTileView tile)
    {
        // Tiles beyond the last level are hidden but kept, so a later event with more levels can
        // use them again.
        tile.Object.Active = level <= total;
        tile.Box.Position = new(GetTilePosition(level), 0);
        // The gift belongs to the level before. On level 6 it is visible while fewer than 5 levels
        // are shown as completed.
        tile.SetContent(level, giftLevels.Contains(level) && shown < level - 1);
        tile.SetStateInstant(
            level <= shown ? TileState.Completed
            : level == shown + 1 ? TileState.Selected
            : TileState.Locked
        );
    }

    private void CancelReveal()
    {
        // Canceling stops the animation, and the result false releases the waiting code. A reveal
        // that has already ended keeps its result, because TrySetResult then does nothing.
        _revealCts?.Cancel();
        _revealCts = null;
        _revealTcs?.TrySetResult(false);
        _revealTcs = null;
    }

    /// <summary>
    /// Animates the last win: the completed level, the next one, the bar, and any gift that was reached.
    /// </summary>
    private async Task Reveal(
        int generation,
        int completed,
        int intermediate,
        SeasonLevelTileView finished,
        SeasonLevelTileView? next,
        TaskCompletionSource<bool> revealed,
        CancellationToken token
    )
    {
        try
        {
            await Frame.Delay(_completionRevealDelay, Time.Unscaled, token);
            ThrowIfOutdated();
            // From here on, tiles that are created by scrolling get the state after the win.
            shown = completed;
            finished.PlayComplete();
            next?.PlaySelect();
            await finished.ProgressCue.Wait(_progressCueFallback, token);
            ThrowIfOutdated();
            // The bar's animation isn't awaited. The next step waits for its cue instead, so that
            // the gift can react while the bar is still moving.
            _progressBar.AnimateAdd(completed, total, _counterTarget).Forget();
            await _progressBar.WaitGiftReachedCueAsync(token);
            ThrowIfOutdated();
            next?.SetContent(completed + 1, showGift: false);
            SeasonGiftboxView? gift = null;
            if (intermediate > 0 && intermediate == completed)
            {
                gift = _smallGift;
                gift.PlayReached();
            }

            // At most one gift is played, because an intermediate level is always below the total.
            if (completed == total && _largeGift.IsShown)
            {
                gift = _largeGift;
                gift.PlayReached();
            }

            if (gift != null)
            {
                await gift.WaitReachedCueAsync(token);
            }

            ThrowIfOutdated();
            revealed.TrySetResult(true);
        }
        catch (OperationCanceledException) { }
        finally
        {
            // Has no effect after a complete reveal. On any other way out, it keeps waiting code
            // from hanging.
            revealed.TrySetResult(false);
        }

        // Called after each wait, because the window may have been closed or bound again in the
        // meantime.
        void ThrowIfOutdated()
        {
            token.ThrowIfCancellationRequested();
            if (_revealGeneration != generation)
            {
                throw new OperationCanceledException();
            }
        }
    }
}
