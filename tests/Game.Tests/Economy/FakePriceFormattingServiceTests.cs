/*
 * Checks that the price before a discount is calculated from the current one and written in the
 * same style.
 */
namespace Lexora.Game.Tests.Economy;

public sealed class FakePriceFormattingServiceTests
{
    /// <summary>
    /// 1.99 / (1 - 0.30) = 2.842…, shown as 2.84, or as 2.840 where the price has three decimals.
    /// Separators stay, but the space beside the currency goes. A full discount, a zero price or
    /// text without digits gives an empty string.
    /// </summary>
    [Theory]
    [InlineData(1.99, "$1.99", 30, "$2.84")]
    [InlineData(1234.56, "1 234,56 €", 30, "1 763,66€")]
    [InlineData(1234.56, "1\u202f234,56\u00a0€", 30, "1\u202f763,66€")]
    [InlineData(1234.5, "CHF 1’234.50", 30, "CHF1’763.57")]
    [InlineData(1234, "¥1,234", 30, "¥1,763")]
    [InlineData(1234567, "1.234.567 ₫", 50, "2.469.134₫")]
    [InlineData(1.5, "KWD 1.500", 25, "KWD2.000")]
    [InlineData(1.99, "KWD 1.990", 30, "KWD2.840")]
    [InlineData(4.99, "$4.99", 0, "$4.99")]
    [InlineData(4.99, "$4.99", 100, "")]
    [InlineData(0, "$0.00", 30, "")]
    [InlineData(4.99, "free", 30, "")]
    public void Price_before_the_discount_is_formatted_like_the_current_price(
        double value,
        string price,
        int discount,
        string old
    ) =>
        Assert.Equal(
            old,
            FakePriceFormattingService.BuildOldPriceFromLocalizedCurrentPrice((decimal)value, price, discount)
        );
}
