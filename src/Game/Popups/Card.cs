namespace Lexora.Popups;

/// <summary>Builds the cards of popups and their common parts. Texts are passed as text keys.</summary>
public static class Card
{
    /// <summary>Distance from the card's upper edge to the center of its title.</summary>
    private const float TitleLine = 92;

    /// <summary>
    /// Distance from the card's upper edge to the center of its title, for cards with an emblem on this edge.
    /// </summary>
    internal const float TitleBelowEmblem = 206;

    /// <summary>Padding below the last row, including the card's edge.</summary>
    private const float BottomPadding = 84;

    private static readonly float Corner = Bodies.Popup.CornerRadius.TopLeft;

    /// <summary>Builds a card in the center of the screen.</summary>
    public static SceneObject Build(float height, params SceneObject[] parts) => Build(Box.Sized(940, height), parts);

    /// <summary>Builds a card sized to fit its visible rows. Parts placed on its edges don't count as rows.</summary>
    /// <param name="top">Distance from the upper edge to the first row.</param>
    public static SceneObject Rows(float top, float spacing, params SceneObject[] rows) =>
        Rows(940, top, spacing, rows);

    /// <summary>Builds a short message that closes itself, with an emblem, a title and optional rows.</summary>
    public static SceneObject Notice(SceneObject emblem, string title, params SceneObject[] rows) =>
        Rows(780, 156, 24, [emblem, Caption.Build(Box.Sized(700, 100), title, TextStyles.Title), .. rows]);

    /// <summary>Builds the display of the player's coins, for cards on which they can be spent.</summary>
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
                IsVertical = true,
                Spacing = spacing,
                Padding = new(0, top, 0, BottomPadding),
                FitsContent = true,
            }
        );
        return card;
    }

    public static SceneObject Build(Box box, params SceneObject[] parts)
    {
        // Cache the card with its wide shadow, so that animated parts don't redraw it.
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

    /// <summary>
    /// Builds a landscape at the top of a card, with other objects in front of it. Objects that overlap the landscape's
    /// lower edge must be added to the card instead.
    /// </summary>
    public static SceneObject Header(Mode mode, float height, params SceneObject[] content) =>
        Header(mode, height, 0, content);

    /// <param name="sun">Horizontal distance of the sun from the center.</param>
    public static SceneObject Header(Mode mode, float height, float sun, params SceneObject[] content)
    {
        var skyline = (Stage.CanvasHeight / 2) + (0.12f * height);
        var scenery = new SceneObject("Scenery")
        {
            Box.Stretch(Math.Min(0, 2 * sun), 0, Math.Min(0, -2 * sun)),
            new Landscape(mode, new(skyline, 0.3f * height, Sun: skyline - (0.25f * height))),
        };
        return Head(height, [scenery, .. content]);
    }

    /// <summary>Builds the upper part of a card for a picture, which is clipped to the card's round corners.</summary>
    public static SceneObject Head(float height, params SceneObject[] content)
    {
        // Cover the bright line along the card's edge. Above a dark picture, it would look like a gap.
        const float Bleed = 1;
        var head = new SceneObject("Head")
        {
            new Box
            {
                Anchor = new(new(0, 1), Vector2.One, new(0.5f, 1)),
                Size = new(2 * Bleed, height + Bleed),
                Position = new(0, Bleed),
            },
            new Mask { CornerRadius = new(Corner + Bleed, Corner + Bleed, 0, 0) },
        };
        Array.ForEach(content, head.Add);
        return head;
    }

    /// <summary>Builds a card with an emblem, a title, a text and a button.</summary>
    public static SceneObject Message(SceneObject emblem, string title, string text, string button, Action answer) =>
        Build(640, emblem, Title(title, TitleBelowEmblem), Text(text, 320), MainButton(button, answer));

    public static SceneObject Title(string key, float middle = TitleLine) =>
        ExcludeFromLayout(
            Caption.Build(Line(middle, 100, middle < TitleBelowEmblem ? 640 : 820), key, TextStyles.Title)
        );

    /// <summary>Builds a paragraph. Its center is at the given distance from the card's upper edge.</summary>
    public static SceneObject Text(string key, float middle, int lines = 2) =>
        Caption.Build(Line(middle, 56 * lines, 780), key, TextStyles.Paragraph with { MaxLines = lines });

    /// <summary>Builds the main button at the bottom of the card.</summary>
    public static SceneObject MainButton(string key, Action clicked) =>
        Button.Build(Box.Sized(820, 148, Anchor.Bottom, 0, 70), key, clicked);

    /// <summary>Arranges two buttons side by side. If only one is active, it is centered.</summary>
    public static SceneObject Pair(float height, SceneObject first, SceneObject second) =>
        new("Pair")
        {
            Box.Sized(820, height),
            new Line { Spacing = 24 },
            first,
            second,
        };

    /// <summary>Returns the size of one of two buttons that share a line.</summary>
    public static Box HalfWidthBox(float height) => Box.Sized(398, height);

    /// <param name="style">
    /// The style of the button, or null for the style on plain cards. Pass another style if the button is in front of a
    /// landscape.
    /// </param>
    public static SceneObject CloseButton(Action clicked, SurfaceStyle? style = null) =>
        ExcludeFromLayout(
            RightToLeftMirror.AddTo(
                TouchArea.Enlarge(
                    Button.Build(
                        Box.Square(88, Anchor.TopRight, -36, -42),
                        "",
                        clicked,
                        style ?? SurfaceStyle.Linen,
                        "close"
                    )
                )
            )
        );

    /// <summary>Excludes a part from the card's row layout.</summary>
    public static SceneObject ExcludeFromLayout(SceneObject part)
    {
        part.Add(new IgnoreLayout());
        return part;
    }

    private static Box Line(float middle, float height, float width) =>
        Box.Sized(width, height, Anchor.Top, 0, height / 2 - middle);
}
