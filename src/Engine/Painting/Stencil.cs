namespace Lexora.Engine;

/// <summary>
/// The role of a graphic in stencil masking. Some graphics mark an area in a numbered layer. Graphics that are drawn
/// later can be limited to this area, or have it cut out.
/// </summary>
public sealed record Stencil
{
    /// <summary>
    /// Number of a stencil layer. The graphic is only visible within the areas that are marked in this layer.
    /// </summary>
    public int? Within { get; init; }

    /// <summary>
    /// Number of a stencil layer. The areas that are marked in this layer are cut out of the graphic.
    /// </summary>
    public int? Outside { get; init; }

    /// <summary>
    /// The layer in which the graphic marks its area. Parts that are clipped because of <see cref="Within"/> or
    /// <see cref="Outside"/> aren't marked.
    /// </summary>
    public int? Marks { get; init; }

    /// <summary>Whether the graphic only marks a layer and isn't drawn itself.</summary>
    public bool IsHidden { get; init; }
}
