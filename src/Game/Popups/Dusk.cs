namespace OrreryGames.PopUps;

/// <summary>
/// The dark behind popups. It follows from those that are open: it lies behind the highest of them that wants it, and between two in a row
/// below all. However they come and go, the game is never darker or lighter than with one of them.
/// </summary>
public sealed class Dusk : Component
{
    private Routine? wait;

    /// <summary>Below all popups.</summary>
    public Shade Shade { get; } = new();

    private IEnumerable<PopUp> PopUps =>
        Object.Children.Reverse().Select(static child => child.Get<PopUp>()).OfType<PopUp>();

    /// <summary>From the highest to the lowest.</summary>
    private IEnumerable<Shade> Shades => PopUps.Select(static popUp => popUp.Shade).OfType<Shade>().Append(Shade);

    /// <summary>Lets the dark go to where it belongs by now.</summary>
    public void Follow()
    {
        wait?.Stop();
        var (open, darkest) = (
            PopUps.Where(static popUp => popUp.Phase < PopUpPhase.Leaving).ToList(),
            Shades.MaxBy(static shade => shade.Depth)!
        );
        Shade.Colour = darkest.Colour;
        var place = open.Find(static popUp => popUp.CanDim)?.Shade;
        if (open.Count == 0 && darkest.Depth > 0 && StageOrder.Exists && StageOrder.Instance.IsMoreDue)
        {
            place = Shade;
            wait = Run(async token =>
            {
                await Frame.Until(static () => !StageOrder.Instance.IsMoreDue, token);
                Follow();
            });
        }

        // What is left of it behind a popup that has gone.
        foreach (var gone in PopUps.Where(static popUp => popUp is { Phase: PopUpPhase.Closed, Shade.Depth: > 0 }))
        {
            (place ?? Shade).Depth += gone.Shade!.Depth;
            gone.Shade.Depth = 0;
        }

        foreach (var shade in Shades)
        {
            shade.Turn(shade == place);
        }
    }

    /// <summary>Each part of the dark hides what lies below it, and all of them together no more than one.</summary>
    internal void Mix()
    {
        var above = 0f;
        foreach (var shade in Shades)
        {
            var part = Math.Min(1 - above, shade.Depth * shade.Colour.Alpha / 255);
            shade.Show(part > 0 ? part / (1 - above) : 0);
            above += part;
        }
    }
}
