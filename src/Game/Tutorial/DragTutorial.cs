using static Lexora.Engine.Condition;

namespace Lexora.FTUE;

/// <summary>Shows the player one drag in the first level with an animated hand, and then explains its result.</summary>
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

    /// <summary>Seconds before the explanation appears, so that the player sees the effect of the drag first.</summary>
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
            // During the drag, hide only the text and the hand, so that the target tile stays highlighted.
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
                    // Keep the explanation hidden until the instruction has faded out.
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
            // Fade out linearly while the next tutorial fades in, so that the screen doesn't become bright in between.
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

    private readonly SceneObject spotlight = Spotlight.Build(4, glowing: 1);
    private readonly SceneObject guide = GuidingHand.Build();
    private readonly SceneObject continueLabel = TapToContinueLabel.BuildInBubble();
    private readonly SceneObject task;
    private readonly SceneObject result;
    private readonly List<WordItem> blocked = [];
    private bool isResultShown;

    /// <param name="task">
    /// Text key of the instruction, or empty if the animated hand is enough. The placeholder is the word to drag.
    /// </param>
    /// <param name="result">Text key of the explanation after the drag.</param>
    protected DragTutorial(int gridIndexOfDraggingWord, int gridIndexOfTargetWord, string task, string result)
    {
        this.gridIndexOfDraggingWord = gridIndexOfDraggingWord;
        this.gridIndexOfTargetWord = gridIndexOfTargetWord;
        this.task = BuildSpeechBubble(720, 220, task, lines: 3);
        this.task.Name = "Task";
        this.task.Active = task.Length > 0;
        this.result = BuildSpeechBubble(940, 200, result, continueLabel: continueLabel);
        this.result.Name = "Result";
    }

    public int gridIndexOfDraggingWord { get; }

    public int gridIndexOfTargetWord { get; }

    /// <summary>The tile that the player should drag, or null if the tutorial isn't waiting for the drag.</summary>
    public WordItem? TileToDrag => IsActiveAndEnabled && !IsCompleted ? Tile : null;

    /// <summary>Whether the explanation is visible and a click closes the tutorial.</summary>
    public bool CanDismiss { get; private set; }

    /// <summary>The log message when the tutorial starts.</summary>
    public string StartLogMessage => $"[FTUE] {GetType().Name} started";

    protected override AnimationStateMachine Clips => StateMachine;

    protected override IEnumerable<SceneObject> AllowedTargets => TileToDrag is { } tile ? [tile.Object] : [];

    private static WordManager Board => WordManager.Instance;

    private WordItem? Tile => Board.GetWordAtGridIndex(gridIndexOfDraggingWord);

    private WordItem? Target => Board.GetWordAtGridIndex(gridIndexOfTargetWord);

    /// <summary>Whether swapping two tiles of the current board would complete a row.</summary>
    public static bool Completes(int from, int to)
    {
        var tile = Board.GetWordAtGridIndex(from);
        var target = Board.GetWordAtGridIndex(to);
        return tile?.CanAcceptDropOn(target) == true
            && (CompletesRow(to, tile, target!) || CompletesRow(from, target!, tile));

        static bool CompletesRow(int gridIndex, WordItem added, WordItem removed) =>
            Board
                .GetWordsAtRow(gridIndex / Board.Grid.VisibleColumns, Board.Grid.VisibleColumns)
                .TrueForAll(word => word == removed || word.IsOfCategory(added.Category));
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

    /// <summary>Closes the tutorial with a click anywhere once the explanation is visible.</summary>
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
        var tree = BuildTree(spotlight, task, result);
        tree.Add(guide);
        tree.Add(new SoundHelper());
        return tree;
    }

    /// <summary>
    /// Shows the explanation. Called after the drag, or if the player completed a category before the tutorial opened.
    /// </summary>
    protected void Finish()
    {
        if (!IsCompleted)
        {
            IsCompleted = true;

            // Block clicks from reaching the board, because they now close the tutorial.
            Get<Group>()!.BlocksPointer = true;
            VexInputModule.Instance.ResetRestriction();
            PopUpAnimator!.Trigger(PART3);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CanDismiss = false;
        isResultShown = false;
        continueLabel.Active = false;
        Restrict();
        task.Find<Caption>(includeInactive: true)!.SetTextByParam("{X}", Tile?.wordData?.GetLocalizedWord() ?? "");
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

        var word = GetCell(gridIndexOfDraggingWord);
        var target = GetCell(gridIndexOfTargetWord);
        var row = GetRow(gridIndexOfTargetWord / Board.Grid.VisibleColumns);
        var pauseButton = Cutout.Of(AlwaysAllowedButtons[0]);

        // Also keep the target row bright, because it shows why the tile belongs there.
        spotlight.Get<Spotlight>()!.Highlight(target, word, row, pauseButton);
        if (!IsTileDragged())
        {
            guide
                .Get<GuidingHand>()!
                .Show(NextToWord(word.Area, target.Area), NextToWord(target.Area, word.Area), HandSide.Right);
        }

        task.Get<Bubble>()!.PointAt(word.Area, row.Area, pauseButton.Area);
    }

    /// <summary>Outline of the row or picture that the drag completed.</summary>
    protected abstract Cutout GetResult();

    protected void HighlightResult()
    {
        isResultShown = true;
        var completed = GetResult();
        spotlight.Get<Spotlight>()!.Highlight(completed);
        guide.Get<GuidingHand>()!.Hide();
        result.Get<Bubble>()!.PointAt(completed.Area);
    }

    protected void Part3AnimationEnded()
    {
        CanDismiss = true;
        continueLabel.Active = true;
    }

    /// <summary>Disables all other tiles during the drag, so that the tile can only be dropped on its target.</summary>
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
