namespace Lexora.Popups;

/// <summary>A small picture of the solved board.</summary>
public sealed class SolvedBoard : Graphic
{
    private const float Margin = 12;

    private IReadOnlyList<ColorShades> rows = [];

    /// <summary>Colors of the rows from top to bottom.</summary>
    public IReadOnlyList<ColorShades> Rows
    {
        get => rows;
        set => Set(ref rows, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        (Bodies.Flat(Mode.Normal.Tray, 22) with { Shadow = new(8, 10, Palette.Shadow.Fade(0.25f)) }).Draw(canvas, box);
        var height = (box.Height - 2 * Margin + 2) / Math.Max(1, rows.Count);
        foreach (var (place, shades) in rows.Index())
        {
            var row = SKRect.Create(
                box.Left + Margin,
                box.Top + Margin + place * height,
                box.Width - 2 * Margin,
                height - 2
            );
            (Bodies.Flat(shades.Medium, 6) with { Depth = 3, Side = shades.Dark }).Draw(canvas, row);
        }
    }
}
