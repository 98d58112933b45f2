namespace Lexora.Kit;

/// <summary>Symbols that accompany colors with a meaning, for players who can't distinguish the colors.</summary>
public static class ColorSymbols
{
    private const int Count = 8;
    private const int HintCount = 6;

    /// <summary>Returns the name of the symbol for the color with this number.</summary>
    public static string Of(int number) => $"stamp {Math.Abs(number) % Count}";

    /// <summary>
    /// Returns the name of the badge that marks the words of a hint. Words of the same hint have the same badge.
    /// </summary>
    public static string OfHint(int number) => $"hinted {Math.Abs(number) % HintCount}";
}
