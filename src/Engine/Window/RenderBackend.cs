namespace Lexora.Engine;

/// <summary>The method by which the window's content is rendered.</summary>
public enum RenderBackend
{
    /// <summary>Renders with OpenGL, on a graphics card or in software.</summary>
    Card,

    /// <summary>Renders on the CPU into a bitmap in memory.</summary>
    Memory,
}
