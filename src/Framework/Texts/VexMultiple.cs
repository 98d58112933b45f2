namespace Vex.Locally;

/// <summary>Base class for a group of text components that always show the same text.</summary>
public abstract class VexMultiple<T> : Component
    where T : Component
{
    /// <summary>The text components. By default, all on this object and below it.</summary>
    public T[] Texts
    {
        get => field is { Length: > 0 } ? field : field = [.. Object.FindAll<T>(includeInactive: true)];
        init;
    }
}
