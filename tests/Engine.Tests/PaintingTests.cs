/*
 * Renders small scenes into a bitmap and checks either the color of single pixels or how often a
 * graphic was asked to draw. ColorAt draws a frame into the shared picture and reads one pixel;
 * where its result is ignored, the call is there for the drawing alone. Boxes are placed relative
 * to the center of the picture, which is pixel (540, 960), so an object moved by 200 is looked for
 * at 740. CountingGraphic shows whether a bitmap cache was reused, since its count rises only when
 * it is really drawn.
 */
namespace Lexora.Engine.Tests;

public sealed class PaintingTests : StageTest
{
    private readonly SKBitmap picture = new(1080, 1920);

    [Fact]
    public void Bitmap_cache_is_redrawn_when_something_inside_the_cached_object_changes()
    {
        var inner = new Shape(Filled(SKColors.Red));
        var tile = new SceneObject("Tile")
        {
            Box.Square(100),
            new BitmapCache(),
            new SceneObject("Inner") { inner },
        };
        Stage.Root.Add(tile);
        Assert.Equal(SKColors.Red, ColorAt(540, 960));

        // Moves the middle of the tile from 540 to 540 + 200 = 740. The old place must be cleared
        // as well.
        tile.Box.Position = new(200, 0);
        Assert.Equal(SKColors.Red, ColorAt(740, 960));
        Assert.NotEqual(SKColors.Red, ColorAt(540, 960));

        inner.Body = Filled(SKColors.Blue);
        Assert.Equal(SKColors.Blue, ColorAt(740, 960));

        // Hiding a child has to refresh the cached bitmap too. Nothing lies behind the tile, so
        // the pixel becomes fully transparent.
        inner.Object.Active = false;
        Assert.Equal(0, ColorAt(740, 960).Alpha);
    }

    [Fact]
    public void Moving_an_object_with_a_bitmap_cache_does_not_redraw_it()
    {
        var counter = new CountingGraphic();
        var tile = new SceneObject("Tile") { Box.Square(100), new BitmapCache(), counter };
        Stage.Root.Add(tile);
        // Draws five frames at five positions. The graphic may be drawn in the first one only.
        for (var step = 0; step < 5; step++)
        {
            tile.Box.Position = new(step, 0);
            ColorAt(0, 0);
        }

        Assert.Equal(1, counter.Drawn);
    }

    [Fact]
    public void Object_at_a_fractional_pixel_position_does_not_shift_when_its_bitmap_cache_is_redrawn()
    {
        var inner = new Shape(Filled(SKColors.Red));
        // The offsets add up to 0.3 + 7.4 + 0.2 = 7.9, and half of the inner width is 16.5, so the
        // left edge lies at 540 + 7.9 - 16.5 = 531.4. With edges between pixels, a different
        // rounding in a redraw would change their blended colors.
        Stage.Root.Add(
            new SceneObject("Between pixels")
            {
                Box.Sized(301, 301, x: 0.3f, y: 0.4f),
                new SceneObject("Tile")
                {
                    Box.Sized(101, 101, x: 7.4f),
                    new BitmapCache(),
                    new SceneObject("Inner") { Box.Sized(33, 33, x: 0.2f), inner },
                },
            }
        );
        ColorAt(0, 0);
        var before = picture.Bytes;

        // Change the color and then restore it. Each change redraws the cached bitmap.
        foreach (var color in (SKColor[])[SKColors.Blue, SKColors.Red])
        {
            // Lets a frame pass between the changes, because an object that changes in consecutive
            // frames is drawn without its cache and the test would miss the cached path.
            Run();
            inner.Body = Filled(color);
            ColorAt(0, 0);
        }

        // The shape is red again, so the pictures must match byte for byte, including the blended
        // edges.
        Assert.True(before.AsSpan().SequenceEqual(picture.Bytes));
    }

