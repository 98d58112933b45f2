namespace Lexora.Popups;

/// <summary>
/// Offers a newer version of the game. A hard update can only be skipped if its download page can't be opened.
/// </summary>
public sealed class UpdatePopUp : PopUp
{
    private readonly SceneObject message = Paragraph.Build(780, "");
    private readonly SceneObject closeButton;

    private UpdatePopUp() => closeButton = Card.CloseButton(CloseClicked);

    public override bool UseSystemBackButton => !IsHard;

    private bool IsHard { get; init; }

    public static SceneObject BuildSoft() => Build(isHard: false);

    public static SceneObject BuildHard() => Build(isHard: true);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(
            IsHard ? TransitionScreenType.Update_Hard : TransitionScreenType.Update_Soft,
            ""
        );
        closeButton.Active = !IsHard;
        message.Get<Caption>()!.Words =
            UpdatesManager.Instance.CurrentMessage is { Length: > 0 } key ? key
            : IsHard ? LexoraKeys.VERSION_TOO_OLD
            : LocallyKeys.UPDATE_DESC;
    }

    private static SceneObject Build(bool isHard)
    {
        var popUp = new UpdatePopUp { IsHard = isHard };
        return popUp.BuildTree(
            Card.Rows(
                264,
                44,
                Emblem.Build("up", Palette.Mint, Palette.Leaf),
                Card.Title(isHard ? LocallyKeys.UPDATE_REQUIRED : LocallyKeys.UPDATE_AVAILABLE, Card.TitleBelowEmblem),
                popUp.closeButton,
                popUp.message,
                Button.Build(Box.Sized(820, 148), LocallyKeys.UPDATE_NOW, popUp.StartUpdate)
            )
        );
    }

    private void StartUpdate()
    {
        if (UpdatesManager.Instance.StartUpdate())
        {
            return;
        }

        if (UpdatesManager.Instance.Link is not { Length: > 0 } link)
        {
            Close();
            return;
        }

        // The download page couldn't be opened. Show its address and let the player continue.
        message.Get<Caption>()!.Words = Locally.GetLocal(LexoraKeys.NO_BROWSER).Replace("{X}", link);
        closeButton.Active = true;
    }
}
