namespace Vex.Core.ObjectConstraints;

/// <summary>Shows its object exactly while the source is enabled. A new source counts from its next change.</summary>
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

    /// <summary>A source outlives what follows it.</summary>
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
