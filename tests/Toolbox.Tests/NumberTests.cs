/*
 * Checks the helpers for numbers, vectors, colors and sorting, which need no stage. Most of them
 * are rows of one table that pairs a computed value with the expected one.
 */
namespace Lexora.Toolbox.Tests;

public sealed class NumberTests
{
    /// <summary>
    /// The two segments are 5 and 12 long, 17 together.
    /// </summary>
    private static readonly Vector3[] Line = [default, new(3, 4, 0), new(3, 4, 12)];

    /// <summary>
    /// The conversions run while the table is built, so one that throws fails the whole table.
    /// Halves round to the even step: 0.125 is 0.5 steps of 0.25 and gives 0, while 0.375 is 1.5
    /// steps and gives 0.5. GenerateStableKey sorts its arguments, so 3, 1, 2 is folded as 1, 2, 3.
    /// Volumes are 20 * log10 of the value, kept between -80 and 0. The end index of a color tag is
    /// exclusive: 2 + 15 characters = 17.
    /// </summary>
    public static TheoryData<object, object> Cases =>
        new()
        {
            { 2.37f.RoundToNearestFloat(0.25f), 2.25f },
            { 0.125f.RoundToNearestFloat(0.25f), 0f },
            { 0.375f.RoundToNearestFloat(0.25f), 0.5f },
            { 1f.RoundToNearestFloat(1.5f), 0f },
            { 7.5f.RoundToNearestInteger(5), 10 },
            { 12.5f.RoundToNearestInteger(5), 10 },
            { 7f.RoundToNearestInteger(0), 0 },
            { (-1.25f).Frac(), 0.75f },
            { new Vector2(1.26f, -0.74f).GetSnappedPosToNearestFloat(0.5f), new Vector2(1.5f, -0.5f) },
            { new Vector2(5, 5).Clamp(new(10, 0), new(0, 2)), new Vector2(5, 2) },
            { new Vector3(1, 2, 3).SwapYZ(), new Vector3(1, 3, -2) },
            { new Vector3(3, 1, 2).Uniformize(), new Vector3(1) },
            { new Vector3(3, 1, 2).Uniformize(minify: false), new Vector3(3) },
            { new Vector3(3, 1, 2).Uniformize(2), new Vector3(2) },
            { VectorExtensions.Anchor.BottomRight.AnchorPosition(), new Vector2(1, 0) },
            { ((VectorExtensions.Anchor)9).AnchorPosition(), new Vector2(0.5f) },
            { IntExtension.GenerateStableKey(3, 1, 2), ((17 * 31 + 1) * 31 + 2) * 31 + 3 },
            { JumpExtensions.CalcJumpVector(default, new(10, 0, 0), 0.5f, new(0, 2, 0), 3), new Vector3(5, 3, 0) },
            {
                VectorExtensions.PerspectiveAxisTransformation(new(0, 0, 10), default, new(2), 5),
                (new Vector3(0, 0, 5), new Vector3(1))
            },
            { Line.Length(), 17f },
            { Line.Length(1), 5f },
            { Line.Length(9), 17f },
            { VectorExtensions.CalculateMeshCenter([new(0, 0, 3), new(2, 4, 3)]), new Vector3(1, 2, 3) },
            { VectorExtensions.CalculateMeshCenter(null), Vector3.Zero },
            { VectorExtensions.ScaleItemToFit(1, 10, 2, Box.Sized(6, 9), new(-3, 0)), 6f },
            { VectorExtensions.ScaleItemToFit(1, 10, 2, Box.Sized(0, 0), default), 0f },
            { 0f.ToVolume(), -80f },
            { 2f.ToVolume(), 0f },
            { MathF.Round(0.5f.ToVolume(), 2), -6.02f },
            { DateTimeUtil.GetTimeString(new(1, 2, 0, 0)), "1d 2h" },
            { SKColors.Red.SetBrightness(0.2f), new SKColor(51, 0, 0) },
            { SKColors.Red.SetColor(SKColors.Lime.WithAlpha(9), keepAlpha: true), SKColors.Lime },
            {
                "a <color=#12ab9F>b".TryGetColorFormatterIndexes(out var start, out var end) ? (start, end) : default,
                (2, 17)
            },
        };

    /// <summary>
    /// Values are compared without a tolerance, which is why the volume of 0.5 is rounded to two
    /// decimals in the table.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void Number_and_color_conversions_return_the_expected_values(object actual, object expected) =>
        Assert.Equal(expected, actual);

    [Fact]
    public void Jump_animation_touches_the_ground_between_two_jumps()
    {
        // With two jumps, a progress of 0.5 is the landing between them, so the height of 4 must
        // not show.
        var between = JumpExtensions.CalcLocalJumpVector(default, new(10, 0, 0), 0.5f, Vector3.UnitY, 4, 2);
        Assert.Equal(0, between.Y, 0.001f);
    }

    [Fact]
    public void GenerateStableKey_throws_without_arguments() =>
        Assert.Throws<ArgumentException>(() => IntExtension.GenerateStableKey());

    [Fact]
    public void SemiNumericComparer_sorts_texts_first_and_then_numbers_by_value()
    {
        // Compared as text, "10" would come before "9".
        string[] texts = ["10", "b", "9", "A"];

        Assert.Equal(["A", "b", "9", "10"], texts.Order(new SemiNumericComparer()));
    }
}
