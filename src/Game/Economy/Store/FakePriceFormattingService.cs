using System.Text.RegularExpressions;

namespace Lexora.Purchases;

/// <summary>Writes the price that a discounted product would have without the discount, in the way of the store's own price.</summary>
public static partial class FakePriceFormattingService
{
    /// <param name="localizedCurrentPrice">The store's price with its currency, as in "1.234,50 €".</param>
    /// <returns>Nothing when there is no such price.</returns>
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
                .Where(static run => run.Any(char.IsDigit))
                .MaxBy(static run => run.Length)
            is not { } token
        )
        {
            Log.Warning(
                $"[FakePriceFormattingService] Could not extract numeric token from localized price '{localizedCurrentPrice}'"
            );
            return "";
        }

        var old = Format(currentValue / (1 - discountPercent / 100m), token, currentValue);
        var place = localizedCurrentPrice.IndexOf(token, StringComparison.Ordinal);
        return localizedCurrentPrice[..place] + old + localizedCurrentPrice[(place + token.Length)..];
    }

    private static string Format(decimal value, string token, decimal current)
    {
        // What stands before the last digits can part thousands as well as cents. The price itself tells.
        var digits = string.Concat(token.Where(char.IsDigit));
        var point = token.LastIndexOfAny([',', '.', '٫']);
        var decimals = point < 0 ? 0 : token[point..].Count(char.IsDigit);
        if (decimal.Parse(digits, CultureInfo.InvariantCulture) == current)
        {
            decimals = 0;
        }

        var separator = decimals > 0 ? token[point] : '\0';
        var group = token.Trim().FirstOrDefault(sign => !char.IsDigit(sign) && sign != separator);
        var parts = value.ToString($"F{decimals}", CultureInfo.InvariantCulture).Split('.');
        var whole = digits.Length > 3 && group != '\0' ? Thousands().Replace(parts[0], $"{group}") : parts[0];
        return decimals > 0 ? $"{whole}{separator}{parts[1]}" : whole;
    }

    /// <summary>Digits, and whatever a country puts between them.</summary>
    [GeneratedRegex("[0-9 '’,.٫٬\u00a0\u202f\u2009]+")]
    private static partial Regex Numbers();

    [GeneratedRegex("(?<=[0-9])(?=([0-9]{3})+$)")]
    private static partial Regex Thousands();
}
