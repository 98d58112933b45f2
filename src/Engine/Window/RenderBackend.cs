namespace Lexora.Engine;

/// <summary>How the window is drawn.</summary>
public enum RenderBackend
{
    /// <summary>OpenGL, on a graphics card or in software.</summary>
    Card,

    /// <summary>On the processor, in memory.</summary>
    Memory,
}
