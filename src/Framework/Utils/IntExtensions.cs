namespace OrreryGames.Utils;

/// <summary>Formats integers as Roman numerals, ordinals and progress.</summary>
public static class IntExtensions
{
    private static readonly (int Value, string Numeral)[] Numerals =
    [
        (1000, "M"),
        (900, "CM"),
        (500, "D"),
        (400, "CD"),
        (100, "C"),
        (90, "XC"),
        (50, "L"),
        (40, "XL"),
        (10, "X"),
        (9, "IX"),
        (5, "V"),
        (4, "IV"),
        (1, "I"),
    ];

    public static string ToRoman(this int number)
    {
        if (number is < 1 or > 3999)
        {
            throw new ArgumentException("Input value must be between 1 and 3999.");
        }

        var roman = "";
        foreach (var (value, numeral) in Numerals)
        {
            for (; number >= value; number -= value)
            {
                roman += numeral;
            }
        }

        return roman;
    }

    /// <summary>Returns the number as an ordinal: 1st, 2nd, 3rd, 11th.</summary>
    public static string ToPlacingString(this int number)
    {
        if (number <= 0)
        {
            throw new ArgumentOutOfRangeException(nameof(number), "Number must be positive.");
        }

        return number
            + (number % 100, number % 10) switch
            {
                (11 or 12 or 13, _) => "th",
                (_, 1) => "st",
                (_, 2) => "nd",
                (_, 3) => "rd",
                _ => "th",
            };
    }

    public static bool Within(this int value, (int Lower, int Upper) range) =>
        range.Lower <= value && value <= range.Upper;

    /// <summary>
    /// Maps the progress to the range between the two bounds, which are fractions from 0 to 1. Returns it in percent,
    /// with a total of 100.
    /// </summary>
    public static (int Progress, int Total) GetScaledProgress(int progress, int total, float minimum, float maximum)
    {
        if (total == 0)
        {
            Log.Warning("Total progress cannot be zero.");
            return (0, 1);
        }

        return ((int)MathF.Round(((float)progress / total).Remap(0, 1, minimum, maximum) * 100), 100);
    }
}
