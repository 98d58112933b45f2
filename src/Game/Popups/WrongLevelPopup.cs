/*
 * Builds a message card with a single button and reports the screen to analytics when it is
 * enabled. A click closes the popup first and then requests a forced restart for the current game
 * type.
 */
namespace Lexora.Popups;

/// <summary>Offers to restart a level whose board is invalid. The game never opens it.</summary>
public sealed class WrongLevelPopup : PopUp
{
    public override bool UseSystemBackButton => false;

    protected override bool OpensAutomatically => true;

    public static SceneObject Build()
    {
        // The instance must exist before its tree, because the button's callback is bound to it.
        var popUp = new WrongLevelPopup();
        return popUp.BuildTree(
            Card.Message(
                Emblem.Build("fault", Palette.Panel),
                LocallyKeys.WRONG_LEVEL_TITLE,
                LocallyKeys.WRONG_LEVEL_DESC,
                LocallyKeys.RESTART,
                popUp.Restart
            )
        );
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.WrongLevelPopUp, "");
    }

    private void Restart()
    {
        Close();
        EventManager.Instance.Notify(
            new LevelRestartEvent(LevelOverType.ForceRestartLevelFix, GameManager.Instance.CurrentGameType)
        );
    }
}
