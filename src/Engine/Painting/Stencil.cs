namespace Lexora.Engine;

/// <summary>Ties a graphic to numbered layers of the picture: areas that graphics mark for those that are drawn after them.</summary>
public sealed record Stencil
{
    /// <summary>The layer outside of whose marks nothing of the graphic is drawn.</summary>
    public int? Within { get; init; }

    /// <summary>The layer whose marks cut holes into the graphic.</summary>
    public int? Outside { get; init; }

    /// <summary>The layer to which the graphic adds its outline, as far as the other two let it.</summary>
    public int? Marks { get; init; }

    /// <summary>Whether the graphic only marks and isn't seen itself.</summary>
    public bool IsHidden { get; init; }
}
