using System.Reflection;

namespace Lexora.Services;

/// <summary>The version of the game.</summary>
public static class GameVersion
{
    public static string Current { get; } = Assembly.GetExecutingAssembly().GetName().Version!.ToString(3);
}
