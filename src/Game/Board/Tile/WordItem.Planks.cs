namespace Lexora.Gameplay;

/// <content>The planks over a tile, and the screwdriver that takes one off another.</content>
public sealed partial class WordItem
{
    private const float boardInitialDelay = 1;
    private const float screwdriverInitialDelay = 1;

    private const float textShowDelay = 0.5f;
    private const float textShowDuration = 0.3f;

    /// <summary>Above and below a word, seen from its middle.</summary>
    private const float WordMargin = 31;

    /// <summary>Room for the screwdriver below a word.</summary>
    private static readonly Vector2 ScrewdriverWordOffset = new(0, 16);
    private static readonly Vector2 DefaultWordPosition = new(0, 5);

    /// <summary>Stands for the delayed steps of obstacles and the fading of the word: no move of the tile ends them.</summary>
    private readonly object obstacles = new();
    private readonly List<int> screwdriverIndices = [];
    private bool isWordShown = true;
    private bool isUnscrewing;

    /// <summary>Until the planks or the screwdriver follow the tile onto the board.</summary>
    private Tween? waitingForPlanks;

    public bool IsBoarded { get; private set; }

    public int RemainingPlanks { get; private set; }

    /// <summary>Whether planks can still be seen on the tile, or its word not yet in full.</summary>
    public bool IsCovered => face.Boarded > 0;

    /// <summary>The screwdrivers that hold the planks of this tile.</summary>
    public IReadOnlyList<int> ScrewdriverIndices => screwdriverIndices;

    public bool HasScrewdriver { get; private set; }

    /// <summary>Whether the screwdriver was released and its work is due.</summary>
    public bool WasUnscrewed { get; private set; }

    public bool ScrewdriverCollected { get; set; }

    public int TargetBoardedWordIndex { get; private set; } = -1;

    /// <param name="init">The level is being set up.</param>
    /// <param name="waitForLevelStart">Lets the tiles come onto the board first.</param>
    public void SetBoardedRuntimeData(
        int planks,
        IEnumerable<int>? boardIndices,
        bool init,
        bool instant,
        bool waitForLevelStart
    )
    {
        (RemainingPlanks, IsBoarded) = (planks, true);
        screwdriverIndices.Clear();
        screwdriverIndices.AddRange(boardIndices ?? []);
        if (waitForLevelStart)
        {
            waitingForPlanks = RunAfterDelay(boardInitialDelay, () =>
                SetBoarded(IsBoarded, screwdriverIndices, init, instant)
            );
        }
        else
        {
            SetBoarded(true, screwdriverIndices, init, instant);
        }

        ShowBoardedSections(planks == 0, instant || init);
        Log.Info($"[WordItem] Word {SequenceIndex} marked as boarded with {planks} plank(s).");
    }

    public void ClearBoardedRuntimeData(bool init, bool instant)
    {
        if (!IsBoarded)
        {
            return;
        }

        (IsBoarded, RemainingPlanks) = (false, 0);
        screwdriverIndices.Clear();
        SetBoarded(false, [], init, instant);
        ShowBoardedSections(true, instant);
    }

    /// <summary>Notes which planks the tile had when the level began.</summary>
    public void SetPlankPlaces(IEnumerable<int> planks) => boardsView.Places = [.. planks];

    public void SetBoarded(bool boarded, IReadOnlyList<int> plankIndices, bool init, bool instant) =>
        boardsView.SetPlanks(boarded, plankIndices, init, instant, out _);

    /// <summary>Shows the word once its last plank falls, or the shut look in its place.</summary>
    public void ShowBoardedSections(bool show, bool instant)
    {
        if (isWordShown == show && !instant)
        {
            return;
        }

        isWordShown = show;
        if (instant)
        {
            FadeWord(show ? 1 : 0);
        }
        else
        {
            RunAfterDelay(textShowDelay, () =>
                boardsView.CallWhenUncovered(() =>
                    Tween.Run(obstacles, textShowDuration, part => FadeWord(show ? part : 1 - part))
                )
            );
        }
    }

    public void TryUnboard(int index) => boardsView.Unboard(index);

