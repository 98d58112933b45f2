namespace Lexora.Consent;

/// <summary>
/// Asks who may use the player's data. Refusing and accepting weigh the same, nothing is on that the player has not switched
/// on, and there is no way around a first answer but to close the game.
/// </summary>
public sealed class ConsentPopup : PopUp
{
    private readonly SceneObject measuring = ToggleButton.Build(Box.Sized(124, 88));
    private readonly SceneObject personalAds = ToggleButton.Build(Box.Sized(124, 88));
    private readonly SceneObject closeButton;
    private ConsentDecision? last;
    private Action<bool, bool>? onDecided;

    private ConsentPopup() => closeButton = Card.CloseButton(CloseClicked);

    public static SceneObject Build()
    {
        var question = new ConsentPopup();
        return question.BuildTree(
            Card.Rows(
                282,
                36,
                Emblem.Build("shield", Palette.Ice, ShadePalette.Ocean.Dark),
                Card.Title(LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_TITLE, Card.TitleBelowEmblem),
                question.closeButton,
                Paragraph.Build(720, LexoraKeys.CONSENT_QUESTION),
                new("Choices")
                {
                    Box.Sized(820, 0),
                    new Stack
                    {
                        Vertical = true,
                        Spacing = 14,
                        FitsContent = true,
                    },
                    Row(LexoraKeys.CONSENT_NEEDED, ListRow.Value(LexoraKeys.CONSENT_ALWAYS_ON)),
                    Row(LexoraKeys.CONSENT_MEASURING, question.measuring),
                    Row(LexoraKeys.CONSENT_ADVERTS, question.personalAds),
                },
                Card.Pair(
                    148,
                    Button.Build(
                        Card.HalfWidthBox(148),
                        LexoraKeys.CONSENT_REFUSE,
                        () => question.SubmitChoice(false, false),
                        SurfaceStyle.Porcelain,
                        isHalf: true
                    ),
                    Button.Build(
                        Card.HalfWidthBox(148),
                        LexoraKeys.CONSENT_ACCEPT,
                        () => question.SubmitChoice(true, true),
                        SurfaceStyle.Porcelain,
                        isHalf: true
                    )
                ),
                new("Save")
                {
                    Box.Sized(520, 60),
                    TextButton.Build(Box.Sized(520, 100), LexoraKeys.CONSENT_SAVE, () =>
                        question.SubmitChoice(IsOn(question.measuring), IsOn(question.personalAds))
                    ),
                }
            )
        );
    }

    /// <param name="last">What the player has answered before.</param>
    /// <param name="answer">Told whether the game may measure, and whether adverts may be personal.</param>
    public void Initialize(ConsentDecision? last, Action<bool, bool> answer)
    {
        (this.last, onDecided) = (last, answer);
        closeButton.Active = last != null;
        measuring.Get<ToggleButton>()!.SetIsOn(last is { Measuring: true }, instant: true);
        personalAds.Get<ToggleButton>()!.SetIsOn(last is { PersonalAds: true }, instant: true);
    }

    public override void OnSystemBackHandler() => CloseClicked();

    /// <summary>Who only looked at the answer keeps it, and has not decided again.</summary>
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
