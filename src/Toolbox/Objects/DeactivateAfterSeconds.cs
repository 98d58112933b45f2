namespace Vex.Core.Utils;

/// <summary>Deactivates its object a number of seconds (game time) after it was activated.</summary>
public class DeactivateAfterSeconds : Component
{
    public float seconds = 1;
    public float enabledTime;

    protected override void OnEnabled()
    {
        enabledTime = (float)Clock.Game;
        Run(async token =>
        {
            await Frame.Delay(seconds, Time.Scaled, token);
            Object.Active = false;
        });
    }
}
