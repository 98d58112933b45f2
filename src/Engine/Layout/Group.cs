namespace Lexora.Engine;

/// <summary>Switches that hold for an object and all below it: how clear it is, whether it can be used, whether it stops the pointer.</summary>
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

    /// <summary>Off: everything below still stops the pointer but doesn't answer it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Off: the pointer passes through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>On: what lies below can be used even while <see cref="Pointer.Blocker"/> holds all else back.</summary>
    public bool IgnoresBlocker { get; init; }

    /// <summary>On: what lies below can be used whatever <see cref="VexInputModule"/> leaves over.</summary>
    public bool IgnoresRestriction { get; init; }

    /// <summary>Above 0, the tree is drawn (and hit) above everything of a lower order, wherever it stands.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            Changed();
        }
    }

    /// <summary>The tree itself looks the same: only what it is part of changes.</summary>
    private void Changed()
    {
        if (IsAttached)
        {
            Object.InvalidateParent();
        }
    }
}
