using System.Reflection;

namespace Lexora.Services;

/// <summary>Which version of the game this is.</summary>
public static class GameVersion
{
    public static string Current { get; } = Assembly.GetExecutingAssembly().GetName().Version!.ToString(3);
}
