using static Lexora.Engine.Condition;

namespace Lexora.FTUE;

/// <summary>Leads the player's hand through one drag of the first level, and says what came of it.</summary>
public abstract class DragTutorial
    : BoardTutorial,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<WordDragEndedEvent>,
        IEventObserver<SwapWordsEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LanguageChangedEvent>
{
    private const string Guide = "Guide";
    private const string Task = $"{CONTENT}/Task";
    private const string Result = $"{CONTENT}/Result";

    private const string Back = "Back";

    /// <summary>Seconds in which the player sees what the drag does.</summary>
    private const float ResultDelay = 1.1f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        Triggers = [APPEAR, HIDE, PART1, PART2, PART3, DISAPPEAR],
        States =
        [
            new("Hidden")
            {
                When = { On(APPEAR) },
                Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On(Guide) },
            },
            new(PART1)
            {
                When = { On(PART1) },
                From = ["Hidden"],
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1).On(CONTENT),
                    Track.Fade(0, 1).On(Guide),
                    Track.Fade(0, 0).On(Result),
                    { 0, nameof(SoundHelper.PlayTooltipAppearSound) },
                    { 0.3f, nameof(Opened) },
                },
            },
            // The marked tile stays marked while the word is in the hand.
            new(PART2)
            {
                When = { On(PART2) },
                Clip = new(0.15f)
                {
                    Track.Fade(1, 0).On(Task),
                    Track.Fade(1, 0).On(Guide),
                    Track.Fade(0, 0).On(Result),
                },
            },
            new(Back)
            {
                When = { On(PART1) },
                From = [PART2],
                Clip = new(0.3f) { Track.Fade(0, 1).On(Task), Track.Fade(0, 1).On(Guide), Track.Fade(0, 0).On(Result) },
            },
            new(PART3)
            {
                When = { On(PART3) },
                Blend = 0.15f,
                Clip = new(ResultDelay + 0.3f)
                {
                    Track.Fade(0, 1, start: ResultDelay / (ResultDelay + 0.3f)).On(CONTENT),
                    // What was said before still fades when this begins.
                    Track
                        .Fade(0, 1, start: ResultDelay / (ResultDelay + 0.3f), end: ResultDelay / (ResultDelay + 0.3f))
                        .On(Result),
                    Track.Fade(0, 0).On(Task),
                    Track.Fade(0, 0).On(Guide),
                    { ResultDelay, nameof(HighlightResult) },
                    { ResultDelay, nameof(SoundHelper.PlayTooltipAppearSound) },
                    { ResultDelay + 0.3f, nameof(Part3AnimationEnded) },
                },
            },
            // It grows as light as the next lesson grows dark.
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.25f)
                {
                    Track.Fade(1, 0, Ease.Linear).On(CONTENT),
                    Track.Fade(0, 0).On(Task),
                    Track.Fade(0, 0).On(Guide),
                    { 0, nameof(VirtualClosed) },
                    { 0.25f, nameof(Closed) },
                },
            },
        ],
    };

    private readonly SceneObject spotlight = Spotlight.Build(4, ringed: 1, corner: 34);
    private readonly SceneObject guide = GuidingHand.Build();
    private readonly SceneObject continueLabel = BuildTapToContinueLabel();
    private readonly SceneObject task;
    private readonly SceneObject result;
    private readonly List<WordItem> blocked = [];
    private bool isResultShown;

    /// <param name="task">What to do; the hand alone shows it when there is nothing to say.</param>
    /// <param name="result">What came of it.</param>
    protected DragTutorial(int gridIndexOfDraggingWord, int gridIndexOfTargetWord, string task, string result)
    {
        (this.gridIndexOfDraggingWord, this.gridIndexOfTargetWord) = (gridIndexOfDraggingWord, gridIndexOfTargetWord);
        (this.task, this.result) = (BuildSpeechBubble(720, 220, task, lines: 3), BuildSpeechBubble(940, 200, result));
        (this.task.Name, this.result.Name) = ("Task", "Result");
        this.task.Active = task.Length > 0;
        continueLabel.Find<TapToContinueLabel>()!.AnchorRect = () => this.result.Box.CanvasRect;
    }

    public int gridIndexOfDraggingWord { get; }

    public int gridIndexOfTargetWord { get; }

    /// <summary>The tile to be dragged, as long as that is taught.</summary>
    public WordItem? TileToDrag => IsActiveAndEnabled && !IsCompleted ? Tile : null;

    /// <summary>All is said, and a press leads on.</summary>
    public bool CanDismiss { get; private set; }

    /// <summary>What the log says when the hand begins to point.</summary>
    public string StartLogMessage => $"[FTUE] {GetType().Name} leads the hand";

    protected override AnimationStateMachine Clips => StateMachine;

    protected override IEnumerable<SceneObject> AllowedTargets => TileToDrag is { } tile ? [tile.Object] : [];

    private static WordManager Board => WordManager.Instance;

    private WordItem? Tile => Board.GetWordAtGridIndex(gridIndexOfDraggingWord);

    private WordItem? Target => Board.GetWordAtGridIndex(gridIndexOfTargetWord);

    /// <summary>Whether the drag would complete a row of the board at hand.</summary>
    public static bool Completes(int from, int to)
    {
        var (tile, target) = (Board.GetWordAtGridIndex(from), Board.GetWordAtGridIndex(to));
        return tile?.CanAcceptDropOn(target) == true && (Fits(to, tile, target!) || Fits(from, target!, tile));

        static bool Fits(int place, WordItem comes, WordItem goes) =>
            Board
                .GetWordsAtRow(place / Board.Grid.VisibleColumns, Board.Grid.VisibleColumns)
                .TrueForAll(word => word == goes || word.IsOfCategory(comes.Category));
    }

    public override void OnSystemBackHandler()
    {
        if (CanDismiss)
        {
            Disappear();
        }
        else
        {
            base.OnSystemBackHandler();
        }
    }

    /// <summary>A press anywhere, once all is said.</summary>
    public override void OnPointerClick(PointerEvent press)
    {
        if (CanDismiss && InputEnabled)
        {
            Disappear();
        }
    }

    public void OnNotify(WordDragStartedEvent started)
    {
        if (!IsCompleted)
        {
            Block();
            Board.Grid.DragParent.Get<Group>()!.Order = Layers.Tutorial;
            guide.Get<GuidingHand>()!.Hide();
            PopUpAnimator!.Trigger(PART2);
            Run(async token =>
            {
                await Frame.Until(static () => !IsTileDragged(), token);
                Unblock();
                if (!IsCompleted)
                {
                    UpdateLayout();
                    PopUpAnimator!.Trigger(PART1);
                }
            });
        }
    }

    public void OnNotify(WordDragEndedEvent ended) => Unblock();

    public void OnNotify(SwapWordsEvent swap) => Finish();

    public void OnNotify(LevelRestartEvent restart) => Closed();

    public void OnNotify(LanguageChangedEvent changed) => Closed();

    protected SceneObject Build()
    {
        var tree = BuildTree(spotlight, task, result, continueLabel);
        tree.Add(guide);
        tree.Add(new SoundHelper());
        return tree;
    }

    /// <summary>The drag is done, or was before the lesson came.</summary>
    protected void Finish()
    {
        if (!IsCompleted)
        {
            IsCompleted = true;

            // From now on a press leads on, and doesn't reach the board.
            Get<Group>()!.BlocksPointer = true;
            VexInputModule.Instance.ResetRestriction();
            PopUpAnimator!.Trigger(PART3);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CanDismiss = isResultShown = false;
        continueLabel.Active = false;
        Restrict();
        UpdateLayout();
        PopUpAnimator!.Trigger(PART1);
        Log.Info(StartLogMessage);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unblock();
    }

    protected override void UpdateLayout()
    {
        if (IsCompleted)
        {
            if (isResultShown)
            {
                HighlightResult();
            }

            return;
        }

        var (word, target) = (GetCellRect(gridIndexOfDraggingWord), GetCellRect(gridIndexOfTargetWord));
        var (row, wayOut) = (
            GetRowRect(gridIndexOfTargetWord / Board.Grid.VisibleColumns),
            AlwaysAllowedButtons[0].Box.CanvasRect
        );

        // The words among which the tile belongs can be read.
        spotlight.Get<Spotlight>()!.Highlight(target, word, row, wayOut);
        if (!IsTileDragged())
        {
            guide.Get<GuidingHand>()!.Show(NextToWord(word, target), NextToWord(target, word), HandSide.Right);
        }

        task.Get<Bubble>()!.PointAt(word, row, wayOut);
    }

    /// <summary>What the drag has completed.</summary>
    protected abstract SKRect GetResultRect();

    protected void HighlightResult()
    {
        isResultShown = true;
        var place = GetResultRect();
        spotlight.Get<Spotlight>()!.Highlight(place);
        guide.Get<GuidingHand>()!.Hide();
        result.Get<Bubble>()!.PointAt(place);
    }

    protected void Part3AnimationEnded()
    {
        CanDismiss = true;
        continueLabel.Active = true;
    }

    /// <summary>Only the taught place takes the tile.</summary>
    private void Block()
    {
        blocked.AddRange(
            Board.visibleWords.Where(word => word != Tile && word != Target && word.currentWordState == WordState.None)
        );
        blocked.ForEach(static word => word.SetDraggable(false));
    }

    private void Unblock()
    {
        blocked.ForEach(static word => word.SetDraggable(true));
        blocked.Clear();
        Board.Grid.DragParent.Get<Group>()!.Order = Layers.Dragged;
    }
}
