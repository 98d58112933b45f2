namespace OrreryGames.PopUps;

/// <summary>
/// What stays of a popup's dimmer while the next one is on its way. Whatever comes then takes the game over as dark as it is, and
/// when nothing comes, it grows light again.
/// </summary>
public sealed class Dusk : Component
{
    private const float LightenTime = 0.18f;

    private Routine? wait;
    private SKColor dimmer;

    /// <summary>What is seen of it, below all popups.</summary>
    public Shape Shape { get; } = new() { Enabled = false };

    /// <summary>Takes the place of a popup's own dimmer.</summary>
    public void Stay(SKColor dimmer)
    {
        Tween.Kill(this);
        wait?.Stop();
        this.dimmer = dimmer;
        Shape.Enabled = true;
        Show(1);
        wait = Run(async token =>
        {
            await Frame.Until(static () => !StageOrder.Instance.IsMoreDue, token);
            GiveWay(SKColors.Transparent, LightenTime);
        });
    }

    /// <summary>Hands over to the dimmer that comes now, if any, so that the game is never darker or lighter than with one of the two.</summary>
    /// <param name="seconds">In which that comes.</param>
    public void GiveWay(SKColor next, float seconds)
    {
        if (!Shape.Enabled)
        {
            return;
        }

        wait?.Stop();
        var (before, after) = (dimmer.Alpha / 255f, next.Alpha / 255f);
        Tween.Run(
            this,
            seconds,
            part => Show((1 - ((1 - float.Lerp(before, after, part)) / (1 - (after * part)))) / before),
            completed: () => Shape.Enabled = false,
            clock: Time.Unscaled);
    }

    private void Show(float part) => Shape.Body = Bodies.Flat(dimmer.Fade(part * dimmer.Alpha / 255), 0);
}
