namespace OrreryGames.PopUps;

/// <summary>A message with one button, which is made for one showing.</summary>
public sealed class InfoPopUp : PopUp
{
    private readonly SceneObject title = Card.Title("");
    private readonly SceneObject info = Card.Text("", 200);
    private readonly SceneObject button;

    private InfoPopUp() => button = Card.MainButton("", OnButtonPressed);

    public static SceneObject Build()
    {
        var popUp = new InfoPopUp();
        return popUp.With(Card.Build(500, popUp.title, popUp.info, popUp.button));
    }

    public void Initialize(string title, string info, string button)
    {
        this.title.Get<Caption>()!.Words = title;
        this.info.Get<Caption>()!.Words = info;
        this.button.Get<Button>()!.Text = button;
    }

    /// <summary>Without a title, the message itself is written large.</summary>
    public void Initialize(string info, string button)
    {
        Initialize("", info, button);
        this.info.Get<Label>()!.Style = TextStyles.Title with { Lines = 2 };
        this.info.Box.Position += new Vector2(0, 50);
        this.info.Box.Size = new(820, 180);
    }

    public void OnButtonPressed() => Disappear();

    public override void OnSystemBackHandler() => OnButtonPressed();

    public override void Closed()
    {
        base.Closed();
        Object.Destroy();
    }
}
