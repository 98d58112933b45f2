namespace Lexora.Kit;

/// <summary>A small sign beside each colour that tells something, for all who see colours differently.</summary>
public static class ColorSymbols
{
    private const int Count = 8;
    private const int HintCount = 6;

    /// <summary>The picture that always goes with a colour of this number.</summary>
    public static string Of(int number) => $"stamp {Math.Abs(number) % Count}";

    /// <summary>A bulb on a badge: the words of one hint have badges of one shape.</summary>
    public static string OfHint(int number) => $"hinted {Math.Abs(number) % HintCount}";
}
