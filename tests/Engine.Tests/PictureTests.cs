/*
 * Checks that emoji, bodies and sprite sheets keep to their limits. The drawing tests paint
 * through Ink.Of and compare the rectangle it returns with the box, while the others feed faulty
 * picture data to SpriteSheet and expect an InvalidDataException.
 */
namespace Lexora.Engine.Tests;

public sealed class PictureTests
{
    private static readonly SKRect Box = SKRect.Create(150, 150, 100, 100);

    [Theory]
    [InlineData("🎻")]
    [InlineData("🍰")]
    [InlineData("🇬🇧")]
    [InlineData("👨‍👩‍👧")]
    [InlineData("3️⃣")]
    [InlineData("☀️")]
    public void Emoji_is_centered_in_its_box(string emoji)
    {
        var ink = Ink.Of(canvas => Pictures.Draw(canvas, emoji, Box, SKColors.Black));
        Assert.InRange(ink.MidX, Box.MidX - 1.5f, Box.MidX + 1.5f);
        Assert.InRange(ink.MidY, Box.MidY - 1.5f, Box.MidY + 1.5f);
        Assert.InRange(Math.Max(ink.Width, ink.Height), 90, 130);
    }

    /// <summary>
    /// A plain body, one with depth and shadow, and one with a corner radius of 1000, far more than
    /// the box of 100 has room for.
    /// </summary>
    public static TheoryData<Body> Bodies =>
        new(
            new Body { Fill = SKColors.Red },
            new Body
            {
                Fill = SKColors.Red,
                CornerRadius = 30,
                Depth = 10,
                Side = SKColors.Blue,
                Rim = 1,
                Shadow = new(28, 19, SKColors.Black),
            },
            new Body
            {
                Fill = SKColors.Red,
                CornerRadius = 1000,
                Border = new(7, SKColors.Blue, -5),
                Glow = new(0, 11, SKColors.Blue, Grow: 5),
            }
        );

    [Theory]
    [MemberData(nameof(Bodies))]
    public void Shape_with_a_border_shadow_or_glow_is_drawn_within_its_bounds(Body body)
    {
        var ink = Ink.Of(canvas => body.Draw(canvas, Box));
        // Allows one extra pixel on each side for smoothed edges. The next check demands that the
        // body also fills its box.
        Assert.True(SKRect.Inflate(body.Bounds(Box), 1, 1).Contains(ink), $"{ink} in {body.Bounds(Box)}");
        Assert.True(ink.Contains(Box));
    }

    [Fact]
    public void Small_file_that_claims_to_be_a_giant_picture_is_rejected()
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("BM"u8);
        // The header takes 2 + 13 * 4 = 54 bytes and claims a picture of 22,000 by 22,000 pixels,
        // though only 900 bytes follow. The size has to be rejected from the header, before memory
        // for 484 million pixels is needed.
        foreach (var number in (int[])[1000, 0, 54, 40, 22_000, 22_000, 0x18_0001, 0, 0, 0, 0, 0, 0])
        {
            writer.Write(number);
        }

        writer.Write(new byte[900]);
        var error = Assert.Throws<InvalidDataException>(() =>
            new SpriteSheet(file.ToArray(), new Dictionary<string, SKRectI> { ["all"] = new(0, 0, 9, 9) })
        );
        Assert.Contains("22000", error.Message);
    }

    /// <summary>
    /// The sheet is 8 by 8. The second region ends at 4 + 8 = 12, the fourth is empty, and in the
    /// last one x plus width exceeds the range of an int, so a check that simply adds them would be
    /// fooled.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 8, 8, true)]
    [InlineData(4, 4, 8, 8, false)]
    [InlineData(-1, 0, 4, 4, false)]
    [InlineData(0, 0, 0, 4, false)]
    [InlineData(1, 1, int.MaxValue, int.MaxValue, false)]
    public void Sprite_region_outside_of_its_sprite_sheet_is_rejected(int x, int y, int width, int height, bool isValid)
    {
        using var picture = new SKBitmap(8, 8);
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        var error = Record.Exception(() =>
            new SpriteSheet(
                file.ToArray(),
                new Dictionary<string, SKRectI> { ["part"] = SKRectI.Create(x, y, width, height) }
            )
        );
        Assert.Equal(isValid, error is not InvalidDataException);
    }
}
