namespace Lexora.Rewards;

/// <summary>Shows the level of the next gift if it is too far ahead to be visible next to the current level.</summary>
public sealed class GiftMilestoneLobbyCallout : Component
{
    // Show only the level number, because the gift icon in front of it explains the rest.
    private readonly LocallyAlphaNumericText titleText = new() { locallyKey = LocallyKeys.LEVEL_NO };

    public static SceneObject Build()
    {
        var callout = new GiftMilestoneLobbyCallout();
        var text = new SceneObject("Text")
        {
            Box.Square(0),
            new Label("", TextStyles.Row with { Size = 38, Align = SKTextAlign.Center }),
            callout.titleText,
        };
        var body = new SceneObject("Next gift")
        {
            Box.Sized(300, 76, Anchor.Right, -32, -58),
            new Shape(Bodies.Flat(Palette.Paper) with { Shadow = new(4, 7, Palette.Shadow.Fade(0.2f)) }),
            new BitmapCache(),
            new RightToLeftMirror(),
            callout,
            new Line
            {
                Text = text,
                Spacing = 14,
                Padding = new(26, 0, 26, 0),
            },
            new SceneObject("Gift") { Box.Square(52), new Picture("gift") },
            text,
        };
        body.Active = false;
        return body;
    }

    public void Initialize(GiftMilestoneConfig? milestone)
    {
        Object.Active = milestone != null;
        if (milestone != null)
        {
            titleText.SetTextByInt(milestone.level);
        }
    }
}
