namespace Lexora.Popups;

/// <summary>Asks the player for the permission to send reminders.</summary>
public sealed class ReminderPopup : PopUp
{
    /// <summary>Whether the player has agreed. False if the popup was closed without an answer.</summary>
    public bool IsAccepted { get; private set; }

    public static SceneObject Build()
    {
        var popUp = new ReminderPopup();
        return popUp.BuildTree(
            Card.Rows(
                264,
                36,
                Emblem.Build("bell", Palette.Butter, Palette.SunText),
                Card.Title(LexoraKeys.REMINDER_TITLE, Card.TitleBelowEmblem),
                Paragraph.Build(780, LexoraKeys.REMINDER_DESC),
                Card.Pair(
                    148,
                    Button.Build(Box.Sized(484, 148), LexoraKeys.YES_PLEASE, popUp.Accept),
                    Button.Build(Box.Sized(312, 148), LexoraKeys.NO, popUp.CloseClicked, SurfaceStyle.Porcelain)
                )
            )
        );
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsAccepted = false;
    }

    private void Accept()
    {
        IsAccepted = true;
        CloseClicked();
    }
}
