namespace Lexora.SeasonEvent;

/// <summary>The window of the event, a place of its own: the way to its gifts, its levels and the next one to play.</summary>
public sealed partial class SeasonEventScreen : PopUp
{
    private const double _completionRevealDelay = 1;
    private const double _progressCueFallback = 0.8;

    private readonly List<SeasonLevelTileView> _spawnedTiles = [];
    private DateTime? _endUtc;
    private bool _timerFinished;

    /// <summary>Tells a reveal whether the window was filled anew meanwhile.</summary>
    private int _revealGeneration;

    private int _counterTarget;
    private int selected;
    private CancellationTokenSource? _revealCts;
    private TaskCompletionSource<bool>? _revealTcs;

    public event Action? OnPlayRequested;

    public event Action? OnInfoRequested;

    /// <summary>The first level with a gift before the end, or -1.</summary>
    internal static int IntermediateLevel(SeasonEventDefinition? def, int total) =>
        GiftsOf(def).Where(gift => gift.Levels < total).Select(static gift => gift.Levels).DefaultIfEmpty(-1).Min();

    internal static IReadOnlyList<SeasonReward>? MilestoneRewards(SeasonEventDefinition? def, int level) =>
        def?.Milestones?.FirstOrDefault(gift => gift.Levels == level)?.Rewards;

    internal static IReadOnlyList<SeasonReward>? FinalRewards(SeasonEventDefinition? def, int total) =>
        GiftsOf(def).FirstOrDefault(gift => gift.Levels >= total)?.Rewards;

    /// <summary>The levels that follow upon a gift, and show it.</summary>
    internal static HashSet<int> IntermediateGiftLevels(SeasonEventDefinition? def, int total) =>
        [.. GiftsOf(def).Where(gift => gift.Levels > 0 && gift.Levels < total).Select(static gift => gift.Levels + 1)];

    public void SetFtue(bool isFtue) => PopUpAnimator!.Set(FTUE, isFtue);

    public void SetAutoOpen(bool isAutoOpen) => PopUpAnimator!.Set(SKIP, isAutoOpen);

    /// <param name="animateCompletion">Whether the player is still to see the last win.</param>
    public void Bind(SeasonProgress progress, SeasonEventDefinition? def, int nextLevelNumber, bool animateCompletion)
    {
        var (completed, total, counterTarget) = progress;
        var (isDone, shown) = (total > 0 && completed >= total, completed - (animateCompletion ? 1 : 0));
        Wear(def);
        _activeWhenOngoing.ForEach(part => part.Active = !isDone);
        _activeWhenCompleted.ForEach(part => part.Active = isDone);
        _timerFinished = isDone;
        _playLevelText.SetTextByKeyInt(
            SaveManager.Instance.HasBoardState(nextLevelNumber, GameType.SeasonEvent) ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO, nextLevelNumber);
        _seasonDescriptionText.SetTextByKeyInt(LexoraKeys.SEASON_EVENT_POPUP_DESC, total);

        var intermediate = IntermediateLevel(def, total);
        _counterTarget = counterTarget;
        _progressBar.SetInstant(shown, total, counterTarget);
        PlaceGifts(intermediate, total);
        _smallGift.SetReward(intermediate >= 1 ? MilestoneRewards(def, intermediate) : null);
        _smallGift.SetShownInstant(intermediate > 0 && shown < intermediate);
        _largeGift.SetReward(FinalRewards(def, total));
        _largeGift.SetShownInstant(FinalRewards(def, total) != null);
        RebuildTiles(completed, nextLevelNumber, total, def, animateCompletion, intermediate);
        selected = Math.Clamp(nextLevelNumber, 1, Math.Max(total, 1)) - 1;
        CentreOnSelected();
    }

    public void SetCountdownTarget(DateTime endUtc)
    {
        if (!_timerFinished)
        {
            _endUtc = endUtc;
            ShowTimeLeft();
        }
    }

    /// <summary>Whether all that has changed could be seen. It ends when the window goes.</summary>
    public Task<bool> WaitRevealAsync() => _revealTcs?.Task ?? Task.FromResult(true);

    public void RefreshProgress(SeasonProgress progress)
    {
        _counterTarget = progress.CounterTarget;
        _progressBar.SetInstant(progress.CompletedLevels, progress.TotalLevels, progress.CounterTarget);
    }

