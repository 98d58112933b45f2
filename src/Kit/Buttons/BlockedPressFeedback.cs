/*
 * Listens for the pointer's missed presses while enabled, and answers one that lands on its own
 * object during a block with a sound and a short shake.
 */
namespace Lexora.Kit;

/// <summary>Shakes a button that the player presses while input is blocked, like a locked button.</summary>
public sealed class BlockedPressFeedback : Component
{
    private const float Time = 0.3f;
    private const float Distance = 9;

    public void Play()
    {
        AudioService.PlaySFX("tile_refused");
        Tween.Kill(this);
        // Two sine swings fade linearly to zero, so the box ends where it began. At t = 0.125 the
        // offset is -9 * 0.875 = -7.875.
        Tween.Run(this, Time, t => Box.Offset = new(-Distance * (1 - t) * MathF.Sin(4 * MathF.PI * t), 0), Ease.Linear);
    }

    protected override void OnEnabled()
    {
        var pointer = Object.Stage!.Pointer;
        Subscribe(OnPressMissed, on => pointer.PressMissed += on, off => pointer.PressMissed -= off);
    }

    protected override void OnDisabled()
    {
        Tween.Kill(this);
        // A shake cut short would otherwise leave the box displaced.
        Box.Offset = Vector2.Zero;
    }

    private void OnPressMissed(PointerEvent press)
    {
        var pointer = Object.Stage!.Pointer;
        if (
            pointer.Blocker.IsBlocked
            && !press.IsStray
            && Pointer.HandlerOf<OrreryButton>(pointer.ObjectAt(press.Position)) == Object
        )
        {
            Play();
        }
    }
}
