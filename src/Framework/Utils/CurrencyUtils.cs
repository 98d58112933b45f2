namespace OrreryGames.Utils;

/// <summary>Converts prices to and from the smallest unit of their currency, such as cents.</summary>
public static class CurrencyUtils
{
    /// <summary>Number of decimal places of each currency. All others have two.</summary>
    public static readonly IReadOnlyDictionary<string, int> CurrencyExponent = new Dictionary<string, int>
    {
        ["USD"] = 2,
        ["EUR"] = 2,
        ["INR"] = 2,
        ["GBP"] = 2,
        ["JPY"] = 0,
        ["KRW"] = 0,
        ["KWD"] = 3,
        ["BHD"] = 3,
    };

    public static long ToMinorUnits(decimal amount, string currency) =>
        (long)Math.Round(amount * UnitsPerWhole(currency), MidpointRounding.AwayFromZero);

    public static decimal FromMinorUnits(long minor, string currency) => minor / UnitsPerWhole(currency);

    private static decimal UnitsPerWhole(string currency) =>
        (decimal)Math.Pow(10, CurrencyExponent.GetValueOrDefault(currency, 2));
}