    /// <summary>An object that changes in consecutive frames is drawn directly instead of from its cached bitmap.</summary>
    [Fact]
    public void Object_at_a_fractional_pixel_position_does_not_shift_while_it_is_drawn_without_its_bitmap_cache()
    {
        var inner = new Shape(Filled(SKColors.Red));
        Stage.Root.Add(
            new SceneObject("Tile")
            {
                Box.Sized(101, 101, x: 7.4f, y: 0.3f),
                new BitmapCache(),
                new SceneObject("Inner") { Box.Sized(33, 33, x: 0.2f), inner, new ColorChanger(inner) },
            }
        );
        // The three draws are the three frames of ColorChanger: red from the cache, then blue,
        // then red drawn directly. The first and the last must be identical, while the middle one
        // proves that the color really changed.
        ColorAt(0, 0);
        var before = picture.Bytes;
        ColorAt(0, 0);
        Assert.False(before.AsSpan().SequenceEqual(picture.Bytes));
        ColorAt(0, 0);
        Assert.True(before.AsSpan().SequenceEqual(picture.Bytes));
    }

    [Fact]
    public void Object_at_a_fractional_pixel_position_does_not_shift_when_its_parents_bitmap_cache_is_redrawn()
    {
        // Only this shape changes. The button beside it stays the same but is painted again into
        // the bitmap of the card, and its edges lie on half pixels: 540 + 0.5 - 16 = 524.5.
        var other = new Shape(Filled(SKColors.Red));
        Stage.Root.Add(
            new SceneObject("Card")
            {
                Box.Square(300),
                new BitmapCache(),
                new SceneObject("Button")
                {
                    Box.Square(32, x: 0.5f, y: 1.5f),
                    new BitmapCache(),
                    new Shape(Filled(SKColors.Green)),
                },
                new SceneObject("Switch") { Box.Square(20, x: 100), other },
            }
        );
        ColorAt(0, 0);
        var before = picture.Bytes;
        foreach (var color in (SKColor[])[SKColors.Blue, SKColors.Red])
        {
            other.Body = Filled(color);
            ColorAt(0, 0);
        }

        Assert.True(before.AsSpan().SequenceEqual(picture.Bytes));
    }

    [Fact]
    public void Scaling_an_object_with_a_stretched_bitmap_cache_does_not_redraw_it()
    {
        var counter = new CountingGraphic();
        var card = new SceneObject("Card")
        {
            Box.Square(100),
            new BitmapCache { IsStretched = true },
            new Shape(Filled(SKColors.Red)),
            counter,
        };
        Stage.Root.Add(card);
        // Half of the card is 50 wide before scaling, so a point at 45 times the scale lies inside
        // and one at 55 times outside. For 0.9 the edge is at 585, and the pixels read are 580 and
        // 589.
        foreach (var scale in (float[])[0.9f, 1.5f, 2])
        {
            card.Box.Scale = new(scale);
            Assert.Equal(SKColors.Red, ColorAt(540 + (int)(45 * scale), 960));
            Assert.Equal(0, ColorAt(540 + (int)(55 * scale), 960).Alpha);
        }

        Assert.Equal(1, counter.Drawn);
    }

    [Fact]
    public void Group_opacity_applies_to_overlapping_children_as_a_whole()
    {
        var group = new Group { Alpha = 0.5f };
        Stage.Root.Add(
            new SceneObject("Card")
            {
                Box.Square(100),
                group,
                new SceneObject("Back") { new Shape(Filled(SKColors.Red)) },
                new SceneObject("Front") { new Shape(Filled(SKColors.Blue)) },
            }
        );
        // If each child were faded on its own, the red one would shine through the blue one. Half
        // of 255 is 127.5, hence the range for the alpha.
        var color = ColorAt(540, 960);
        Assert.Equal(0, color.Red);
        Assert.InRange(color.Alpha, 126, 129);

        group.Destroy();
        Assert.Equal(SKColors.Blue, ColorAt(540, 960));
    }

