/*
 * Checks the layout and drawing of text by measured sizes, by the area of the drawn ink and by
 * comparing pixels. TextLayout.GetOrCreate or TextLayout.Measure arranges a string with a style.
 * InkOf and Draw then render it off screen, the first to find where pixels of a certain color lie,
 * the second to compare two texts byte by byte. Expected values come mostly from a second, simpler
 * text instead of stored pictures, so the tests depend little on exact font metrics.
 */
namespace Lexora.Engine.Tests;

public sealed class TextTests
{
    /// <summary>
    /// Two lines of the largest size need 2 * 50 * 0.96 = 96 units of height and fit. The width is
    /// what forces long words into a smaller size.
    /// </summary>
    private static readonly SKSize Box = new(202, 138);
    private static readonly TextStyle Word = new()
    {
        Size = 50,
        LineHeight = 0.96f,
        MaxLines = 2,
        SmallerSizes = new(0.9f, 50, 46, 42, 38, 35, 32, 29),
    };

    /// <summary>
    /// A size of 0 marks texts for which only the fit into the box is checked.
    /// </summary>
    [Theory]
    [InlineData("OAK", 1, 50)]
    [InlineData("ICE CREAM", 2, 50)]
    [InlineData("FLAMENCO", 1, 46)]
    [InlineData("CHEESECAKE", 1, 38)]
    [InlineData("PNEUMONOULTRAMICROSCOPIC", 1, 0)]
    [InlineData("HOT AIR BALLOON RIDE", 2, 0)]
    public void Long_word_gets_a_smaller_font_instead_of_a_line_break(string word, int lines, float size)
    {
        var fitted = TextLayout.GetOrCreate(word, Word, Box).Size;
        Assert.InRange(fitted.Width, 1, Box.Width + 0.2f);
        Assert.InRange(fitted.Height, 1, Box.Height);
        if (size > 0)
        {
            // The height reveals the chosen size: FLAMENCO on one line at size 46 has 46 * 0.96 =
            // 44.16, ICE CREAM on two lines at size 50 has 96.
            Assert.Equal(lines * size * Word.LineHeight, fitted.Height, 0.1);
        }
    }

    [Theory]
    [InlineData("", 200)]
    [InlineData(" \n ", 200)]
    [InlineData("\n\n", 200)]
    [InlineData("<b></b>", 200)]
    [InlineData(" \n ", 0)]
    [InlineData("WORD", 0)]
    public void Empty_text_or_box_is_drawn_without_errors(string text, float width)
    {
        // The width serves as the height too, so 0 gives a box without any area, in which even
        // WORD must leave no visible ink.
        var layout = TextLayout.GetOrCreate(text, Word with { IsBalanced = true }, new(width, width));
        Assert.InRange(Ink.Of(canvas => layout.Draw(canvas, 100, 100)).Width, 0, 1);
        // An empty layout must not report NaN or infinity, which would spread into calculations
        // with its bounds.
        Assert.True(float.IsFinite(layout.Bounds.Width));
    }

    /// <summary>
    /// The two parts show where the line break is expected.
    /// </summary>
    [Theory]
    [InlineData("Eine neue Version von Lexora ist da.", " Dein Fortschritt kommt mit.")]
    [InlineData("Golden glue holds these", " tiles together and they move")]
    public void Lines_of_a_balanced_paragraph_have_similar_lengths(string first, string second)
    {
        var plain = TextLayout.Measure(first + second, new(), 900);
        var even = TextLayout.Measure(first + second, new() { IsBalanced = true }, 900);
        // Balancing may move the break but must not add a line.
        Assert.Equal(plain.Height, even.Height);
        // The wider of the two parts sets the width of the balanced paragraph. A break one word
        // earlier or later would miss the tolerance of 10. The space at the start of the second
        // part vanishes at the break, hence Trim.
        Assert.Equal(
            Math.Max(TextLayout.Measure(first, new()).Width, TextLayout.Measure(second.Trim(), new()).Width),
            even.Width,
            10f
        );
    }

    [Fact]
    public void Long_sentence_of_a_balanced_text_leaves_no_word_alone_on_a_line()
    {
        const string Longest = "Drag it onto the marked.";
        var style = new TextStyle { Size = 24, IsBalanced = true };
        // The box is just wide enough for the last sentence. The first one is longer by a word, so
        // filling the lines greedily would leave "tile." alone on the second line.
        var text = TextLayout.GetOrCreate(
            $"Drag it onto the <color=#FF0000>marked</color> <color=#0000FF>tile</color>. {Longest}",
            style,
            new(TextLayout.Measure(Longest, style).Width + 1, 200)
        );
        var marked = Ink.Of(canvas => text.Draw(canvas, 0, 0), static color => color.Red > 100);
        var tile = Ink.Of(canvas => text.Draw(canvas, 0, 0), static color => color.Blue > 100);
        // Both words are on the same line if the middle of one lies within the height of the
        // other.
        Assert.InRange(marked.MidY, tile.Top, tile.Bottom);
    }

    /// <summary>
    /// A dotted or slashed zero would differ from the letter O in at least some pixels.
    /// </summary>
    [Fact]
    public void Digit_zero_is_drawn_without_a_dot() => Assert.Equal(Draw("O", new()), Draw("0", new()));

