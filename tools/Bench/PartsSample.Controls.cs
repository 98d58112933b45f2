/*
 * Builds two sheets of interface parts for looking at: a grid of all icons, and a board with the
 * controls in their variants. Controls places everything at fixed coordinates and leaves the
 * repeated parts to the private helpers, which combine a box, a shape from Bodies and pictures or
 * labels. States such as pressed, selected or switched on are only drawn, from the helpers'
 * parameters, and no click handlers are attached.
 */
namespace Lexora.Bench;

internal static partial class PartsSample
{
    /// <summary>
    /// Lays the icons out in rows of five, in the order of Icons.Names, with cells of 200 x 230
    /// after a margin of 40. Index 7 is in column 2 of row 1, so its cell is at x = 440, y = 270.
    /// The sheet gets more rows as icons are added, so whoever shows it needs enough height.
    /// </summary>
    public static SceneObject AllIcons()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Palette.Panel, 0)) };
        foreach (var (index, name) in Icons.Names.Index())
        {
            sheet.Add(new SceneObject(name)
            {
                Box.At(40 + index % 5 * 200, 40 + index / 5 * 230, 200, 230),
                new SceneObject("Icon") { Box.At(40, 20, 120, 120), new Shape(Bodies.Flat(Palette.Paper, 0)), new Picture(name, Palette.Ink) },
                new SceneObject("Name") { Box.At(0, 150, 200, 50), new Label(name, TextStyles.Small) },
            });
        }

        return sheet;
    }

    /// <summary>
    /// Overlapping parts are listed from back to front: the path before its levels, the halo before
    /// level 12, the dimmed area before the popup. Keep this order when adding parts. Coordinates
    /// are those of the sheet, except inside a nested object, where they start at that object's
    /// corner.
    /// </summary>
    public static SceneObject Controls() => new("Sheet")
    {
        new Shape(Bodies.Flat((SKColor)0xFFF0ECDF, 0)),
        Button(60, 69, 360, 150, Coat.Sun, "play", "Play"),
        Button(450, 69, 360, 150, Coat.Sun, "play", "Play", isPressed: true),
        Button(840, 69, 360, 150, Coat.Disabled, "play", "Play"),
        Button(1230, 69, 340, 150, Coat.Leaf, "advert", "Watch"),
        Button(1600, 69, 340, 150, Coat.Porcelain, "home", "Home"),

        Button(60, 300, 136, 136, Coat.Porcelain, "gear"),
        Button(233, 300, 136, 136, Coat.Porcelain, "gear", isPressed: true),
        Button(408, 300, 136, 136, Coat.Disabled, "gear"),
        Button(582, 300, 136, 136, Coat.Of(Mode.Hard), "bag"),
        Button(756, 300, 136, 136, Coat.Sun, "bulb"),
        Badge(878, 307, "3"),
        Button(950, 300, 300, 136, Coat.Sun, "bulb", "Hint"),
        Button(1290, 300, 300, 136, Coat.Sun, "bulb", "Hint"),
        Button(1630, 300, 300, 136, Coat.Disabled, "bulb", "Hint"),

        Moves(60, 614, "24", Palette.Sun, Palette.SunText, Palette.Ink, Palette.Moves, 0.75f),
        Moves(710, 614, "4", Palette.Ember, SKColors.White, Palette.EmberText, Palette.FewMoves, 0.12f),
        Moves(1360, 614, "", Palette.Sun, Palette.SunText, Palette.Ink, Palette.Moves, 1),

        new SceneObject("Endless") { Box.At(1453, 620, 100, 100), new Picture("endless", Palette.Ink) },

        Switch(60, 830, Palette.Leaf, isOn: true),
        Switch(210, 830, 0xFFC9C3B5, isOn: false),
        new SceneObject("Coins")
        {
            Box.At(380, 816, 290, 96),
            new Shape(Bodies.Card(Mode.Normal, 48)),
            new SceneObject("Coin") { Box.At(14, 10, 72, 72), new Picture("coin") },
            new SceneObject("Amount") { Box.At(92, 0, 118, 96), new Label("1,250", TextStyles.Title with { Size = 50 }) },
            new SceneObject("Plus") { Box.At(214, 18, 60, 60), new Shape(Bodies.Flat(Palette.Leaf)), new SceneObject("Sign") { Box.Square(46), new Picture("plus", SKColors.White) } },
        },
        Badge(1010, 863, "3"), Badge(1086, 863, "!"),
        new SceneObject("Left") { Box.At(1140, 837, 74, 52), new Shape(Bodies.Badge(Palette.Ink)), new SceneObject("Text") { new Label("2/2", TextStyles.Badge) } },
        Pot(1326, Glazes.Fern, 1), Pot(1450, Glazes.Sky, 3, isSelected: true), Pot(1574, Glazes.Orchid, 4),
        Tag(1690, 110, "HARD", Mode.Hard.Tag, Mode.Hard.TagText), Tag(1820, 110, "BEST", Palette.Berry, SKColors.White),

        new SceneObject("Path") { Box.At(60, 1060, 1000, 264), new Shape(Bodies.Flat((SKColor)0xFF7FB7B1, 52)), new SceneObject("Line") { Box.At(0, 114, 1000, 20), new Shape(Bodies.Flat(Palette.Paper.Fade(0.8f), 0)) } },
        Node(149, 120, Coat.Glazed(Glazes.Lagoon), "11"),
        new SceneObject("Halo") { Box.At(239, 1076, 202, 202), new Shape(Bodies.Flat(Palette.Paper)) },
        Node(339, 176, Coat.Sun, "12"),
        Node(525, 120, Coat.Porcelain, "13"),
        Node(677, 120, Coat.Night, "14", 34),
        Node(829, 120, Coat.Porcelain, "15"),
        new SceneObject("Colours") { Box.At(775, 1122, 108, 108), new SegmentRing { Colours = [Glazes.Coral.Medium, Glazes.Honey.Medium, Glazes.Fern.Medium, Glazes.Sky.Medium, Glazes.Orchid.Medium, Glazes.Clay.Medium] } },

        new SceneObject("Dim") { Box.At(1130, 1060, 810, 1048), new Shape(Bodies.Flat((SKColor)0xFF3D5B62, 52)) },
        new SceneObject("Popup")
        {
            Box.At(1190, 1134, 690, 728),
            new Shape(Bodies.Popup),
            new SceneObject("Title") { Box.At(0, 42, 690, 100), new Label("Title", TextStyles.Title) },
            new SceneObject("Help") { Box.At(0, 150, 690, 60), new Label("One short line of help", TextStyles.Help) },
            Button(566, 42, 88, 88, Coat.Linen, "close"),
            new SceneObject("Row")
            {
                Box.At(60, 240, 570, 116),
                new Shape(Bodies.Flat(Palette.Panel, 40)),
                new SceneObject("Icon") { Box.At(30, 24, 68, 68), new Picture("mail", Palette.Ink) },
                new SceneObject("Text") { Box.At(122, 0, 300, 116), new Label("List row", TextStyles.Row) },
                new SceneObject("Next") { Box.At(488, 30, 56, 56), new Picture("next", 0xFF94897B) },
            },
            Button(60, 390, 570, 148, Coat.Sun, label: "Primary"),
            Button(60, 562, 570, 110, Coat.Porcelain, label: "Secondary"),
        },
    };

    /// <summary>
    /// Builds a button from its top left corner and size, with an icon, a label or both in the
    /// middle of its face. Content isn't shrunk to fit, so the caller has to choose a width that is
    /// large enough.
    /// </summary>
    private static SceneObject Button(float x, float y, float width, float height, Coat coat, string icon = "", string label = "", bool isPressed = false)
    {
        var body = Bodies.Button(coat, height);
        var style = TextStyles.Button(coat, height);
        var button = new SceneObject(label) { Box.At(x, y, width, height), new Shape(isPressed ? body.Pressed() : body) };
        // Both insets add up to body.Depth in either state, so a pressed face keeps its height and
        // only moves down by Depth - 3. With a depth of 12, the insets change from 0 and 12 to 9
        // and 3.
        var face = new SceneObject("Face") { Box.Stretch(top: isPressed ? body.Depth - 3 : 0, bottom: isPressed ? 3 : body.Depth) };
        // An icon alone is sized by the button, 0.55 * 136 = 74.8. Beside a label it follows the
        // text instead: a text size of 50 gives an icon of 55 and a gap of 16. A label alone needs
        // neither.
        var (iconSize, gap) = label == "" ? (0.55f * height, 0) : icon == "" ? (0, 0) : (1.1f * style.Size, 0.32f * style.Size);
        // Measured with the same style that the label gets below, because the centring depends on
        // this width.
        var textWidth = label == "" ? 0 : TextLayout.Measure(label, style).Width;
        // Centres icon, gap and text as one group. For a width of 360, an icon of 55, a gap of 16
        // and a text of 100, the group starts at 94.5. Content wider than the button makes this
        // negative and sticks out equally on both sides.
        var left = (width - iconSize - gap - textWidth) / 2;
        if (icon != "")
        {
            // The anchor is at the left edge and half the height of the face, so left counts from
            // that edge and the icon stays in the middle vertically.
            face.Add(new SceneObject("Icon") { new Box { Anchor = new(new(0, 0.5f), new(0, 0.5f), new(0, 0.5f)), Position = new(left, 0), Size = new(iconSize) }, new Picture(icon, coat.Text) });
        }

        if (label != "")
        {
            // The anchor spans the whole height of the face, so the height of 0 adds nothing to
            // it. The width has one unit to spare beyond the measured text.
            face.Add(new SceneObject("Label") { new Box { Anchor = new(new(0, 0), new(0, 1), new(0, 0.5f)), Position = new(left + iconSize + gap, 0), Size = new(textWidth + 1, 0) }, new Label(label, style) });
        }

        button.Add(face);
        return button;
    }

    /// <summary>
    /// Takes the centre of the badge, unlike Button, which takes a corner. The badge at (878, 307)
    /// thus covers the top right corner of the button that ends at x = 892 and starts at y = 300.
    /// </summary>
    private static SceneObject Badge(float x, float y, string text) => new("Badge")
    {
        Box.At(x - 26, y - 26, 52, 52),
        new Shape(Bodies.Badge(Palette.Berry)),
        new SceneObject("Text") { new Label(text, TextStyles.Badge) },
    };

    /// <summary>
    /// The part is the filled share of the 332 wide track, from 0 to 1, and isn't clamped: 0.75
    /// gives a bar of 249. The sample with an empty count leaves room for the endless picture,
    /// which Controls places there separately.
    /// </summary>
    private static SceneObject Moves(float x, float y, string count, SKColor disc, SKColor bolt, SKColor text, Fill fill, float part) => new("Moves")
    {
        Box.At(x, y, 580, 112),
        new Shape(Bodies.Card(Mode.Normal)),
        new SceneObject("Disc") { Box.At(18, 18, 76, 76), new Shape(Bodies.Flat(disc)), new SceneObject("Bolt") { Box.Square(50), new Picture("bolt", bolt) } },
        new SceneObject("Count") { Box.At(112, 0, 100, 112), new Label(count, TextStyles.Moves with { Fill = text, Align = SKTextAlign.Left }) },
        new SceneObject("Track") { Box.At(214, 42, 332, 28), new Shape(Bodies.Flat(Mode.Normal.BarTrack)) },
        new SceneObject("Bar") { Box.At(214, 42, 332 * part, 28), new Shape(Bodies.Flat(fill)) },
    };

    /// <summary>
    /// The knob keeps a margin of 7 on either side: when on, it ends at 63 + 54 = 117 of 124. The
    /// colour doesn't follow from isOn, so the caller has to pass a matching one.
    /// </summary>
    private static SceneObject Switch(float x, float y, SKColor colour, bool isOn) => new("Switch")
    {
        Box.At(x, y, 124, 68),
        new Shape(Bodies.Flat(colour)),
        new SceneObject("Knob") { Box.At(isOn ? 63 : 7, 7, 54, 54), new Shape(Bodies.Knob) },
    };

    /// <summary>
    /// Takes the horizontal centre, while the vertical centre is fixed at 863. The number of
    /// painted words goes from 0 to 4, and 4 means done. The pot has no box of its own, so its
    /// children use the sheet's coordinates.
    /// </summary>
    private static SceneObject Pot(float x, Glaze glaze, int painted, bool isSelected = false)
    {
        var radius = isSelected ? 52 : 43;
        var pot = new SceneObject("Pot");
        if (isSelected)
        {
            // Added before the paint, so that it lies behind it. Its radius of 62 leaves a rim of
            // 10 around the selected pot's radius of 52.
            pot.Add(new SceneObject("Rim") { Box.At(x - 62, 863 - 62, 124, 124), new Shape(Bodies.Flat(Palette.Paper) with { Glow = new(0, 11, glaze.Medium.Fade(0.7f)) }) });
        }

        pot.Add(new SceneObject("Paint") { Box.At(x - radius, 863 - radius, 2 * radius, 2 * radius + 4), new Shape(Bodies.Pot(painted == 4 ? new(glaze.Medium.Mix(SKColors.Black, 0.1f)) : glaze)) });
        // A finished pot shows a tick on a darker body. Otherwise a ring has one segment per word:
        // with 3 painted, segments 0 to 2 have the text colour and the last one is faded white.
        pot.Add(painted == 4
            ? new SceneObject("Done") { Box.At(x - 31, 863 - 31, 62, 62), new Picture("tick", glaze.Text) }
            : new SceneObject("Words")
            {
                Box.At(x - 0.77f * radius, 863 - 0.77f * radius, 1.54f * radius, 1.54f * radius),
                new SegmentRing { Width = 0.19f * radius, Colours = [.. Enumerable.Range(0, 4).Select(word => word < painted ? glaze.Text : SKColors.White.Fade(0.55f))] },
            });
        return pot;
    }

    /// <summary>
    /// The top is fixed, so that the middle, 842 + 21 = 863, is level with the pots and badges of
    /// the same row. The width isn't measured from the text, so longer texts need a larger one.
    /// </summary>
    private static SceneObject Tag(float x, float width, string text, SKColor colour, SKColor ink) => new("Tag")
    {
        Box.At(x, 842, width, 42),
        new Shape(Bodies.Flat(colour)),
        new SceneObject("Text") { new Label(text, TextStyles.Tag with { Fill = ink }) },
    };

    /// <summary>
    /// Centres a level on x and on y = 1180, with a number that grows with its size: 120 gives text
    /// of 50.4. The default corner is half of the largest level, 176. The halo and the ring of
    /// colours are placed separately in Controls, so they have to be moved along with their levels.
    /// </summary>
    private static SceneObject Node(float x, float size, Coat coat, string text, float corner = 88) => new("Level")
    {
        Box.At(x - size / 2, 1180 - size / 2, size, size),
        new Shape(Bodies.Button(coat, size, corner) with { Corner = corner }),
        new SceneObject("Number") { Box.Stretch(bottom: 10), new Label(text, TextStyles.Title with { Size = 0.42f * size, Fill = coat.Text }) },
    };
}
