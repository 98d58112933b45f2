namespace Lexora.Kit;

/// <summary>Symbols that accompany colors with a meaning, for players who can't distinguish the colors.</summary>
public static class ColorSymbols
{
    private const int Count = 8;
    private const int HintCount = 6;

    /// <summary>Returns the symbol of a color.</summary>
    public static string Of(int number) => $"stamp {Math.Abs(number) % Count}";

    /// <summary>Returns the badge of a hint. Words of the same hint have badges of the same shape.</summary>
    public static string OfHint(int number) => $"hinted {Math.Abs(number) % HintCount}";
}