    [Fact]
    public void Arabic_text_runs_from_right_to_left_with_joined_letters()
    {
        var red = InkOf("<color=#FF0000>مرحبا</color> بك", color => color.Red > 100);
        var black = InkOf("<color=#FF0000>مرحبا</color> بك", color => color.Red < 100);
        // The red word comes first in the string, so it has to be on the right.
        Assert.True(red.Left > black.Right);

        float Width(string text) => TextLayout.Measure(text, new()).Width;
        // Joined letters are narrower than isolated ones, so three of them take less than 2.5
        // times the width of a single one.
        Assert.True(Width("ببب") < 2.5f * Width("ب"));
    }

    /// <summary>
    /// The first text joins two consonants and a vowel sign into one cluster, while the second
    /// consists of three separate letters and must be wider.
    /// </summary>
    [Fact]
    public void Characters_of_Hindi_text_are_joined_correctly() =>
        Assert.True(TextLayout.Measure("क्षि", new()).Width < TextLayout.Measure("कषइ", new()).Width);

    [Theory]
    [InlineData("ب")]
    [InlineData("ह")]
    public void Latin_word_has_its_normal_letter_widths_next_to_Arabic_or_Hindi_text(string letter)
    {
        // Only the red word is measured, so the width of the letter before it doesn't matter. The
        // Cyrillic letter provides the reference.
        float Width(string before) => InkOf(before + " <color=#FF0000>milk</color>", color => color.Red > 100).Width;
        Assert.Equal(Width("б"), Width(letter), 2f);
    }

    /// <summary>
    /// An open tag lasts until the end of the text, and a second color replaces the first. The
    /// sizes match only while the default size is 46, as 200% of it is 92.
    /// </summary>
    [Theory]
    [InlineData("<b>A", "<b>A</b>")]
    [InlineData("<size=92>A", "<size=200%>A")]
    [InlineData("<color=#FF0000>A<color=#00FF00>B", "<color=#FF0000>A</color><color=#00FF00>B</color>")]
    public void Equivalent_text_markup_is_drawn_identically(string one, string other) =>
        Assert.Equal(Draw(one, new()), Draw(other, new()));

    [Fact]
    public void Less_than_sign_that_starts_no_markup_tag_is_shown_as_text() =>
        Assert.True(TextLayout.Measure("1 < 2 <3", new()).Width > TextLayout.Measure("1 < 2", new()).Width);

    [Fact]
    public void Wrapped_link_is_clickable_on_every_line()
    {
        var text = TextLayout.GetOrCreate(
            "Read the <link=\"https://lexora.example/terms\">long terms</link>.",
            new(),
            new(170, 300)
        );
        var link = Assert.Single(text.Links);
        Assert.Equal("https://lexora.example/terms", link.Target);
        // The width of 170 breaks the link between its two words. It must remain one link with an
        // area per line, the first above the second.
        Assert.Equal(2, link.Areas.Count);
        Assert.True(link.Areas[0].Bottom <= link.Areas[1].Top);
        Assert.All(link.Areas, area => Assert.InRange(area.MidX, 1, 169));
    }

    [Theory]
    [InlineData("WORD")]
    [InlineData("СЛОВО")]
    [InlineData("हाथी")]
    [InlineData("كلمة")]
    [InlineData("🎻")]
    public void Text_is_drawn_within_its_bounds(string text)
    {
        var style = new TextStyle { Outline = new(4, SKColors.Red), Shadow = new(6, 4, SKColors.Blue) };
        var layout = TextLayout.GetOrCreate(text, style, new(200, 100));
        var ink = Ink.Of(canvas => layout.Draw(canvas, 100, 100));
        var bounds = layout.Bounds;
        // The bounds are relative to the point at which the text is drawn. SKRect is a value type,
        // so this moves only the local copy and not the layout.
        bounds.Offset(100, 100);
        // One pixel of tolerance on each side allows for smoothed edges.
        Assert.True(SKRect.Inflate(bounds, 1, 1).Contains(ink), $"{ink} in {bounds}");
    }

    [Fact]
    public void Lone_surrogate_is_drawn_as_a_replacement_character()
    {
        const string Emoji = "🎻";
        // The emoji takes two UTF-16 units, and each half alone is invalid. Next to a complete
        // emoji, as in the template "{0}🎻" with the first half, only the stray unit may be
        // replaced and the pair has to survive.
        var first = Emoji[..1];
        var second = Emoji[1..];
        foreach (var template in (string[])["{0}", "A{0}", "{0}A", "{0}🎻", "🎻{0}", "سلام {0}", "{0} हाथी"])
        {
            var expected = Draw(string.Format(template, "\uFFFD"), new());
            Assert.Equal(expected, Draw(string.Format(template, first), new()));
            Assert.Equal(expected, Draw(string.Format(template, second), new()));
        }
    }

    private static SKRect InkOf(string text, Func<SKColor, bool> matches) =>
        Ink.Of(canvas => TextLayout.GetOrCreate(text, new(), new(200, 100)).Draw(canvas, 100, 100), matches);

    /// <summary>
    /// Returns the raw pixels, so equal arrays mean identical pictures. Both texts of a comparison
    /// need the same bitmap size and origin.
    /// </summary>
    private static byte[] Draw(string text, TextStyle style)
    {
        using var bitmap = new SKBitmap(200, 100);
        using var canvas = new SKCanvas(bitmap);
        TextLayout.GetOrCreate(text, style, new(200, 100)).Draw(canvas, 0, 0);
        return bitmap.Bytes;
    }
}
