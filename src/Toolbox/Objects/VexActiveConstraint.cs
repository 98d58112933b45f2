namespace Vex.Core.ObjectConstraints;

/// <summary>
/// Activates its object while the source is enabled. If the source is replaced, the object keeps its state until the
/// new source is enabled or disabled.
/// </summary>
public class VexActiveConstraint : VexConstraintObject
{
    public override void ConstrainSet(VexConstraintSource? previousSource)
    {
        Unsubscribe(previousSource);
        if (Source is { IsDestroyed: false })
        {
            Source.OnActiveChanged += OnActiveChanged;
        }
    }

    protected override void OnCreated()
    {
        if (Source is { IsDestroyed: false })
        {
            Object.Active = Source.Enabled && Source.Object.Active;
            Source.OnActiveChanged += OnActiveChanged;
        }
    }

    /// <summary>Unsubscribes from the source, which can outlive this object.</summary>
    protected override void OnDestroyed() => Unsubscribe(Source);

    private void OnActiveChanged(bool active) => Object.Active = active;

    private void Unsubscribe(VexConstraintSource? source)
    {
        if (source != null)
        {
            source.OnActiveChanged -= OnActiveChanged;
        }
    }
}
