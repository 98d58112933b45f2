namespace Lexora.Kit;

/// <summary>
/// How a screen cuts the landscape: where the far ridge lies, how deep the land below it is, and where the sun stands.
/// </summary>
public sealed record Horizon(float Height, float Depth, float? Sun = null)
{
    public static readonly Horizon Board = new(1510, 290);
    public static readonly Horizon Lobby = new(1010, 780, Sun: 930);
}
