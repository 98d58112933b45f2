namespace Lexora.Gameplay;

/// <content>Planks that cover the tile, and the screwdriver that removes a plank from another tile.</content>
public sealed partial class WordItem
{
    private const float boardInitialDelay = 1;
    private const float screwdriverInitialDelay = 1;

    private const float textShowDelay = 0.5f;
    private const float textShowDuration = 0.3f;

    /// <summary>Space above and below the word.</summary>
    private const float WordMargin = 31;

    /// <summary>Moves the word up to make room for the screwdriver.</summary>
    private static readonly Vector2 ScrewdriverWordOffset = new(0, 16);
    private static readonly Vector2 DefaultWordPosition = new(0, 5);

    /// <summary>
    /// The target of all tweens and delayed calls for planks and screwdrivers. It differs from the target of the tile's
    /// movement, so that stopping the movement doesn't stop them.
    /// </summary>
    private readonly object obstacles = new();
    private readonly List<int> screwdriverIndices = [];
    private bool isWordShown = true;
    private bool isUnscrewing;

    /// <summary>The delay until the planks or the screwdriver appear at the start of the level.</summary>
    private Tween? waitingForPlanks;

    public bool IsBoarded { get; private set; }

    public int RemainingPlanks { get; private set; }

    /// <summary>Whether planks still hide the word, or the word is still fading in.</summary>
    public bool IsCovered => face.Boarded > 0;

    /// <summary>Numbers of the screwdrivers that remove this tile's planks.</summary>
    [Unused]
    public IReadOnlyList<int> ScrewdriverIndices => screwdriverIndices;

    public bool HasScrewdriver { get; private set; }

    /// <summary>Whether the screwdriver was collected and still has to fly to its plank.</summary>
    public bool WasUnscrewed { get; private set; }

    public bool ScrewdriverCollected { get; set; }

    public int TargetBoardedWordIndex { get; private set; } = -1;

    /// <param name="init">Whether the level is being set up.</param>
    /// <param name="waitForLevelStart">Whether to show the planks only after the level start animation.</param>
    public void SetBoardedRuntimeData(
        int planks,
        IEnumerable<int>? boardIndices,
        bool init,
        bool instant,
        bool waitForLevelStart
    )
    {
        RemainingPlanks = planks;
        IsBoarded = true;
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

        IsBoarded = false;
        RemainingPlanks = 0;
        screwdriverIndices.Clear();
        SetBoarded(false, [], init, instant);
        ShowBoardedSections(true, instant);
    }

    /// <summary>
    /// Sets the numbers of all planks that the tile had at the start of the level. They determine the position of each
    /// plank, so that the remaining planks don't move when others are removed.
    /// </summary>
    public void SetPlankPlaces(IEnumerable<int> planks) => boardsView.Places = [.. planks];

    public void SetBoarded(bool boarded, IReadOnlyList<int> plankIndices, bool init, bool instant) =>
        boardsView.SetPlanks(boarded, plankIndices, init, instant, out _);

    /// <summary>
    /// Shows or hides the word. Unless the change is instant, it starts after the last plank has fallen.
    /// </summary>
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
        TargetBoardedWordIndex = targetBoardedWordIndex;
        HasScrewdriver = true;
        ScrewdriverCollected = false;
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

        // If the removal is animated, the screwdriver still has to fly to its plank.
        WasUnscrewed = !instant;
        HasScrewdriver = false;
        ScrewdriverCollected = false;
        TargetBoardedWordIndex = -1;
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
        var position = hasScrewdriver ? DefaultWordPosition + ScrewdriverWordOffset : DefaultWordPosition;
        wordText.Box.Size = wordText.Box.Size with
        {
            Y = -2 * (hasScrewdriver ? WordMargin + ScrewdriverWordOffset.Y : WordMargin),
        };
        if (instant)
        {
            wordText.Box.Position = position;
        }
        else
        {
            Tween.Move(wordText.Box, position, 0.2f, target: obstacles);
        }
    }

    public void SetScrewdriverAnchor(SceneObject? anchorTarget) => screwdriverView.SetTargetAnchor(anchorTarget);

    /// <summary>Sends a collected screwdriver to its plank. Called by an animation event.</summary>
    public void TryUnscrewAnimationEvent()
    {
        if (!WasUnscrewed)
        {
            return;
        }

        isUnscrewing = true;
        WasUnscrewed = false;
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

    /// <summary>Whether the tile can be removed. False while its screwdriver flies to a plank.</summary>
    [Unused]
    public bool CanRemoveWord() => !isUnscrewing;

    private void FadeWord(float alpha)
    {
        face.Boarded = 1 - alpha;
        wordText.Get<Group>()!.Alpha = icon.Get<Group>()!.Alpha = alpha;
    }

    /// <summary>Removes glue, planks and screwdriver without animations.</summary>
    private void ClearObstacles()
    {
        Tween.Kill(obstacles);
        waitingForPlanks?.Kill();
        boardsView.CallWhenUncovered(null);
        ClearGluedRuntimeData(instant: true);
        ClearBoardedRuntimeData(init: true, instant: true);

        // Reset the screwdriver even if HasScrewdriver is already false. The word may still be in the higher position
        // that makes room for a screwdriver.
        SetScrewdriver(false, -1, -1, null, instant: true);
        ClearScrewdriverRuntimeData(instant: true);
        ShowBoardedSections(show: true, instant: true);
        WasUnscrewed = false;
        isUnscrewing = false;
        screwdriverView.ResetToTile();
    }

    private Tween RunAfterDelay(float seconds, Action step) => Tween.Delay(seconds, step, obstacles, Time.Scaled);
}
