namespace Lexora.Kit;

/// <summary>
/// Layout of a landscape: the height of the farthest ridge, the distance from there to the nearest one, and the height
/// of the sun, if there is one.
/// </summary>
public sealed record Horizon(float Height, float Depth, float? Sun = null)
{
    public static readonly Horizon Board = new(1510, 290);
    public static readonly Horizon Lobby = new(1010, 780, Sun: 980) { HasArch = true };

    /// <summary>Min width of a window, in canvas units, in which the sun and the arch are larger.</summary>
    public const float MinWideWidth = 2000;

    /// <summary>Whether an arch of colored tiles stands around the sun.</summary>
    public bool HasArch { get; init; }
}
