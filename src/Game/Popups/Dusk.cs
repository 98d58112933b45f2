namespace OrreryGames.PopUps;

/// <summary>
/// What stays of a popup's dimmer while the next one is on its way. Whatever comes then takes the game over as dark as it is, and
/// when nothing comes, it grows light again.
/// </summary>
public sealed class Dusk : Component
{
    private const float LightenTime = 0.18f;

    private Routine? wait;

    /// <summary>Below all popups.</summary>
    public Shade Shade { get; } = new();

    /// <summary>Takes the place of a popup's own dimmer.</summary>
    public void Stay(SKColor dimmer)
    {
        Tween.Kill(this);
        wait?.Stop();
        (Shade.Colour, Shade.Depth) = (dimmer, 1);
        wait = Run(async token =>
        {
            await Frame.Until(static () => !StageOrder.Instance.IsMoreDue, token);
            GiveWay(LightenTime);
        });
    }

    /// <summary>Leaves the game to the dimmer that comes in these seconds, if any.</summary>
    public void GiveWay(float seconds)
    {
        if (Shade.Depth == 1)
        {
            wait?.Stop();
            Tween.Run(this, seconds, part => Shade.Depth = 1 - part, Ease.Out, clock: Time.Unscaled);
        }
    }
}
