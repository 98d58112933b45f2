namespace Lexora.Popups;

/// <summary>The paper on which most popups are written, and the parts that many of them have. Texts are given by their names.</summary>
public static class Card
{
    /// <summary>The middle of a title below the upper edge, and below an emblem on that edge.</summary>
    private const float TitleLine = 92;
    internal const float TitleBelowEmblem = 206;

    /// <summary>What is left free below the last row, the card's side included.</summary>
    private const float BottomPadding = 84;

    private static readonly float Corner = Bodies.Popup.CornerRadius.TopLeft;

    /// <summary>A card in the middle of the screen.</summary>
    public static SceneObject Build(float height, params SceneObject[] parts) => Build(Box.Sized(940, height), parts);

    /// <summary>A card that is as high as the rows on it, whichever of them are there. What stands on its edges is no row.</summary>
    /// <param name="top">From the upper edge to the first row.</param>
    public static SceneObject Rows(float top, float spacing, params SceneObject[] rows) =>
        Rows(940, top, spacing, rows);

    /// <summary>A short notice that closes itself: an emblem, a title and what it is about.</summary>
    public static SceneObject Notice(SceneObject emblem, string title, params SceneObject[] rows) =>
        Rows(780, 156, 24, [emblem, Caption.Build(Box.Sized(700, 100), title, TextStyles.Title), .. rows]);

    /// <summary>The player's coins on a card on which they can be spent.</summary>
    public static SceneObject Wallet() =>
        ExcludeFromLayout(
            RightToLeftMirror.AddTo(CoinWalletUI.Build(Box.Sized(0, 88, Anchor.TopLeft, 36, -42), isPurse: true))
        );

    private static SceneObject Rows(float width, float top, float spacing, SceneObject[] rows)
    {
        var card = Build(Box.Sized(width, 0), rows);
        card.Add(
            new Stack
            {
                Vertical = true,
                Spacing = spacing,
                Padding = new(0, top, 0, BottomPadding),
                FitsContent = true,
            }
        );
        return card;
    }

    public static SceneObject Build(Box box, params SceneObject[] parts)
    {
        // The paper with its wide shadow is drawn once, whatever moves on it.
        var card = new SceneObject("Card")
        {
            box,
            new CardScaler(),
            new SceneObject("Paper") { new IgnoreLayout(), new BitmapCache(), new Shape(Bodies.Popup) },
        };
        foreach (var part in parts)
        {
            card.Add(part);
        }

        return card;
    }

    /// <summary>Scenery in the upper part of a card, with things in front of it. What stands on its lower edge is a part of the card.</summary>
    public static SceneObject Header(Mode mode, float height, params SceneObject[] things) =>
        Header(mode, height, 0, things);

    /// <param name="sun">How far from the middle the sun stands.</param>
    public static SceneObject Header(Mode mode, float height, float sun, params SceneObject[] things)
    {
        var skyline = (Stage.CanvasHeight / 2) + (0.12f * height);
        var head = new SceneObject("Head")
        {
            new Box { Anchor = new(new(0, 1), Vector2.One, new(0.5f, 1)), Size = new(0, height) },
            new Mask { CornerRadius = new(Corner, Corner, 0, 0) },
            new SceneObject("Scenery")
            {
                Box.Stretch(Math.Min(0, 2 * sun), 0, Math.Min(0, -2 * sun)),
                new Landscape(mode, new(skyline, 0.3f * height, Sun: skyline - (0.25f * height))),
            },
        };
        foreach (var thing in things)
        {
            head.Add(thing);
        }

        return head;
    }

    /// <summary>An emblem half above the card, a title, a text and a button.</summary>
    public static SceneObject Message(SceneObject emblem, string title, string text, string button, Action answer) =>
        Build(640, emblem, Title(title, TitleBelowEmblem), Text(text, 320), MainButton(button, answer));

    public static SceneObject Title(string key, float middle = TitleLine) =>
        ExcludeFromLayout(
            Caption.Build(Line(middle, 100, middle < TitleBelowEmblem ? 640 : 820), key, TextStyles.Title)
        );

    /// <summary>A paragraph around a line.</summary>
    public static SceneObject Text(string key, float middle, int lines = 2) =>
        Caption.Build(Line(middle, 56 * lines, 780), key, TextStyles.Paragraph with { Lines = lines });

    /// <summary>The button at the foot of the card.</summary>
    public static SceneObject MainButton(string key, Action clicked) =>
        Button.Build(Box.Sized(820, 148, Anchor.Bottom, 0, 70), key, clicked);

    /// <summary>Two buttons side by side. One of them alone stands in the middle.</summary>
    public static SceneObject Pair(float height, SceneObject first, SceneObject second) =>
        new("Pair")
        {
            Box.Sized(820, height),
            new Line { Spacing = 24 },
            first,
            second,
        };

    /// <summary>The place of one of two buttons.</summary>
    public static Box HalfWidthBox(float height) => Box.Sized(398, height);

    /// <param name="style">Another one than on plain paper, in front of scenery.</param>
    public static SceneObject CloseButton(Action clicked, SurfaceStyle? style = null) =>
        ExcludeFromLayout(
            RightToLeftMirror.AddTo(
                Button.Build(
                    Box.Square(88, Anchor.TopRight, -36, -42),
                    "",
                    clicked,
                    style ?? SurfaceStyle.Linen,
                    "close"
                )
            )
        );

    /// <summary>Something that keeps its place while the rows close up.</summary>
    public static SceneObject ExcludeFromLayout(SceneObject part)
    {
        part.Add(new IgnoreLayout());
        return part;
    }

    private static Box Line(float middle, float height, float width) =>
        Box.Sized(width, height, Anchor.Top, 0, height / 2 - middle);
}
