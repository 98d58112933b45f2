using System.Text.RegularExpressions;

namespace Lexora.Purchases;

/// <summary>
/// Calculates the price of a discounted product without the discount, and formats it like the store's price.
/// </summary>
public static partial class FakePriceFormattingService
{
    /// <param name="localizedCurrentPrice">The store's price with its currency, for example "1.234,50 €".</param>
    /// <returns>The old price, or an empty text if it can't be calculated.</returns>
    public static string BuildOldPriceFromLocalizedCurrentPrice(
        decimal currentValue,
        string localizedCurrentPrice,
        int discountPercent
    )
    {
        if (currentValue <= 0 || string.IsNullOrWhiteSpace(localizedCurrentPrice) || discountPercent >= 100)
        {
            return "";
        }

        if (discountPercent < 1)
        {
            return localizedCurrentPrice;
        }

        if (
            Numbers()
                .Matches(localizedCurrentPrice)
                .Select(static match => match.Value)
                .Where(static number => number.Any(char.IsDigit))
                .MaxBy(static number => number.Length)
            is not { } token
        )
        {
            Log.Warning(
                $"[FakePriceFormattingService] Could not extract numeric token from localized price '{localizedCurrentPrice}'"
            );
            return "";
        }

        var oldValue = Math.Round(currentValue / (1 - discountPercent / 100m), 2, MidpointRounding.AwayFromZero);
        var oldPrice = Format(oldValue, token, currentValue);
        var index = localizedCurrentPrice.IndexOf(token, StringComparison.Ordinal);
        return localizedCurrentPrice[..index] + oldPrice + localizedCurrentPrice[(index + token.Length)..];
    }

    /// <param name="token">The number in the store's formatted price. The result uses the same separators.</param>
    /// <param name="current">The value of <paramref name="token"/>.</param>
    private static string Format(decimal value, string token, decimal current)
    {
        // The last separator can be a decimal point or a thousands separator. If the digits without separators equal
        // the price, it is a thousands separator.
        var digits = string.Concat(token.Where(char.IsDigit));
        var point = token.LastIndexOfAny([',', '.', '٫']);
        var decimals = point < 0 ? 0 : token[point..].Count(char.IsDigit);
        if (decimal.Parse(digits, CultureInfo.InvariantCulture) == current)
        {
            decimals = 0;
        }

        var separator = decimals > 0 ? token[point] : '\0';
        var group = token.Trim().FirstOrDefault(character => !char.IsDigit(character) && character != separator);
        var parts = value.ToString($"F{decimals}", CultureInfo.InvariantCulture).Split('.');
        var whole = digits.Length > 3 && group != '\0' ? Thousands().Replace(parts[0], $"{group}") : parts[0];
        return decimals > 0 ? $"{whole}{separator}{parts[1]}" : whole;
    }

    /// <summary>Digits with the decimal and thousands separators of any country.</summary>
    [GeneratedRegex("[0-9 '’,.٫٬\u00a0\u202f\u2009]+")]
    private static partial Regex Numbers();

    [GeneratedRegex("(?<=[0-9])(?=([0-9]{3})+$)")]
    private static partial Regex Thousands();
}
