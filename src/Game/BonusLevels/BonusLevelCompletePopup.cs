/*
 * Builds a message card with a gift emblem whose button closes the popup, and plays a reward sound
 * with a success vibration when it appears. The launcher waits for it to finish before it shows
 * the rewards themselves.
 */
namespace Lexora.BonusLevels.Popups;

/// <summary>Tells the player that they have won a bonus level.</summary>
public sealed class BonusLevelCompletePopup : PopUp
{
    private BonusLevelCompletePopup() { }

    public static SceneObject Build()
    {
        var popUp = new BonusLevelCompletePopup();
        return popUp.BuildTree(
            Card.Message(
                Emblem.Build("gift", Palette.Butter, hasRays: true),
                LexoraKeys.WELL_DONE,
                LexoraKeys.BONUS_LEVEL_COMPLETE,
                LocallyKeys.CONTINUE,
                popUp.OnContinueClicked
            )
        );
    }

    public override void AppearSound()
    {
        AudioService.PlaySFX("reward_popup_appear");
        HapticsManager.Instance.PlaySuccess();
    }

    public void OnContinueClicked() => CloseClicked();
}
