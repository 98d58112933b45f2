namespace Lexora.Popups;

/// <summary>Reports an unrecoverable error and lets the player restart the game.</summary>
public sealed class ErrorRestartPopup : PopUp
{
    private readonly SceneObject playerIdSection = PlayerIdSection.Build();

    public override bool UseSystemBackButton => false;

    public static SceneObject Build()
    {
        var popUp = new ErrorRestartPopup();
        return popUp.BuildTree(
            Card.Rows(
                264,
                30,
                Emblem.Build("fault", Palette.Panel),
                Card.Title(LocallyKeys.SOMETHING_WRONG, Card.TitleBelowEmblem),
                Paragraph.Build(780, LexoraKeys.START_AGAIN),
                popUp.playerIdSection,
                Button.Build(Box.Sized(820, 148), LocallyKeys.RESTART, Desktop.Restart)
            )
        );
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        playerIdSection.Get<PlayerIdSection>()!.Refresh();
    }
}
