namespace Lexora.Kit;

/// <summary>A small picture of the solved board.</summary>
public sealed class SolvedBoard : Graphic
{
    private IReadOnlyList<ColorShades> rows = [];

    /// <summary>Colors of the rows from top to bottom.</summary>
    public IReadOnlyList<ColorShades> Rows
    {
        get => rows;
        set => Set(ref rows, value);
    }

    /// <param name="rows">Colors of the rows from top to bottom.</param>
    public static void Draw(SKCanvas canvas, SKRect box, IReadOnlyList<ColorShades> rows)
    {
        var unit = GetUnit(box);
        var margin = 12 * unit;
        var gap = 2 * unit;
        GetTray(unit).Draw(canvas, box);
        var height = (box.Height - 2 * margin + gap) / Math.Max(1, rows.Count);
        foreach (var (place, shades) in rows.Index())
        {
            var row = SKRect.Create(
                box.Left + margin,
                box.Top + margin + place * height,
                box.Width - 2 * margin,
                height - gap
            );
            (Bodies.Flat(shades.Medium, 6 * unit) with { Depth = 3 * unit, Side = shades.Dark }).Draw(canvas, row);
        }
    }

    protected override void Draw(SKCanvas canvas, SKRect box) => Draw(canvas, box, rows);

    protected override SKRect VisualBounds(SKRect box) => GetTray(GetUnit(box)).Bounds(box);

    /// <summary>The scale of the board. All its sizes are those of a board with a width of 152.</summary>
    private static float GetUnit(SKRect box) => box.Width / 152;

    private static Body GetTray(float unit) =>
        Bodies.Flat(Mode.Normal.Tray, 22 * unit) with
        {
            Shadow = new(8 * unit, 10 * unit, Palette.Shadow.Fade(0.25f)),
        };
}
