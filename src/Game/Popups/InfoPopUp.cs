using static Lexora.Engine.Condition;

namespace OrreryGames.PopUps;

/// <summary>A message with one button. It goes when its leaving clip has played.</summary>
public sealed class InfoPopUp : PopUp
{
    private static readonly AnimationPlan Plan = new()
    {
        Triggers = ["Disappear"],
        States =
        [
            new State("Appear")
            {
                Clip = new(0.28f)
                {
                    Track.Fade(0, 1, end: 0.7f).On("Dim"),
                    Track.Fade(0, 1, end: 0.3f).On("Card"),
                    Track.Scale(0.92f, 1, Ease.OutBack).On("Card"),
                    Track.Shift(new(0, -40), Vector2.Zero, Ease.OutBack).On("Card"),
                },
                Next = "Open",
            },
            new State("Open"),
            new State("Disappear")
            {
                When = { On("Disappear") },
                Clip = new(0.18f)
                {
                    Track.Fade(1, 0).On("Dim"),
                    Track.Fade(1, 0, end: 0.6f).On("Card"),
                    Track.Scale(1, 0.96f).On("Card"),
                    { 0.18f, nameof(Closed) },
                },
            },
        ],
    };

    public static SceneObject Build(string info, string button)
    {
        var popUp = new InfoPopUp();
        return new("Message")
        {
            // The board may hold all input back, and wait for the message to be read.
            new Group { IgnoresBlocker = true },
            popUp,
            new Animator(Plan) { Clock = Time.Unscaled },
            new SceneObject("Dim") { new Shape(Bodies.Flat(Palette.Dim, 0)) { StopsPointer = true } },
            new SceneObject("Card")
            {
                Box.Sized(940, 480),
                new Shape(Bodies.Popup),
                new SceneObject("Info") { Box.At(60, 60, 820, 170), new Label(info, TextStyles.Title with { Lines = 2 }) },
                Button.Build(Box.Sized(820, 150, Anchor.Bottom, 0, 74), button, popUp.Close),
            },
        };
    }

    public override void Close() => Get<Animator>()!.Trigger("Disappear");

    public override void Closed()
    {
        base.Closed();
        Object.Destroy();
    }
}
