namespace Vex.Core.ObjectConstraints;

/// <summary>
/// Base class of components that react when a <see cref="VexConstraintSource"/> is enabled or disabled.
/// </summary>
public abstract class VexConstraintObject : Component
{
    public VexConstraintSource? Source;

    public void SetSource(VexConstraintSource? source)
    {
        var previousSource = Source;
        Source = source;
        ConstrainSet(previousSource);
    }

    public abstract void ConstrainSet(VexConstraintSource? previousSource);
}
