namespace Lexora.FTUE;

/// <summary>Introduces hints. Pressing the button tries one at once.</summary>
public sealed class FTUEHintPopup : PointingLesson, IEventObserver<HintUsedEvent>
{
    private FTUEHintPopup()
        : base(LocallyKeys.FTUE_HINT)
    {
    }

    protected override Box Thing => Object.Stage!.FindAll<HintButton>().First().Box;

    public static SceneObject Build() => new FTUEHintPopup().BuildLesson();

    public void OnNotify(HintUsedEvent used) => Close();

    public override void OnPointerClick(PointerEvent press)
    {
        if (InputEnabled && Thing.Contains(press.Position))
        {
            Thing.Object.Get<OrreryButton>()!.OnButtonClick();
        }

        CloseClicked();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        EventManager.Instance.Notify(new FTUEHintStartedEvent(LevelManager.CurrentLevelIndex(GameType.MainGame)));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.Instance?.Notify(new FTUEHintCompletedEvent(LevelManager.CurrentLevelIndex(GameType.MainGame)));
    }
}
