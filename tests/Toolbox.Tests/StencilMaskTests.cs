using Masks = Lexora.Kit.CustomStencilMask.Mode;

namespace Lexora.Toolbox.Tests;

public sealed class StencilMaskTests : StageTest
{
    private const int Middle = 540;
    private const int Beside = 400;
    private readonly SKBitmap picture = new(1080, 1920);

    [Theory]
    [InlineData(Masks.None, "middle beside", "")]
    [InlineData(Masks.Mask, "middle beside", "middle beside")]
    [InlineData(Masks.Masked, "middle", "")]
    [InlineData(Masks.MaskAndMasked, "middle", "middle")]
    [InlineData(Masks.InverseMasked, "beside", "")]
    [InlineData(Masks.InverseMaskAndMasked, "beside", "beside")]
    public void Stencil_mask_component_can_clip_other_graphics_and_be_clipped_itself(
        Masks mode,
        string seen,
        string masking
    )
    {
        Add(SKColors.Red, 200, 400, new() { writeLayer = 34, hideGraphicWhenWriting = true });
        Add(
            SKColors.Blue,
            400,
            400,
            new()
            {
                mode = mode,
                readLayer = 2,
                writeLayer = 3,
            }
        );
        Add(SKColors.Lime, 1080, 100, new() { mode = Masks.Masked, readLayer = 3 });
        Draw();

        Assert.Equal(seen, Where(SKColors.Blue, y: 800));
        Assert.Equal(masking, Where(SKColors.Lime, y: 960));
    }

    [Fact]
    public void Stencil_mask_also_clips_cached_and_transparent_graphics()
    {
        var mask = Add(SKColors.Red, 200, 200, new() { hideGraphicWhenWriting = true }, corner: 60);
        var masked = Add(SKColors.Blue, 600, 600, new() { mode = Masks.Masked });
        mask.Add(new BitmapCache());
        masked.Add(new BitmapCache());
        masked.Add(new Group { Alpha = 0.5f });
        Draw();
        Assert.InRange(picture.GetPixel(Middle, 960).Alpha, 126, 129);
        Assert.Equal(0, picture.GetPixel(Middle - 96, 960 - 96).Alpha);

        masked.Get<Group>()!.Alpha = 1;
        mask.Box.Position = new(Beside - Middle, 0);
        Draw();
        Assert.Equal("beside", Where(SKColors.Blue, 960));

        masked.Get<CustomStencilMask>()!.Enabled = false;
        Draw();
        Assert.Equal("middle beside", Where(SKColors.Blue, 960));
    }

    private SceneObject Add(SKColor color, float width, float height, CustomStencilMask mask, float corner = 0)
    {
        var added = new SceneObject
        {
            Box.Sized(width, height),
            new Shape(new() { Fill = color, CornerRadius = corner }),
            mask,
        };
        Stage.Root.Add(added);
        return added;
    }

    private string Where(SKColor color, int y) =>
        string.Join(
            ' ',
            new (int X, string Name)[] { (Middle, "middle"), (Beside, "beside"), (100, "far") }
                .Where(point => picture.GetPixel(point.X, y) == color)
                .Select(static point => point.Name)
        );

    private void Draw() => Draw(picture);
}
