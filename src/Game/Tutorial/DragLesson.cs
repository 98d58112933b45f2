/*
 * Teaches one drag as a chain of animation states: enabling the lesson aims its parts and triggers
 * PART1, a started drag triggers PART2, and letting go without a swap triggers PART1 again. A swap
 * leads to Finish, which marks the lesson learnt and triggers PART3. That clip itself calls
 * AimAtResult and then Part3AnimationEnded, which sets IsOver, and from then on a press or the
 * back key ends the lesson. While a tile is held, other idle tiles are locked, so each way out of
 * a drag has to pass through Unblock. Subclasses give the two grid indices, the texts and the
 * place of the result.
 */
using static Lexora.Engine.Condition;

namespace Lexora.FTUE;

/// <summary>Leads the player's hand through one drag of the first level, and says what came of it.</summary>
public abstract class DragLesson
    : BoardLesson,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<WordDragEndedEvent>,
        IEventObserver<SwapWordsEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LanguageChangedEvent>
{
    /// <summary>
    /// Lies beside CONTENT, not below it, so fading CONTENT leaves the hand alone and the clips
    /// need a track of its own for it.
    /// </summary>
    private const string Guide = "Guide";
    private const string Task = $"{CONTENT}/Task";
    private const string Result = $"{CONTENT}/Result";

    /// <summary>
    /// Second state behind the PART1 trigger: coming from PART2, the task and hand fade in again,
    /// but the sound and Opened, which belong to the first entry, are not repeated.
    /// </summary>
    private const string Back = "Back";

    /// <summary>Seconds in which the player sees what the drag does.</summary>
    private const float Wonder = 1.1f;

    /// <summary>
    /// Entries with a time and a name call that method at that second, so the named methods must
    /// keep fitting such a call. Fade starts are fractions of the clip: in PART3, 1.1 / (1.1 + 0.3)
    /// is about 0.79, which is second 1.1, the moment AimAtResult runs. Changing one without the
    /// other would show the bubble before it is placed.
    /// </summary>
    private static readonly AnimationPlan Plan = new()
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
                Clip = new(Wonder + 0.3f)
                {
                    Track.Fade(0, 1, start: Wonder / (Wonder + 0.3f)).On(CONTENT),
                    // What was said before still fades when this begins.
                    Track.Fade(0, 1, start: Wonder / (Wonder + 0.3f), end: Wonder / (Wonder + 0.3f)).On(Result),
                    Track.Fade(0, 0).On(Task),
                    Track.Fade(0, 0).On(Guide),
                    { Wonder, nameof(AimAtResult) },
                    { Wonder, nameof(SoundHelper.PlayTooltipAppearSound) },
                    { Wonder + 0.3f, nameof(Part3AnimationEnded) },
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

    private readonly SceneObject light = Spotlight.Build(4, ringed: 1, corner: 34);
    private readonly SceneObject guide = GuidingHand.Build();
    private readonly SceneObject foot = BuildFoot();
    private readonly SceneObject task;
    private readonly SceneObject result;
    /// <summary>
    /// Tiles locked by Block and not yet released. Unblock frees just these.
    /// </summary>
    private readonly List<WordItem> blocked = [];
    /// <summary>
    /// Differs from IsLearnt during the Wonder delay, when the drag is done but the result has not
    /// been aimed at yet.
    /// </summary>
    private bool isResultShown;

    /// <param name="task">What to do; the hand alone shows it when there is nothing to say.</param>
    /// <param name="result">What came of it.</param>
    protected DragLesson(int gridIndexOfDraggingWord, int gridIndexOfTargetWord, string task, string result)
    {
        (this.gridIndexOfDraggingWord, this.gridIndexOfTargetWord) = (gridIndexOfDraggingWord, gridIndexOfTargetWord);
        (this.task, this.result) = (Say(720, 220, task, lines: 3), Say(940, 200, result));
        (this.task.Name, this.result.Name) = ("Task", "Result");
        this.task.Active = task.Length > 0;
        // Given as a function because AimAtResult moves the bubble long after construction; a
        // rectangle read here would be outdated.
        foot.Find<FootLine>()!.Speaker = () => this.result.Box.CanvasRect;
    }

    public int gridIndexOfDraggingWord { get; }

    public int gridIndexOfTargetWord { get; }

    /// <summary>The tile to be dragged, as long as that is taught.</summary>
    public WordItem? TaughtTile => IsAwake && !IsLearnt ? Tile : null;

    /// <summary>All is said, and a press leads on.</summary>
    public bool IsOver { get; private set; }

    /// <summary>What the log says when the hand begins to point.</summary>
    public string Begins => $"[FTUE] {GetType().Name} leads the hand";

    protected override AnimationPlan Clips => Plan;

    protected override IEnumerable<SceneObject> Taught => TaughtTile is { } tile ? [tile.Object] : [];

    private static WordManager Board => WordManager.Instance;

    /// <summary>
    /// Looked up by cell at each read, so after a swap this is the word that lies there now, not
    /// the one that was dragged.
    /// </summary>
    private WordItem? Tile => Board.GetWordAtGridIndex(gridIndexOfDraggingWord);

    private WordItem? Target => Board.GetWordAtGridIndex(gridIndexOfTargetWord);

    /// <summary>Whether the drag would complete a row of the board at hand.</summary>
    public static bool Completes(int from, int to)
    {
        var (tile, target) = (Board.GetWordAtGridIndex(from), Board.GetWordAtGridIndex(to));
        // A missing tile gives false. Otherwise both ends of the swap are tried: with 4 columns,
        // from 1 to 6 checks row 1 with the tile in place of the target, then row 0 with the
        // target in place of the tile. One completed row is enough.
        return tile?.CanAcceptDropOn(target) == true && (Fits(to, tile, target!) || Fits(from, target!, tile));

        // The word that leaves is skipped, since it won't be there after the swap; the rest of the
        // row must share the category of the one that comes.
        static bool Fits(int place, WordItem comes, WordItem goes) =>
            Board
                .GetWordsAtRow(place / Board.Grid.VisibleColumns, Board.Grid.VisibleColumns)
                .TrueForAll(word => word == goes || word.IsOfCategory(comes.Category));
    }

    public override void OnSystemBackHandler()
    {
        if (IsOver)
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
        if (IsOver && InputEnabled)
        {
            Disappear();
        }
    }

    public void OnNotify(WordDragStartedEvent started)
    {
        if (!IsLearnt)
        {
            Block();
            // Unblock sets this order back to Layers.Carried.
            Board.Grid.DragParent.Get<Group>()!.Order = Layers.Taught;
            guide.Get<GuidingHand>()!.Hide();
            PopUpAnimator!.Trigger(PART2);
            // Waits for the tile to be let go instead of trusting the end event alone. If a swap
            // has finished the lesson meanwhile, IsLearnt keeps PART1 from covering the result.
            Run(async token =>
            {
                await Frame.Until(static () => !IsTileHeld(), token);
                Unblock();
                if (!IsLearnt)
                {
                    Aim();
                    PopUpAnimator!.Trigger(PART1);
                }
            });
        }
    }

    public void OnNotify(WordDragEndedEvent ended) => Unblock();

    /// <summary>
    /// The swapped words are not compared with the two indices; Block has made the other idle tiles
    /// undraggable during the drag.
    /// </summary>
    public void OnNotify(SwapWordsEvent swap) => Finish();

    /// <summary>
    /// Closes at once, without the DISAPPEAR clip and without marking the lesson as learnt.
    /// </summary>
    public void OnNotify(LevelRestartEvent restart) => Closed();

    public void OnNotify(LanguageChangedEvent changed) => Closed();

    protected SceneObject Build()
    {
        var tree = With(light, task, result, foot);
        // Added to the root after the content, where the plan's Guide path expects it.
        tree.Add(guide);
        tree.Add(new SoundHelper());
        return tree;
    }

    /// <summary>The drag is done, or was before the lesson came.</summary>
    protected void Finish()
    {
        // Makes repeated calls harmless, so PART3 is triggered once even if further swaps are
        // reported.
        if (!IsLearnt)
        {
            IsLearnt = true;

            // From now on a press leads on, and doesn't reach the board.
            Get<Group>()!.BlocksPointer = true;
            VexInputModule.Instance.ResetRestriction();
            PopUpAnimator!.Trigger(PART3);
        }
    }

    protected override void OnEnabled()
    {
        // The flags are reset here because the same object can be enabled again. Aiming comes
        // before PART1, so that the parts fade in at their places.
        base.OnEnabled();
        IsOver = isResultShown = false;
        foot.Active = false;
        Restrict();
        Aim();
        PopUpAnimator!.Trigger(PART1);
        Log.Info(Begins);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Closing in the middle of a drag would otherwise leave the other tiles locked.
        Unblock();
    }

    protected override void Aim()
    {
        // Once learnt, the old targets no longer matter. During the Wonder delay nothing moves;
        // afterwards a new layout only aims at the result again.
        if (IsLearnt)
        {
            if (isResultShown)
            {
                AimAtResult();
            }

            return;
        }

        var (word, target) = (PlaceAt(gridIndexOfDraggingWord), PlaceAt(gridIndexOfTargetWord));
        var (row, wayOut) = (RowAt(gridIndexOfTargetWord / Board.Grid.VisibleColumns), WaysOut[0].Box.CanvasRect);

        // The words among which the tile belongs can be read.
        light.Get<Spotlight>()!.AimAt(target, word, row, wayOut);
        // The drag has hidden the hand, and a layout change while the tile is held must not bring
        // it back.
        if (!IsTileHeld())
        {
            guide.Get<GuidingHand>()!.Show(BesideWord(word, target), BesideWord(target, word), HandSide.Right);
        }

        task.Get<Bubble>()!.AimAt(word, row, wayOut);
    }

    /// <summary>What the drag has completed.</summary>
    protected abstract SKRect ResultPlace();

    protected void AimAtResult()
    {
        // Set first, so that later calls of Aim come back here and follow the result if it moves.
        isResultShown = true;
        var place = ResultPlace();
        light.Get<Spotlight>()!.AimAt(place);
        guide.Get<GuidingHand>()!.Hide();
        result.Get<Bubble>()!.AimAt(place);
    }

    protected void Part3AnimationEnded()
    {
        // Last step of the PART3 clip, at second 1.4. Presses before it are ignored, so the result
        // can't be dismissed before it has faded in.
        IsOver = true;
        foot.Active = true;
    }

    /// <summary>Only the taught place takes the tile.</summary>
    private void Block()
    {
        // Words in another state than None are left out, because Unblock would make them draggable
        // afterwards.
        blocked.AddRange(
            Board.visibleWords.Where(word => word != Tile && word != Target && word.currentWordState == WordState.None)
        );
        blocked.ForEach(static word => word.SetDraggable(false));
    }

    private void Unblock()
    {
        // Can run several times for one drag: at the end event, after the wait and on disabling.
        // Clearing the list keeps a repeat from unlocking tiles that something else has locked
        // since.
        blocked.ForEach(static word => word.SetDraggable(true));
        blocked.Clear();
        Board.Grid.DragParent.Get<Group>()!.Order = Layers.Carried;
    }
}
