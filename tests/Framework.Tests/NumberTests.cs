namespace Lexora.Framework.Tests;

public class NumberTests
{
    [Theory]
    [InlineData("1.005", "USD", 101)]
    [InlineData("1.5", "JPY", 2)]
    [InlineData("1.2345", "KWD", 1235)]
    [InlineData("2.50", "usd", 250)]
    [InlineData("-1.005", "XYZ", -101)]
    public void A_price_becomes_the_smallest_units_of_its_currency(string amount, string currency, long minor) =>
        Assert.Equal(minor, CurrencyUtils.ToMinorUnits(decimal.Parse(amount, CultureInfo.InvariantCulture), currency));

    [Theory]
    [InlineData(199, "USD", "1.99")]
    [InlineData(199, "JPY", "199")]
    [InlineData(1999, "BHD", "1.999")]
    public void The_smallest_units_become_a_price(long minor, string currency, string amount) =>
        Assert.Equal(
            decimal.Parse(amount, CultureInfo.InvariantCulture),
            CurrencyUtils.FromMinorUnits(minor, currency)
        );

    [Theory]
    [InlineData(-1.5, -2)]
    [InlineData(3e9, int.MaxValue)]
    [InlineData(1e300, int.MinValue)]
    public void A_number_is_rounded_down_within_the_integers(double value, int floor) =>
        Assert.Equal(floor, value.FloorToInt());

    [Theory]
    [InlineData(1, "I", "1st")]
    [InlineData(12, "XII", "12th")]
    [InlineData(22, "XXII", "22nd")]
    [InlineData(113, "CXIII", "113th")]
    [InlineData(1994, "MCMXCIV", "1994th")]
    [InlineData(3963, "MMMCMLXIII", "3963rd")]
    public void A_number_can_be_a_numeral_or_a_place(int number, string roman, string place)
    {
        Assert.Equal(roman, number.ToRoman());
        Assert.Equal(place, number.ToPlacingString());
    }

    [Theory]
    [InlineData(1, 8, 12)]
    [InlineData(3, 8, 38)]
    public void Progress_becomes_a_percentage(int progress, int total, int percentage) =>
        Assert.Equal((percentage, 100), IntExtensions.GetScaledProgress(progress, total, 0, 1));
}
