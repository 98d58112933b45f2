namespace OrreryGames.PopUps;

/// <summary>A message with one button. It is destroyed when it closes.</summary>
public sealed class InfoPopUp : PopUp
{
    private readonly SceneObject title = Card.Title("", Card.TitleBelowEmblem);
    private readonly SceneObject info = Paragraph.Build(780, "");
    private readonly SceneObject button;

    private InfoPopUp() => button = Button.Build(Box.Sized(820, 148), "", OnButtonPressed);

    public static SceneObject Build()
    {
        var popUp = new InfoPopUp();
        return popUp.BuildTree(
            Card.Rows(264, 44, Emblem.Build("fault", Palette.Panel), popUp.title, popUp.info, popUp.button)
        );
    }

    /// <param name="info">What has happened, and what the player can do.</param>
    public void Initialize(string title, string info, string button)
    {
        this.title.Get<Caption>()!.Words = title;
        this.info.Get<Caption>()!.Words = info;
        this.info.Active = info.Length > 0;
        this.button.Get<Button>()!.Text = button;
    }

    /// <summary>Shows only a message, in the text style of titles.</summary>
    public void Initialize(string info, string button) => Initialize(info, "", button);

    public void OnButtonPressed() => Disappear();

    public override void OnSystemBackHandler() => OnButtonPressed();

    public override void Closed()
    {
        base.Closed();
        Object.Destroy();
    }
}
