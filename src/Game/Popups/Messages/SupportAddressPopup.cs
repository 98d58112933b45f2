namespace Lexora.Popups;

/// <summary>Shows the support address if no mail program could be opened. The player can copy it.</summary>
public sealed class SupportAddressPopup : PopUp
{
    private readonly SceneObject message = Paragraph.Build(780, "");
    private readonly SceneObject copyButton;
    private string address = "";

    private SupportAddressPopup() =>
        copyButton = Button.Build(Box.Sized(820, 148), LocallyKeys.TAP_TO_COPY, Copy, icon: "copy");

    public static SceneObject Build()
    {
        var popUp = new SupportAddressPopup();
        return popUp.BuildTree(
            Card.Rows(
                264,
                44,
                Emblem.Build("mail", Palette.Ice),
                Card.Title(LocallyKeys.SUPPORT, Card.TitleBelowEmblem),
                Card.CloseButton(popUp.CloseClicked),
                popUp.message,
                popUp.copyButton
            )
        );
    }

    public void Initialize(string address)
    {
        this.address = address;
        message.Get<Caption>()!.Words = Locally.GetLocal(LexoraKeys.NO_MAIL).Replace("{X}", address);
        copyButton.Get<Button>()!.Text = LocallyKeys.TAP_TO_COPY;
    }

    private void Copy()
    {
        Desktop.CopyText(address);
        copyButton.Get<Button>()!.Text = LocallyKeys.COPIED;
    }
}
