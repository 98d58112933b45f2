/*
 * Measures the label's text on each draw and fits a fading line into the space left on either side
 * of it.
 */
namespace Lexora.Categories;

/// <summary>
/// Decorative lines to the left and right of a category name. Shortened or omitted if space is tight.
/// </summary>
internal sealed class NameLines(Label name) : Graphic
{
    private const float Length = 92;
    private const float Thickness = 4;
    private const float Gap = 26;

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (name.Text.Length == 0)
        {
            return;
        }

        // Distance from the center to where a line begins. In a box 900 wide, a text of 300 gives
        // 176 and full lines of 92, a text of 700 gives 376 and lines of 74, and a text of 850
        // leaves no room.
        var half = TextLayout.GetOrCreate(name.Text, name.Style, box.Size).Size.Width / 2 + Gap;
        var length = Math.Min(Length, box.Width / 2 - half);
        if (length <= Thickness)
        {
            return;
        }

        var color = name.Style.Fill.From;
        var left = new Fill(color.Fade(0), color.Fade(0.45f), IsHorizontal: true);
        var top = box.MidY - Thickness / 2;
        Bodies.Flat(left).Draw(canvas, SKRect.Create(box.MidX - half - length, top, length, Thickness));
        Bodies
            .Flat(new Fill(left.To, left.From, IsHorizontal: true))
            .Draw(canvas, SKRect.Create(box.MidX + half, top, length, Thickness));
    }
}
