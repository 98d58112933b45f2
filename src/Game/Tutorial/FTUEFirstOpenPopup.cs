namespace Lexora.FTUE;

/// <summary>Welcomes a new player.</summary>
public sealed class FTUEFirstOpenPopup : BeginningPopup
{
    public static SceneObject Build()
    {
        var popUp = new FTUEFirstOpenPopup();
        return popUp.WithScenery(
            Mode.Normal, Horizon.Lobby, LocallyKeys.FTUE_FIRST_OPEN_TITLE, LocallyKeys.FTUE_FIRST_OPEN_DESC, 700,
            WordMark.Build(423),
            new SceneObject("Found") { Box.At(50, 1070, FoundRow.Width, FoundRow.Height), new FoundCategory() },
            Button.Build(Box.At(220, 1392, 640, PlayButtonView.Height), LocallyKeys.PLAY, popUp.PlayButtonClick, icon: "play"));
    }

    public override void AppearSound() => AudioService.PlaySFX("welcome_appear");

    public void PlayButtonClick() => CloseClicked();
}
