namespace Lexora.Managers;

/// <summary>The bar with all markers, for the middle of the row below the board. Only colour levels show it.</summary>
public static class MarkerBar
{
    private const int MostPots = 6;
    private const float Width = 704;
    private const float Height = 136;
    private const float Margin = 12;

    public static SceneObject Build()
    {
        var bar = new SceneObject("Markers")
        {
            Box.Sized(Width, Height),
            new Group { Interactable = false },
            new KeptPicture(),
            new Shape(Bodies.Card(Mode.Colour, 48)),
        };
        for (var colour = 1; colour <= MostPots; colour++)
        {
            bar.Add(Marker.Build(colour));
        }

        bar.Active = false;
        return bar;
    }

    /// <summary>
    /// Spreads over the bar the pots that a level needs, one for each row, and puts the others away. A press beside a pot is meant
    /// for it. Answers the pots in use.
    /// </summary>
    public static List<Marker> SetOut(SceneObject bar, int rows)
    {
        var count = Math.Min(rows, MostPots);
        var place = (Width - 2 * Margin) / count;
        foreach (var (index, pot) in bar.Children.Index())
        {
            pot.Active = index < count;
            (pot.Box.Position, pot.Box.Size) = (new((index + (1 - count) / 2f) * place, 0), new(place, Height));
        }

        return [.. bar.Children.Take(count).Select(static pot => pot.Get<Marker>()!)];
    }
}
