namespace Vex.Core.ObjectConstraints;

/// <summary>Base class of components that follow the state of a source.</summary>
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
