namespace Lexora.Popups;

/// <summary>A title and a button, in place of popups that the game doesn't have yet and that nobody can play without.</summary>
public sealed class PlainPopup : PopUp
{
    public override bool UseSystemBackButton => Type == PopUpType.Pause;

    public static SceneObject BuildPause() => Build(LocallyKeys.PAUSE, LocallyKeys.CONTINUE, null);

    public static SceneObject BuildOutOfEnergy() => Build(
        LocallyKeys.OUT_OF_ENERGY_TITLE,
        LocallyKeys.OUT_OF_ENERGY_RESTART,
        static () => EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.OutOfEnergy, GameManager.Instance.CurrentGameType)));

    private static SceneObject Build(string title, string button, Action? answer)
    {
        var popUp = new PlainPopup();
        return popUp.With(Card.Build(400, Card.Title(title), Card.MainButton(button, () =>
        {
            popUp.Close();
            answer?.Invoke();
        })));
    }
}
