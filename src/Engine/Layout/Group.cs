namespace Lexora.Engine;

/// <summary>
/// Settings for an object and everything below it: its opacity, whether it can be used, and whether it blocks the
/// pointer.
/// </summary>
public sealed class Group : Component
{
    private float alpha = 1;
    private int order;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha != value)
            {
                alpha = value;
                Changed();
            }
        }
    }

    /// <summary>
    /// If false, this object and everything below it still block the pointer but don't respond to it.
    /// </summary>
    public bool Interactable { get; set; } = true;

    /// <summary>If false, the pointer passes through to the objects behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>
    /// If true, this object and everything below it can be used even while <see cref="Pointer.Blocker"/> blocks input.
    /// </summary>
    public bool IgnoresBlocker { get; init; }

    /// <summary>
    /// If true, this object and everything below it can be used despite the restrictions of
    /// <see cref="VexInputModule"/>.
    /// </summary>
    public bool IgnoresRestriction { get; init; }

    /// <summary>
    /// The drawing order of this object and everything below it. Above 0, they are drawn above all objects of a lower
    /// order, wherever those are in the scene, and receive the pointer first.
    /// </summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            Changed();
        }
    }

    /// <summary>
    /// Redraws the objects that contain this one. The cached bitmap of this object stays valid, because opacity and
    /// order are only applied when it is drawn into its parent.
    /// </summary>
    private void Changed()
    {
        if (IsAttached)
        {
            Object.InvalidateParent();
        }
    }
}
