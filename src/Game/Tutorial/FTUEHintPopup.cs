namespace Lexora.FTUE;

/// <summary>Tutorial for hints. A click on the hint button uses a hint immediately.</summary>
public sealed class FTUEHintPopup : SpotlightTutorial, IEventObserver<HintUsedEvent>
{
    private FTUEHintPopup()
        : base(LocallyKeys.FTUE_HINT) { }

    protected override Cutout[] Places => [Cutout.Of(Button.Object)];

    private HintButton Button => Object.Stage!.FindAll<HintButton>().First();

    public static SceneObject Build() => new FTUEHintPopup().BuildTutorial();

    public void OnNotify(HintUsedEvent used) => Close();

    public override void OnPointerClick(PointerEvent press)
    {
        if (Phase <= PopUpPhase.Open && Button.Box.Contains(press.Position))
        {
            Button.Get<OrreryButton>()!.OnButtonClick();
        }

        CloseClicked();
    }

    /// <summary>Keeps accepting clicks, because the highlighted button can be used at once.</summary>
    public override void InputLocked(bool locked)
    {
        base.InputLocked(locked);
        Get<Group>()!.Interactable = Phase <= PopUpPhase.Open;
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
