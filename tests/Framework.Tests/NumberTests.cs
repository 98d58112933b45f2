/*
 * Tests conversions of prices, numbers and progress, with emphasis on rounding and on the rules of
 * single currencies.
 */
namespace Lexora.Framework.Tests;

public class NumberTests
{
    /// <summary>
    /// Halves are rounded away from zero: 1.005 USD is 100.5 cents and becomes 101, and -100.5
    /// becomes -101. KWD has three decimals, JPY none, and the unknown XYZ is treated as having
    /// two.
    /// </summary>
    [Theory]
    [InlineData("1.005", "USD", 101)]
    [InlineData("1.5", "JPY", 2)]
    [InlineData("1.2345", "KWD", 1235)]
    [InlineData("2.50", "usd", 250)]
    [InlineData("-1.005", "XYZ", -101)]
    public void Price_is_converted_to_minor_units_of_its_currency(string amount, string currency, long minor) =>
        Assert.Equal(minor, CurrencyUtils.ToMinorUnits(decimal.Parse(amount, CultureInfo.InvariantCulture), currency));

    [Theory]
    [InlineData(199, "USD", "1.99")]
    [InlineData(199, "JPY", "199")]
    [InlineData(1999, "BHD", "1.999")]
    public void Price_in_minor_currency_units_is_converted_to_a_decimal_price(
        long minor,
        string currency,
        string amount
    ) =>
        Assert.Equal(
            decimal.Parse(amount, CultureInfo.InvariantCulture),
            CurrencyUtils.FromMinorUnits(minor, currency)
        );

    /// <summary>
    /// -1.5 gives -2, where a plain cast would give -1.
    /// </summary>
    [Theory]
    [InlineData(-1.5, -2)]
    [InlineData(3e9, int.MaxValue)]
    [InlineData(1e300, int.MinValue)]
    public void FloorToInt_rounds_down_and_clamps_to_the_range_of_int(double value, int floor) =>
        Assert.Equal(floor, value.FloorToInt());

    /// <summary>
    /// 113 takes "th" although it ends in 3, while 3963 takes "rd".
    /// </summary>
    [Theory]
    [InlineData(1, "I", "1st")]
    [InlineData(12, "XII", "12th")]
    [InlineData(22, "XXII", "22nd")]
    [InlineData(113, "CXIII", "113th")]
    [InlineData(1994, "MCMXCIV", "1994th")]
    [InlineData(3963, "MMMCMLXIII", "3963rd")]
    public void Number_can_be_formatted_as_a_roman_numeral_or_as_an_ordinal_number(
        int number,
        string roman,
        string ordinal
    )
    {
        Assert.Equal(roman, number.ToRoman());
        Assert.Equal(ordinal, number.ToPlacingString());
    }

    /// <summary>
    /// Halves go to the even number: 1 of 8 is 12.5 and gives 12, 3 of 8 is 37.5 and gives 38.
    /// </summary>
    [Theory]
    [InlineData(1, 8, 12)]
    [InlineData(3, 8, 38)]
    public void Progress_is_rounded_to_a_whole_percentage(int progress, int total, int percentage) =>
        Assert.Equal((percentage, 100), IntExtensions.GetScaledProgress(progress, total, 0, 1));
}