    public override void Close()
    {
        CancelReveal();
        base.Close();
    }

    /// <summary>A press beside everything closes what a gift tells.</summary>
    public override void OnPointerClick(PointerEvent press)
    {
        _smallTip.Hide();
        _largeTip.Hide();
    }

    protected override void OnDisabled()
    {
        Object.Stage!.Resized -= CentreOnSelected;
        CancelReveal();
        base.OnDisabled();
    }

    private static IEnumerable<SeasonMilestone> GiftsOf(SeasonEventDefinition? def) =>
        (def?.Milestones ?? []).Where(static milestone => milestone.HasRewards);

    private void OnPlayClicked()
    {
        if (InputEnabled)
        {
            OnPlayRequested?.Invoke();
            CloseClicked();
        }
    }

    private void RebuildTiles(int completed, int next, int total, SeasonEventDefinition? def, bool animate, int intermediate)
    {
        while (_spawnedTiles.Count < total)
        {
            var tile = SeasonLevelTileView.Build();
            _tilesContent.Add(tile);
            _spawnedTiles.Add(tile.Get<SeasonLevelTileView>()!);
        }

        LayTiles(total);
        var generation = ++_revealGeneration;
        var gifts = IntermediateGiftLevels(def, total);
        var (completeTarget, selectTarget) = (animate ? completed : -1, animate && next <= total && next > completed ? next : -1);
        SeasonLevelTileView? finished = null, selected = null;
        foreach (var (index, tile) in _spawnedTiles.Index())
        {
            var number = index + 1;
            tile.Object.Active = number <= total;
            if (number > total)
            {
                continue;
            }

            tile.SetContent(number, gifts.Contains(number) && completed - (animate ? 1 : 0) < index);
            if (number == completeTarget)
            {
                finished = tile;
                tile.SetStateInstant(TileState.Selected);
            }
            else if (number == selectTarget)
            {
                selected = tile;
                tile.SetStateInstant(TileState.Locked);
            }
            else
            {
                tile.SetStateInstant(index < completed ? TileState.Completed : number == next ? TileState.Selected : TileState.Locked);
            }
        }

        CancelReveal();
        if (finished != null || selected != null)
        {
            _revealTcs = new(TaskCreationOptions.RunContinuationsAsynchronously);
            _revealCts = CancellationTokenSource.CreateLinkedTokenSource(Destruction);
            Reveal(generation, completed, total, intermediate, finished, selected, _revealTcs, _revealCts.Token).Forget();
        }
    }

    private void CancelReveal()
    {
        _revealCts?.Cancel();
        _revealCts = null;
        _revealTcs?.TrySetResult(false);
        _revealTcs = null;
    }

    /// <summary>Shows the last win: its level, the next one, the bar, and a gift that was reached.</summary>
    private async Task Reveal(
        int generation, int completed, int total, int intermediate, SeasonLevelTileView? finished, SeasonLevelTileView? selected,
        TaskCompletionSource<bool> shown, CancellationToken token)
    {
        try
        {
            await Frame.Delay(_completionRevealDelay, Time.Unscaled, token);
            GoOn();
            finished?.PlayComplete();
            selected?.PlaySelect();
            if (finished != null)
            {
                await finished.ProgressCue.Wait(_progressCueFallback, token);
            }

            GoOn();
            _progressBar.AnimateAdd(completed, total, _counterTarget).Forget();
            await _progressBar.WaitGiftReachedCueAsync(token);
            GoOn();
            SeasonGiftboxView? gift = null;
            if (intermediate > 0 && intermediate == completed)
            {
                gift = _smallGift;
                gift.PlayReached();
            }

            if (completed == total)
            {
                gift = _largeGift;
                gift.PlayReached();
            }

            if (gift != null)
            {
                await gift.WaitReachedCueAsync(token);
            }

            GoOn();
            shown.TrySetResult(true);
        }
        catch (OperationCanceledException)
        {
        }
        finally
        {
            shown.TrySetResult(false);
        }

        void GoOn()
        {
            token.ThrowIfCancellationRequested();
            if (_revealGeneration != generation)
            {
                throw new OperationCanceledException();
            }
        }
    }
}
