namespace Vex.Locally;

/// <summary>Several texts that always show the same.</summary>
public abstract class VexMultiple<T> : Component
    where T : Component
{
    /// <summary>The texts. When none are named, all below this object.</summary>
    public T[] Texts
    {
        get => field is { Length: > 0 } ? field : field = [.. Object.FindAll<T>(includeInactive: true)];
        init;
    }
}
