namespace Lexora.Managers;

/// <summary>
/// The bar with all markers of a color level. Normally it is in the middle of the bottom bar. In wide windows it is
/// larger, has two rows and is next to the board.
/// </summary>
public sealed class MarkerBar : Component
{
    private const int MaxMarkers = 6;
    private const float Width = 704;
    private const float Height = 136;
    private const float Margin = 12;
    private const float Corner = 48;

    /// <summary>Width per marker in the layout with two rows.</summary>
    private const float PotWidth = 146;
    private const float ColumnScale = 1.27f;

    private readonly Shape card = new();
    private int count = MaxMarkers;
    private bool isColumn;

    public static SceneObject Build()
    {
        var view = new MarkerBar();
        var bar = new SceneObject("Markers")
        {
            Box.Sized(Width, Height),
            view,
            new Group { Interactable = false },
            new BitmapCache(),
            view.card,
        };
        for (var color = 1; color <= MaxMarkers; color++)
        {
            bar.Add(Marker.Build(color));
        }

        view.LayOutMarkers();
        bar.Active = false;
        return bar;
    }

    /// <summary>Shows one marker for each row of the level and hides the others. Returns the visible markers.</summary>
    public List<Marker> ShowMarkers(int rows)
    {
        count = Math.Min(rows, MaxMarkers);
        LayOutMarkers();
        return [.. Object.Children.Take(count).Select(static pot => pot.Get<Marker>()!)];
    }

    /// <summary>Arranges the markers in two rows next to the board, or in one row below it.</summary>
    /// <param name="middle">Vertical offset of the bar when it is next to the board.</param>
    public void Arrange(bool isColumn, float middle = 0)
    {
        this.isColumn = isColumn;
        Box.Position = new(0, middle);
        Box.Scale = new(isColumn ? ColumnScale : 1);
        LayOutMarkers();
    }

    /// <summary>
    /// Positions the markers. Their clickable areas fill the bar, so that the player can also click next to a marker.
    /// </summary>
    private void LayOutMarkers()
    {
        var lines = isColumn ? 2 : 1;
        var inLine = (count + lines - 1) / lines;
        var potWidth = isColumn ? PotWidth : (Width - 2 * Margin) / count;
        Box.Size = new(inLine * potWidth + 2 * Margin, lines * Height);
        card.Body = Bodies.Card(Mode.Color, isColumn ? Corner / ColumnScale : Corner);
        foreach (var (index, pot) in Object.Children.Index())
        {
            var (line, column) = Math.DivRem(index, inLine);
            var length = Math.Min(inLine, count - line * inLine);
            pot.Active = index < count;
            pot.Box.Position = new((column + (1 - length) / 2f) * potWidth, ((lines - 1) / 2f - line) * Height);
            pot.Box.Size = new(potWidth, Height);
        }
    }
}
