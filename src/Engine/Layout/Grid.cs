using System.Numerics;

namespace Lexora.Engine;

/// <summary>Arranges children in rows of equal cells, which are as large as the largest child.</summary>
public sealed class Grid : LayoutGroup
{
    public required int Columns { get; init; }

    public Vector2 Spacing { get; init; }

    public Padding Padding { get; init; }

    /// <summary>
    /// Alignment of the rows in a larger box, and of an incomplete last row: 0,0 is the top left, 1,1 the bottom right.
    /// </summary>
    public Vector2 Align { get; init; } = new(0.5f);

    /// <summary>Adapts the height of the box to the rows.</summary>
    public bool FitsContent { get; init; }

    public override void Arrange()
    {
        var rows = ArrangedChildren().Chunk(Columns).ToArray();
        var cell = rows.SelectMany(static row => row)
            .Aggregate(Vector2.Zero, static (largest, child) => Vector2.Max(largest, child.Box.ActualSize));
        var height = LengthOf(rows.Length, cell.Y, Spacing.Y);
        if (FitsContent)
        {
            Box.Size = Box.Size with { Y = height + Padding.Size.Y };
        }

        var shift = Padding.ShiftAt(Align);
        foreach (var (rowIndex, row) in rows.Index())
        {
            var width = LengthOf(row.Length, cell.X, Spacing.X);
            foreach (var (column, child) in row.Index())
            {
                var center =
                    shift
                    - Align * new Vector2(width, height)
                    + new Vector2(column, rowIndex) * (cell + Spacing)
                    + cell / 2;
                Place(child, Align, center);
            }
        }
    }

    private static float LengthOf(int count, float size, float spacing) =>
        count * size + Math.Max(0, count - 1) * spacing;
}