    public SceneObject GetPlankTarget(int index) => boardsView.GetPlankTarget(index);

    public void SetScrewdriverRuntimeData(
        int targetBoardedWordIndex,
        int screwdriverIndex,
        SceneObject? plankTarget,
        bool instant,
        bool waitForLevelStart
    )
    {
        (TargetBoardedWordIndex, HasScrewdriver, ScrewdriverCollected) = (targetBoardedWordIndex, true, false);
        void Show() => SetScrewdriver(HasScrewdriver, screwdriverIndex, targetBoardedWordIndex, plankTarget, instant);
        if (waitForLevelStart)
        {
            waitingForPlanks = RunAfterDelay(screwdriverInitialDelay, Show);
        }
        else
        {
            Show();
        }

        Log.Info($"[WordItem] Word {SequenceIndex} marked as screwdriver for boarded word {targetBoardedWordIndex}.");
    }

    public void ClearScrewdriverRuntimeData(bool instant)
    {
        if (!HasScrewdriver)
        {
            return;
        }

        // On a resumed board the plank is off already.
        WasUnscrewed = !instant;
        (HasScrewdriver, ScrewdriverCollected, TargetBoardedWordIndex) = (false, false, -1);
        SetScrewdriver(false, -1, -1, null, instant);
    }

    public void SetScrewdriver(
        bool hasScrewdriver,
        int screwdriverIndex,
        int targetBoardedWordIndex,
        SceneObject? targetPlank,
        bool instant
    )
    {
        screwdriverView.SetScrewdriver(hasScrewdriver, screwdriverIndex, targetBoardedWordIndex, targetPlank, instant);
        var place = hasScrewdriver ? DefaultWordPosition + ScrewdriverWordOffset : DefaultWordPosition;
        wordText.Box.Size = wordText.Box.Size with
        {
            Y = -2 * (hasScrewdriver ? WordMargin + ScrewdriverWordOffset.Y : WordMargin),
        };
        if (instant)
        {
            wordText.Box.Position = place;
        }
        else
        {
            Tween.Move(wordText.Box, place, 0.2f, target: obstacles);
        }
    }

    public void SetScrewdriverAnchor(SceneObject? anchorTarget) => screwdriverView.SetTargetAnchor(anchorTarget);

    /// <summary>Sends a released screwdriver to its plank.</summary>
    public void TryUnscrewAnimationEvent()
    {
        if (!WasUnscrewed)
        {
            return;
        }

        (isUnscrewing, WasUnscrewed) = (true, false);
        screwdriverView.Unscrew(
            WordManager.Instance.GetScrewdriverDirections(this, screwdriverView.TargetBoardedWordIndex),
            OnUnscrewComplete
        );
    }

    public void OnUnscrewComplete(int screwdriverIndex, int targetBoardedWordIndex)
    {
        isUnscrewing = false;
        WordManager.Instance.TryUnboardWord(screwdriverIndex, targetBoardedWordIndex);
    }

    /// <summary>Whether no screwdriver of the tile is at work.</summary>
    public bool CanRemoveWord() => !isUnscrewing;

    private void FadeWord(float alpha)
    {
        face.Boarded = 1 - alpha;
        wordText.Get<Group>()!.Alpha = icon.Get<Group>()!.Alpha = alpha;
    }

    /// <summary>Takes everything off the tile at once.</summary>
    private void ClearObstacles()
    {
        Tween.Kill(obstacles);
        waitingForPlanks?.Kill();
        boardsView.CallWhenUncovered(null);
        ClearGluedRuntimeData(instant: true);
        ClearBoardedRuntimeData(init: true, instant: true);

        // A screwdriver that is being collected is no longer noted, but its word may not have come down yet.
        SetScrewdriver(false, -1, -1, null, instant: true);
        ClearScrewdriverRuntimeData(instant: true);
        ShowBoardedSections(show: true, instant: true);
        (WasUnscrewed, isUnscrewing) = (false, false);
        screwdriverView.ResetToTile();
    }

    private Tween RunAfterDelay(float seconds, Action step) => Tween.Delay(seconds, step, obstacles, Time.Scaled);
}
