namespace OrreryGames.PopUps;

/// <summary>
/// The dark behind popups. It follows from those that are open: it lies behind the highest of them that wants it, and between two in a row
/// below all. However they come and go, the game is never darker or lighter than with one of them.
/// </summary>
public sealed class DimmerController : Component
{
    private Routine? wait;

    /// <summary>Below all popups.</summary>
    public Dimmer BaseDimmer { get; } = new();

    private IEnumerable<PopUp> PopUps =>
        Object.Children.Reverse().Select(static child => child.Get<PopUp>()).OfType<PopUp>();

    /// <summary>From the highest to the lowest.</summary>
    private IEnumerable<Dimmer> Dimmers =>
        PopUps.Select(static popUp => popUp.Dimmer).OfType<Dimmer>().Append(BaseDimmer);

    /// <summary>Lets the dark go to where it belongs by now.</summary>
    public void Refresh()
    {
        wait?.Stop();
        var (open, darkest) = (
            PopUps.Where(static popUp => popUp.Phase < PopUpPhase.Closing).ToList(),
            Dimmers.MaxBy(static shade => shade.Weight)!
        );
        BaseDimmer.Color = darkest.Color;
        var place = open.Find(static popUp => popUp.UsesDimmer)?.Dimmer;
        if (
            open.Count == 0
            && darkest.Weight > 0
            && PresentationQueue.Exists
            && PresentationQueue.Instance.IsNextPopUpPending
        )
        {
            place = BaseDimmer;
            wait = Run(async token =>
            {
                await Frame.Until(static () => !PresentationQueue.Instance.IsNextPopUpPending, token);
                Refresh();
            });
        }

        // What is left of it behind a popup that has gone.
        foreach (var gone in PopUps.Where(static popUp => popUp is { Phase: PopUpPhase.Closed, Dimmer.Weight: > 0 }))
        {
            (place ?? BaseDimmer).Weight += gone.Dimmer!.Weight;
            gone.Dimmer.Weight = 0;
        }

        foreach (var shade in Dimmers)
        {
            shade.FadeInOrOut(shade == place);
        }
    }

    /// <summary>Each part of the dark hides what lies below it, and all of them together no more than one.</summary>
    internal void UpdateOpacities()
    {
        var above = 0f;
        foreach (var shade in Dimmers)
        {
            var part = Math.Min(1 - above, shade.Weight * shade.Color.Alpha / 255);
            shade.Show(part > 0 ? part / (1 - above) : 0);
            above += part;
        }
    }
}
