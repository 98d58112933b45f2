namespace Lexora.Kit;

/// <summary>Keeps its box on the side on which the player's eye begins or ends: in Arabic that is the other one.</summary>
public sealed class RightToLeftMirror : Component
{
    private (Anchor Anchor, Vector2 Position) home;

    /// <summary>Keeps a part there.</summary>
    public static SceneObject AddTo(SceneObject part)
    {
        part.Add(new RightToLeftMirror());
        return part;
    }

    protected override void OnCreated()
    {
        home = (Box.Anchor, Box.Position);
        Locally.ObserveLanguage(ApplyDirection);
    }

    protected override void OnDestroyed() => Locally.Unfollow(ApplyDirection);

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
