namespace Lexora.Consent;

/// <summary>
/// Asks the player who may use their data. The buttons to refuse and to accept look the same, all switches are off by
/// default, and the popup can't be closed without a first answer.
/// </summary>
public sealed class ConsentPopup : PopUp
{
    private readonly SceneObject measuring = TouchArea.Enlarge(ToggleButton.Build(Box.Sized(124, 88)));
    private readonly SceneObject personalAds = TouchArea.Enlarge(ToggleButton.Build(Box.Sized(124, 88)));
    private readonly SceneObject closeButton;
    private ConsentDecision? last;
    private Action<bool, bool>? onDecided;

    private ConsentPopup() => closeButton = Card.CloseButton(CloseClicked);

    public static SceneObject Build()
    {
        var popUp = new ConsentPopup();
        return popUp.BuildTree(
            Card.Rows(
                282,
                36,
                Emblem.Build("shield", Palette.Ice, ShadePalette.Ocean.Dark),
                Card.Title(LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_TITLE, Card.TitleBelowEmblem),
                popUp.closeButton,
                Paragraph.Build(720, LexoraKeys.CONSENT_QUESTION),
                new("Choices")
                {
                    Box.Sized(820, 0),
                    new Stack
                    {
                        IsVertical = true,
                        Spacing = 14,
                        FitsContent = true,
                    },
                    Row(LexoraKeys.CONSENT_NEEDED, ListRow.Value(LexoraKeys.CONSENT_ALWAYS_ON)),
                    Row(LexoraKeys.CONSENT_MEASURING, popUp.measuring),
                    Row(LexoraKeys.CONSENT_ADVERTS, popUp.personalAds),
                },
                Card.Pair(
                    148,
                    Button.Build(
                        Card.HalfWidthBox(148),
                        LexoraKeys.CONSENT_REFUSE,
                        () => popUp.SubmitChoice(false, false),
                        SurfaceStyle.Porcelain,
                        isHalf: true
                    ),
                    Button.Build(
                        Card.HalfWidthBox(148),
                        LexoraKeys.CONSENT_ACCEPT,
                        () => popUp.SubmitChoice(true, true),
                        SurfaceStyle.Porcelain,
                        isHalf: true
                    )
                ),
                new("Save")
                {
                    Box.Sized(520, 60),
                    TextButton.Build(Box.Sized(520, 100), LexoraKeys.CONSENT_SAVE, () =>
                        popUp.SubmitChoice(IsOn(popUp.measuring), IsOn(popUp.personalAds))
                    ),
                }
            )
        );
    }

    /// <summary>Shows the previous answer and sets the callback for the new one.</summary>
    /// <param name="last">The player's previous answer, or null.</param>
    /// <param name="onDecided">Receives whether measuring and personal ads are allowed.</param>
    public void Initialize(ConsentDecision? last, Action<bool, bool> onDecided)
    {
        this.last = last;
        this.onDecided = onDecided;
        closeButton.Active = last != null;
        measuring.Get<ToggleButton>()!.SetIsOn(last is { Measuring: true }, instant: true);
        personalAds.Get<ToggleButton>()!.SetIsOn(last is { PersonalAds: true }, instant: true);
    }

    public override void OnSystemBackHandler() => CloseClicked();

    /// <summary>
    /// Closes the popup and keeps the previous answer. Does nothing if the player hasn't answered before.
    /// </summary>
    public override void CloseClicked()
    {
        if (last != null)
        {
            base.CloseClicked();
        }
    }

    private static bool IsOn(SceneObject choice) => choice.Get<ToggleButton>()!.IsOn;

    private static SceneObject Row(string text, SceneObject end) =>
        ListRow.Build(Box.Sized(820, 116), "", text, null, end);

    private void SubmitChoice(bool mayMeasure, bool mayBePersonal)
    {
        onDecided?.Invoke(mayMeasure, mayBePersonal);
        Close();
    }
}