    [Fact]
    public void Object_with_a_higher_drawing_order_is_drawn_above_objects_added_later()
    {
        Stage.Root.Add(
            new SceneObject("Tile")
            {
                Box.Square(100),
                new Group { Order = 1 },
                new Shape(Filled(SKColors.Red)),
            }
        );
        Stage.Root.Add(new SceneObject("Overlay") { Box.Square(300), new Shape(Filled(SKColors.Black)) });
        Assert.Equal(SKColors.Red, ColorAt(540, 960));
        // Pixel 640 is 100 away from the center: outside the tile, which reaches 50, but inside
        // the overlay, which reaches 150.
        Assert.Equal(SKColors.Black, ColorAt(640, 960));
    }

    [Fact]
    public void Child_with_a_higher_drawing_order_moves_and_fades_with_its_cached_parent()
    {
        // The part reaches 25 from the center and the row 50. At 580 the row would show its blue,
        // but the overlay covers it, while the part with its higher order stays visible on top.
        var part = new SceneObject("Part")
        {
            Box.Square(50),
            new Group { Order = 1 },
            new Shape(Filled(SKColors.Red)),
        };
        var row = new SceneObject("Row")
        {
            Box.Square(100),
            new Group(),
            new BitmapCache(),
            new Shape(Filled(SKColors.Blue)),
            part,
        };
        Stage.Root.Add(row);
        Stage.Root.Add(new SceneObject("Overlay") { Box.Square(300), new Shape(Filled(SKColors.Black)) });
        Assert.Equal(SKColors.Red, ColorAt(540, 960));
        Assert.Equal(SKColors.Black, ColorAt(580, 960));

        row.Box.Position = new(100, 0);
        Assert.Equal(SKColors.Red, ColorAt(640, 960));

        // The opacity of the row must reach the part although the part is drawn separately.
        // Half-transparent red over black gives about 127.
        row.Get<Group>()!.Alpha = 0.5f;
        Assert.InRange(ColorAt(640, 960).Red, 126, 129);

        // Without its own order the part returns to its place in the tree, below the overlay.
        part.Get<Group>()!.Order = 0;
        Assert.Equal(SKColors.Black, ColorAt(640, 960));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Graphics_outside_of_their_mask_or_the_window_are_not_drawn(bool isCached)
    {
        var counters = new CountingGraphic[100];
        var rows = new SceneObject("Rows") { Box.At(0, 0, 100, 10_000) };
        for (var row = 0; row < counters.Length; row++)
        {
            // The assignment stores the counter and adds it to the row at once. It needs the
            // parentheses, since C# does not accept a bare assignment as an element of a
            // collection initializer.
            var part = new SceneObject($"Row {row}")
            {
                Box.At(0, 100 * row, 100, 100),
                (counters[row] = new CountingGraphic()),
            };
            rows.Add(part);
            if (isCached)
            {
                part.Add(new BitmapCache());
            }
        }

        var list = new SceneObject("List")
        {
            Box.Sized(100, 250),
            new Group { Alpha = 0.5f },
            new Mask(),
            rows,
        };
        Stage.Root.Add(list);
        ColorAt(0, 0);
        // The mask is 250 high and a row 100, so rows 0 and 1 fit fully and row 2 by half.
        // TakeWhile shows that these are the first three, and the sum that no later row was drawn.
        Assert.Equal(
            [1, 1, 1],
            counters.TakeWhile(static counter => counter.Drawn > 0).Select(static counter => counter.Drawn)
        );
        Assert.Equal(3, counters.Sum(static counter => counter.Drawn));

        // Moves the list past the right edge of the picture, which is 1080 wide. The total must
        // stay at 3.
        list.Box.Position = new(2000, 0);
        ColorAt(0, 0);
        Assert.Equal(3, counters.Sum(static counter => counter.Drawn));
    }

    [Fact]
    public void Disabled_graphic_is_not_drawn()
    {
        var shape = new Shape(Filled(SKColors.Red));
        Stage.Root.Add(new SceneObject("Card") { Box.Square(100), new BitmapCache(), shape });
        Assert.Equal(SKColors.Red, ColorAt(540, 960));
        // The shape and the cache share one object here, so disabling a component has to refresh
        // the bitmap just as a change in a child does.
        shape.Enabled = false;
        Assert.Equal(0, ColorAt(540, 960).Alpha);
    }

    [Fact]
    public void Mask_hides_the_parts_of_its_child_objects_that_are_outside_of_it()
    {
        Stage.Root.Add(
            new SceneObject("Window")
            {
                Box.Square(100),
                new Mask(),
                new SceneObject("Big") { Box.Square(300), new Shape(Filled(SKColors.Red)) },
            }
        );
        Assert.Equal(SKColors.Red, ColorAt(540, 960));
        // The child reaches 150 from the center and would cover this pixel, but the mask ends at
        // 50.
        Assert.Equal(0, ColorAt(640, 960).Alpha);
    }

    [Fact]
    public void Graphic_that_throws_while_drawing_is_skipped()
    {
        Stage.Root.Add(
            new SceneObject("Card")
            {
                Box.Square(100),
                new Group { Alpha = 0.99f },
                new BrokenGraphic(),
                new SceneObject("Front") { new Shape(Filled(SKColors.Blue)) },
            }
        );
        // Only the blue channel is compared, because the group leaves the pixel slightly
        // transparent.
        Assert.Equal(255, ColorAt(540, 960).Blue);
        // Forces another drawing although nothing changed. The broken graphic may not report its
        // error a second time.
        Stage.NeedsDrawing = true;
        ColorAt(0, 0);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void Frame_without_changes_is_not_drawn()
    {
        // Draws what is still pending after the setup. The following frame then has no reason to
        // call the drawing callback.
        ColorAt(0, 0);
        var drawn = 0;
        Stage.RunFrame(_ => drawn++);
        Assert.Equal(0, drawn);
    }

    [Fact]
    public void Fading_an_object_with_a_bitmap_cache_does_not_redraw_it()
    {
        var counter = new CountingGraphic();
        var group = new Group();
        Stage.Root.Add(new SceneObject("Popup") { Box.Square(100), group, new BitmapCache(), counter });
        for (var step = 1; step < 6; step++)
        {
            group.Alpha = 0.1f * step;
            ColorAt(0, 0);
        }

        Assert.Equal(1, counter.Drawn);
    }

    /// <summary>Makes a shape blue in the second frame and red again in the third.</summary>
    private sealed class ColorChanger(Shape shape) : Component
    {
        /// <summary>
        /// OnStarted cannot await, so the changes go on by themselves over the next two frames.
        /// </summary>
        protected override void OnStarted() => ChangeColor().Forget();

        private async Task ChangeColor()
        {
            foreach (var color in (SKColor[])[SKColors.Blue, SKColors.Red])
            {
                await Frame.Next();
                shape.Body = Filled(color);
            }
        }
    }

    private sealed class CountingGraphic : Graphic
    {
        public int Drawn { get; private set; }

        protected internal override void Draw(SKCanvas canvas, SKRect box) => Drawn++;
    }

    private sealed class BrokenGraphic : Graphic
    {
        protected internal override void Draw(SKCanvas canvas, SKRect box)
        {
            // Leaves a saved state and a scale of zero behind before it throws. The objects drawn
            // later appear only if the caller restores the canvas.
            canvas.Save();
            canvas.Scale(0);
            throw new InvalidOperationException("no ink");
        }
    }

    private static Body Filled(SKColor color) => new() { Fill = color };

    /// <summary>
    /// Draws before reading, so each call also advances the scene by a frame. Tests that depend on
    /// the number of frames have to count these calls.
    /// </summary>
    private SKColor ColorAt(int x, int y)
    {
        Draw(picture);
        return picture.GetPixel(x, y);
    }
}
