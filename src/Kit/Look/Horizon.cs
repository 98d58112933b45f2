namespace Lexora.Kit;

/// <summary>
/// Layout of a landscape: the height of the farthest ridge, the distance from there to the nearest one, and the height
/// of the sun, if there is one.
/// </summary>
public sealed record Horizon(float Height, float Depth, float? Sun = null)
{
    public static readonly Horizon Board = new(1510, 290);
    public static readonly Horizon Lobby = new(1010, 780, Sun: 930);
}
