namespace Lexora.FTUE;

/// <summary>
/// Tutorial for the extra category, which the player has to find after all others. Not shown yet, because no level has
/// an extra category.
/// </summary>
public sealed class FTUEExtraCategoryPopup : BoardTutorial, IEventObserver<CategoryFoundEvent>
{
    private readonly SceneObject introduction = BuildSpeechBubble(940, 170, LocallyKeys.FTUE_EXTRA_CATEGORY);
    private readonly SceneObject task = BuildSpeechBubble(940, 170, LocallyKeys.FTUE_EXTRA_CATEGORY_2);
    private readonly SceneObject guide = FTUEExtraCategoryGuide.Build();
    private State state;

    private enum State
    {
        Part1,
        Part2,
        Guide,
    }

    protected override IEnumerable<SceneObject> AllowedTargets => [];

    private FTUEExtraCategoryGuide Guide => guide.Get<FTUEExtraCategoryGuide>()!;

    public static SceneObject Build()
    {
        var popUp = new FTUEExtraCategoryPopup();
        return popUp.BuildTree(popUp.guide, popUp.introduction, popUp.task);
    }

    public override void AppearSound() => AudioService.PlaySFX("tutorial_tooltip_appear");

    /// <summary>Continues with the second part, in which the player uses the board.</summary>
    public override void OnPointerClick(PointerEvent press)
    {
        if (state == State.Part1 && InputEnabled)
        {
            Part2ShowCategory();
        }
    }

    public void OnNotify(CategoryFoundEvent found)
    {
        if (state != State.Part1)
        {
            Guide.Hide();
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        state = State.Part1;
        Get<Group>()!.BlocksPointer = true;
        Subscribe(RowGuideCompleted, on => Guide.OnGuideCompleted += on, off => Guide.OnGuideCompleted -= off);
        introduction.Active = true;
        task.Active = false;
        guide.Active = false;
        UpdateLayout();
    }

    protected override void UpdateLayout()
    {
        introduction.Get<Bubble>()!.PointAt(WordManager.Instance.Grid.GetPlaceholderCellAtIndex(0)!.Box.CanvasRect);
        if (state != State.Part1)
        {
            Guide.UpdateLayout();
            task.Get<Bubble>()!.PointAt(Guide.Row.Area);
        }
    }

    private void Part2ShowCategory()
    {
        state = State.Part2;
        Get<Group>()!.BlocksPointer = false;
        introduction.Active = false;
        task.Active = true;
        Show(FTUEExtraCategoryGuide.UnfinishedRow(0));
    }

    private void RowGuideCompleted(int row)
    {
        Log.Info($"[FTUEExtraCategoryPopup] Row guide completed for row index: {row}");
        state = State.Guide;
        task.Active = false;
        Show(
            ConfigController.Instance.GetConfig<GameplaySettings>().GuideAllExtraCategories
                ? FTUEExtraCategoryGuide.UnfinishedRow(row + 1)
                : -1
        );
    }

    private void Show(int row)
    {
        if (row < 0)
        {
            IsCompleted = true;
            Close();
            return;
        }

        Guide.Setup(row);
        UpdateLayout();
    }
}
