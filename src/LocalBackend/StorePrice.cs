using System.Globalization;

namespace Lexora.LocalBackend;

/// <summary>The price of a product in the player's region.</summary>
/// <param name="Text">The formatted price with its currency, as shown to the player.</param>
public sealed record StorePrice(decimal Amount, string Currency, string Text)
{
    /// <summary>
    /// The culture of each currency, its exchange rate to the US dollar, the number of digits to which prices are
    /// rounded, and the amount that is subtracted to make them look smaller.
    /// </summary>
    private static readonly (string Name, string Culture, decimal Rate, int Digits, decimal Discount)[] Currencies =
    [
        ("USD", "en-US", 1, 2, 0.01m),
        ("EUR", "de-DE", 1, 2, 0.01m),
        ("GBP", "en-GB", 0.8m, 0, 0.01m),
        ("JPY", "ja-JP", 150, 0, 0),
        ("KWD", "ar-KW", 0.3m, 3, 0),
        ("INR", "en-IN", 80, 0, 1),
        ("CHF", "de-CH", 1, 0, 0.1m),
    ];

    /// <param name="region">
    /// Two-letter region code, such as "DE". If the store doesn't support the region's currency, the price is in US
    /// dollars.
    /// </param>
    public static StorePrice Of(decimal dollars, string region)
    {
        var name = CurrencyOf(region);
        var currency = Currencies.FirstOrDefault(currency => currency.Name == name, Currencies[0]);
        var price =
            Math.Round((dollars + 0.01m) * currency.Rate, currency.Digits, MidpointRounding.AwayFromZero)
            - currency.Discount;

        // Japanese prices have a wide yen sign, which the game's fonts don't contain.
        var text = price.ToString("C", CultureInfo.GetCultureInfo(currency.Culture)).Replace('\uFFE5', '¥');
        return new(price, currency.Name, text);
    }

    private static string CurrencyOf(string region)
    {
        try
        {
            return new RegionInfo(region).ISOCurrencySymbol;
        }
        catch (ArgumentException)
        {
            return "";
        }
    }
}
