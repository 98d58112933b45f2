namespace OrreryGames.PopUps;

/// <summary>
/// Darkens the game behind the topmost popup that uses a dimmer. The game stays dark between two consecutive popups,
/// and several open popups never make it darker than a single one.
/// </summary>
public sealed class DimmerController : Component
{
    private Routine? wait;

    /// <summary>The dark layer behind all popups.</summary>
    public Dimmer BaseDimmer { get; } = new();

    private IEnumerable<PopUp> PopUps =>
        Object.Children.Reverse().Select(static child => child.Get<PopUp>()).OfType<PopUp>();

    /// <summary>The dimmers from top to bottom.</summary>
    private IEnumerable<Dimmer> Dimmers =>
        PopUps.Select(static popUp => popUp.Dimmer).OfType<Dimmer>().Append(BaseDimmer);

    /// <summary>Fades in the dimmer behind the topmost popup that uses one, and fades out all others.</summary>
    public void Refresh()
    {
        wait?.Stop();
        var open = PopUps.Where(static popUp => popUp.Phase < PopUpPhase.Closing).ToList();
        var darkest = Dimmers.MaxBy(static dimmer => dimmer.Weight)!;
        BaseDimmer.Color = darkest.Color;
        var target = open.Find(static popUp => popUp.UsesDimmer)?.Dimmer;
        if (
            open.Count == 0
            && darkest.Weight > 0
            && PresentationQueue.Exists
            && PresentationQueue.Instance.IsNextPopUpPending
        )
        {
            target = BaseDimmer;
            wait = Run(async token =>
            {
                await Frame.Until(static () => !PresentationQueue.Instance.IsNextPopUpPending, token);
                Refresh();
            });
        }

        // Transfer the remaining darkness of closed popups to the current dimmer, so that the total stays constant.
        foreach (var closed in PopUps.Where(static popUp => popUp is { Phase: PopUpPhase.Closed, Dimmer.Weight: > 0 }))
        {
            (target ?? BaseDimmer).Weight += closed.Dimmer!.Weight;
            closed.Dimmer.Weight = 0;
        }

        foreach (var dimmer in Dimmers)
        {
            dimmer.FadeInOrOut(dimmer == target);
        }
    }

    /// <summary>
    /// Sets the opacity of each dimmer, so that all of them together are no darker than a single one.
    /// </summary>
    internal void UpdateOpacities()
    {
        var above = 0f;
        foreach (var dimmer in Dimmers)
        {
            var part = Math.Min(1 - above, dimmer.Weight * dimmer.Color.Alpha / 255);
            dimmer.Show(part > 0 ? part / (1 - above) : 0);
            above += part;
        }
    }
}
