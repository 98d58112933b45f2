/*
 * Lets the player choose one to five stars and send or postpone the rating. Build creates a button
 * for each star, and its click goes through Show, which stores the rating, colors the stars and
 * enables the send button. Send marks the popup as rated and closes it, while the other button
 * only closes it.
 */
namespace Lexora.Popups;

/// <summary>Asks the player to rate the game with one to five stars.</summary>
public sealed class RatingPopup : PopUp
{
    private const int Stars = 5;

    private readonly IReadOnlyList<Picture> stars =
    [
        .. Enumerable.Range(0, Stars).Select(static _ => new Picture("star")),
    ];
    private readonly SceneObject sendButton;
    private int rating;

    /// <summary>
    /// Built in the constructor because a field initializer can't refer to the instance method
    /// Send. The field is kept so that Show can enable the button.
    /// </summary>
    private RatingPopup() => sendButton = Button.Build(Box.Sized(484, 148), LexoraKeys.SEND, Send);

    /// <summary>Whether the player has sent a rating.</summary>
    public bool IsRated { get; private set; }

    protected override bool OpensAutomatically => true;

    /// <summary>Transparent, because the dimmer of the preceding level-complete popup is still visible.</summary>
    protected override SKColor DimmerColor => SKColors.Transparent;

    public static SceneObject Build()
    {
        var popUp = new RatingPopup();
        var row = new SceneObject("Stars")
        {
            Box.Sized(820, 120),
            new Line { Spacing = 26 },
        };
        // The loop variable is new in each pass, so each click handler keeps its own index. The
        // first star has index 0 and calls Show(1).
        foreach (var (index, star) in popUp.stars.Index())
        {
            row.Add(
                new($"{index + 1}")
                {
                    Box.Sized(120, 120),
                    new OrreryButton { OnClicked = () => popUp.Show(index + 1) },
                    new SceneObject("Star") { Box.Square(112), star },
                }
            );
        }

        return popUp.BuildTree(
            Card.Rows(
                264,
                36,
                Emblem.Build("heart", ShadePalette.Rose.Light, Palette.Berry),
                Card.Title(LexoraKeys.RATE_TITLE, Card.TitleBelowEmblem),
                Paragraph.Build(780, LexoraKeys.RATE_DESC),
                row,
                Card.Pair(
                    148,
                    popUp.sendButton,
                    Button.Build(Box.Sized(312, 148), LexoraKeys.LATER, popUp.CloseClicked, SurfaceStyle.Porcelain)
                )
            )
        );
    }

    /// <summary>
    /// Clears the result of an earlier use, so a popup that is enabled again starts without stars
    /// and with the send button disabled.
    /// </summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsRated = false;
        Show(0);
    }

    /// <summary>
    /// A rating of 3 colors the stars with the indexes 0 to 2. With 0, no star is colored and
    /// nothing can be sent.
    /// </summary>
    private void Show(int newRating)
    {
        rating = newRating;
        sendButton.Get<Button>()!.Interactable = rating > 0;
        foreach (var (index, star) in stars.Index())
        {
            star.Tint = index < rating ? Palette.Sun : Palette.ClaySide.Mix(SKColors.White, 0.2f);
        }
    }

    private void Send()
    {
        // Must be set before closing, because InAppRating reads it as soon as the popup has
        // finished, to choose its callback.
        IsRated = true;
        Close();
    }
}
