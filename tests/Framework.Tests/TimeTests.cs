/*
 * Checks how durations and dates become text and how an amount of a time unit becomes a duration.
 * The duration formats use unit labels that are set through a static Initialize call, so the test
 * that changes them must restore them.
 */
namespace Lexora.Framework.Tests;

public class TimeTests
{
    /// <summary>
    /// A larger unit is used only when it is exceeded: one hour is "60m", and one second more is
    /// "1h". Fractions are cut off, so 59 minutes and 54 seconds give "59m". Days are not used, so
    /// 2 days and 3 hours give 51h.
    /// </summary>
    [Theory]
    [InlineData("2.03:00:00", "51h")]
    [InlineData("01:00:01", "1h")]
    [InlineData("01:00:00", "60m")]
    [InlineData("00:59:54", "59m")]
    [InlineData("00:01:00", "60s", "<1m")]
    [InlineData("00:00:59", "59s", "<1m")]
    [InlineData("00:00:00", "0s", "<1m")]
    public void Short_format_of_a_duration_contains_only_one_time_unit(
        string time,
        string text,
        string? withoutSeconds = null
    )
    {
        var span = TimeSpan.Parse(time, CultureInfo.InvariantCulture);

        Assert.Equal(text, span.FromTimeSpanToString());
        Assert.Equal(withoutSeconds ?? text, span.FromTimeSpanToString(showSeconds: false));
    }

    /// <summary>
    /// Here a unit is used as soon as it is full, so exactly one day gives "1d 0h". The rest below
    /// the second unit is dropped.
    /// </summary>
    [Theory]
    [InlineData("2.05:03:00", "2d 5h")]
    [InlineData("1.00:00:00", "1d 0h")]
    [InlineData("03:00:59", "3h 0m")]
    [InlineData("00:01:30", "1m 30s")]
    [InlineData("00:00:40", "40s")]
    [InlineData("-00:00:05", "-5s")]
    public void Long_format_of_a_duration_contains_up_to_two_time_units(string time, string text)
    {
        var span = TimeSpan.Parse(time, CultureInfo.InvariantCulture);

        Assert.Equal(text, span.FromTimeSpanToString2Components());
    }

    [Fact]
    public void Time_units_of_a_duration_text_are_localized()
    {
        var time = new TimeSpan(1, 2, 0, 0);
        TimeExtensions.Initialize("j", "u", "mn", "sec");
        try
        {
            Assert.Equal("1j 2u", time.FromTimeSpanToString2Components());
            Assert.Equal("26u", time.FromTimeSpanToString());
        }
        finally
        {
            // The labels are static, so other tests would see the changed ones without this.
            TimeExtensions.Initialize("d", "h", "m", "s");
        }
    }

    [Fact]
    public void Date_converted_to_text_can_be_parsed_in_another_culture()
    {
        var date = new DateTime(2024, 3, 5, 14, 7, 9);
        // German dates use dots, and the Saudi culture uses another calendar by default, so a
        // dependency on the current culture would show in the text or the parsed date.
        CultureInfo.CurrentCulture = new CultureInfo("de-DE");
        var text = date.ToStringInvariant();
        CultureInfo.CurrentCulture = new CultureInfo("ar-SA");

        Assert.Equal("03/05/2024 14:07:09", text);
        Assert.True(text.TryParseDateTime(out var read));
        Assert.Equal(date, read);
        Assert.False("soon".TryParseDateTime(out _));
    }

    /// <summary>
    /// Halves are rounded away from zero: 2.5 gives 3 and -2.5 gives -3.
    /// </summary>
    [Theory]
    [InlineData(TimeUnit.Millisecond, 2.5f, 3)]
    [InlineData(TimeUnit.Millisecond, -2.5f, -3)]
    [InlineData(TimeUnit.Second, 1.5f, 1_500)]
    [InlineData(TimeUnit.Minute, 0.5f, 30_000)]
    [InlineData(TimeUnit.Hour, 2f, 7_200_000)]
    [InlineData(TimeUnit.Day, 1f, 86_400_000)]
    [InlineData(TimeUnit.Week, 2f, 1_209_600_000)]
    public void Duration_in_any_time_unit_is_rounded_to_whole_milliseconds(
        TimeUnit unit,
        float amount,
        double milliseconds
    ) => Assert.Equal(milliseconds, unit.ToTimeSpan(amount).TotalMilliseconds);
}
