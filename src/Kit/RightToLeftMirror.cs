namespace Lexora.Kit;

/// <summary>Mirrors the position of its box in right-to-left languages.</summary>
public sealed class RightToLeftMirror : Component
{
    private (Anchor Anchor, Vector2 Position) home;

    /// <summary>Adds a mirror to an object and returns the object.</summary>
    public static SceneObject AddTo(SceneObject part)
    {
        part.Add(new RightToLeftMirror());
        return part;
    }

    protected override void OnCreated()
    {
        home = (Box.Anchor, Box.Position);
        Subscribe(ApplyDirection, Locally.ObserveLanguage, Locally.StopObservingLanguage);
    }

    private void ApplyDirection()
    {
        var ((min, max, pivot), position) = home;
        (Box.Anchor, Box.Position) = Locally.IsRightToLeft
            ? (
                new(min with { X = 1 - max.X }, max with { X = 1 - min.X }, pivot with { X = 1 - pivot.X }),
                position with
                {
                    X = -position.X,
                }
            )
            : home;
    }
}
