namespace Vex.Core.ObjectConstraints;

/// <summary>Something that follows a source.</summary>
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
