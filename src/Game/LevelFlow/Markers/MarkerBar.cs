namespace Lexora.Managers;

/// <summary>
/// The bar with all markers, for the middle of the row below the board. At the side of a board it stands above that row, in the
/// middle and larger. Only colour levels show it.
/// </summary>
public sealed class MarkerBar : Component
{
    private const int MaxMarkers = 6;
    private const float Width = 704;
    private const float Height = 136;
    private const float Margin = 12;
    private const float Corner = 48;

    /// <summary>For one of several rows.</summary>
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

    /// <summary>Shows the pots that a level needs, one for each row, and puts the others away. Answers the pots in use.</summary>
    public List<Marker> ShowMarkers(int rows)
    {
        count = Math.Min(rows, MaxMarkers);
        LayOutMarkers();
        return [.. Object.Children.Take(count).Select(static pot => pot.Get<Marker>()!)];
    }

    /// <param name="middle">Where it stands at the side of a board, above the middle of the row.</param>
    public void Arrange(bool isColumn, float middle = 0)
    {
        this.isColumn = isColumn;
        Box.Position = new(0, middle);
        Box.Scale = new(isColumn ? ColumnScale : 1);
        LayOutMarkers();
    }

    /// <summary>A press beside a pot is meant for it.</summary>
    private void LayOutMarkers()
    {
        var lines = isColumn ? 2 : 1;
        var inLine = (count + lines - 1) / lines;
        var place = isColumn ? PotWidth : (Width - 2 * Margin) / count;
        Box.Size = new(inLine * place + 2 * Margin, lines * Height);
        card.Body = Bodies.Card(Mode.Color, isColumn ? Corner / ColumnScale : Corner);
        foreach (var (index, pot) in Object.Children.Index())
        {
            var (line, along) = (index / inLine, index % inLine);
            var length = Math.Min(inLine, count - line * inLine);
            pot.Active = index < count;
            (pot.Box.Position, pot.Box.Size) = (
                new((along + (1 - length) / 2f) * place, ((lines - 1) / 2f - line) * Height),
                new(place, Height)
            );
        }
    }
}
