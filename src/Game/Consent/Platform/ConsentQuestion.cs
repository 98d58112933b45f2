namespace Lexora.Consent;

/// <summary>
/// Asks who may use the player's data. Refusing and accepting weigh the same, nothing is on that the player has not switched
/// on, and there is no way around a first answer but to close the game.
/// </summary>
public sealed class ConsentQuestion : PopUp
{
    private readonly SceneObject measuring = ToggleButton.Build(Box.Sized(124, 88));
    private readonly SceneObject personalAdverts = ToggleButton.Build(Box.Sized(124, 88));
    private readonly SceneObject closeButton;
    private ConsentDecision? last;
    private Action<bool, bool>? answered;

    private ConsentQuestion() => closeButton = Card.CloseButton(CloseClicked);

    public static SceneObject Build()
    {
        var question = new ConsentQuestion();
        return question.With(
            Card.Rows(
                282,
                36,
                Emblem.Build("shield", Palette.Ice, Glazes.Ocean.Dark),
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
                    Row(LexoraKeys.CONSENT_ADVERTS, question.personalAdverts),
                },
                Card.Pair(
                    148,
                    Button.Build(
                        Card.Half(148),
                        LexoraKeys.CONSENT_REFUSE,
                        () => question.Answer(false, false),
                        Coat.Porcelain,
                        isHalf: true
                    ),
                    Button.Build(
                        Card.Half(148),
                        LexoraKeys.CONSENT_ACCEPT,
                        () => question.Answer(true, true),
                        Coat.Porcelain,
                        isHalf: true
                    )
                ),
                new("Save")
                {
                    Box.Sized(520, 60),
                    QuietButton.Build(Box.Sized(520, 100), LexoraKeys.CONSENT_SAVE, () =>
                        question.Answer(IsOn(question.measuring), IsOn(question.personalAdverts))
                    ),
                }
            )
        );
    }

    /// <param name="last">What the player has answered before.</param>
    /// <param name="answer">Told whether the game may measure, and whether adverts may be personal.</param>
    public void Initialize(ConsentDecision? last, Action<bool, bool> answer)
    {
        (this.last, answered) = (last, answer);
        closeButton.Active = last != null;
        measuring.Get<ToggleButton>()!.SetIsOn(last is { Measuring: true }, instant: true);
        personalAdverts.Get<ToggleButton>()!.SetIsOn(last is { PersonalAdverts: true }, instant: true);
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

    private void Answer(bool mayMeasure, bool mayBePersonal)
    {
        answered?.Invoke(mayMeasure, mayBePersonal);
        Close();
    }
}
