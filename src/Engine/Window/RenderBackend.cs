namespace Lexora.Engine;

/// <summary>What makes the pictures of a window.</summary>
public enum RenderBackend
{
    /// <summary>The graphics card, or a driver that imitates one.</summary>
    Card,

    /// <summary>The processor, in memory.</summary>
    Memory,
}
