/*
 * Checks where boxes end up on the canvas, alone, below moving parents and inside Stack and Grid,
 * and when layout components are arranged. Expected values are canvas coordinates, in which y
 * grows downward, while the y of a box position grows upward. The canvas of the test stage is 1080
 * × 1920, so its center is at (540, 960). Layouts take effect when a frame runs, so these tests
 * call Run before they read positions.
 */
using System.Numerics;

namespace Lexora.Engine.Tests;

public sealed class LayoutTests : StageTest
{
    [Fact]
    public void Boxes_follow_their_anchors_when_the_window_is_resized()
    {
        var corner = new SceneObject("Corner")
        {
            new Box
            {
                Anchor = Anchor.TopRight,
                Position = new(-24, -30),
                Size = new(220, 72),
            },
        };
        var inner = new SceneObject("Inner") { Box.Stretch(left: 72) };
        corner.Add(inner);
        Stage.Root.Add(corner);

        // The right side is 1080 - 24 = 1056 and the left one 1056 - 220 = 836. The inner box
        // fills its parent except for 72 on the left, so it starts at 908.
        Assert.Equal((836f, 30f, 1056f, 102f), Sides(corner));
        Assert.Equal((908f, 30f, 1056f, 102f), Sides(inner));

        // At half the height the scale is 0.5, so the window shows 1080 / 0.5 = 2160 units of
        // width. The additional 1080 are split between both sides: the right edge is at 1620, the
        // box ends at 1620 - 24 = 1596, and x = 0 is at pixel 270.
        Stage.Resize(1080, 960);
        Assert.Equal(0.5f, Stage.PixelScale);
        Assert.Equal((1376f, 30f, 1596f, 102f), Sides(corner));
        Assert.Equal(new Vector2(0, 0), Stage.ToCanvas(new(270, 0)));
    }

    [Fact]
    public void Object_keeps_its_screen_position_when_it_moves_to_another_parent()
    {
        var left = new SceneObject("Left") { Box.Sized(300, 300, x: -200, y: 100) };
        var right = new SceneObject("Right") { Box.Sized(100, 100, x: 250, y: -40) };
        var tile = new SceneObject("Tile") { Box.Sized(40, 40, Anchor.TopLeft, 10, -10) };
        Stage.Root.Add(left);
        Stage.Root.Add(right);
        left.Add(tile);
        var before = Sides(tile);

        tile.SetParent(right);
        Assert.Equal(before, Sides(tile));

        // The first move rewrote the tile's position relative to the right box. Without keepPlace
        // that position is applied unchanged to the left box, so the tile appears elsewhere.
        tile.SetParent(left, keepPlace: false);
        Assert.NotEqual(before, Sides(tile));
    }

    [Fact]
    public void Points_are_converted_between_the_canvas_and_a_scaled_and_rotated_box()
    {
        var box = Box.Sized(200, 100, x: 50, y: 20);
        box.Scale = new(2);
        box.Rotation = 90;
        Stage.Root.Add(new SceneObject("Turned") { box });

        // The box is rotated by 90° clockwise, so its upward direction points to the right on the screen.
        var point = box.ToCanvas(new(0, 10));
        // The center of the box is at (540 + 50, 960 - 20) = (590, 940), and the 10 units upward
        // become 20 to the right by the scale of 2.
        Assert.Equal(610, point.X, 2);
        Assert.Equal(940, point.Y, 2);
        Assert.Equal(10, box.ToLocal(point).Y, 3);
        // Scaled to 400 × 200 and turned by 90°, the box reaches 100 to each side and 200 up and
        // down from its center.
        Assert.True(box.Contains(new(590 + 99, 940 + 199)));
        Assert.False(box.Contains(new(590 + 101, 940)));
    }

    [Fact]
    public void Stack_layout_centers_its_active_children()
    {
        var row = new SceneObject("Row")
        {
            Box.Sized(400, 50),
            new Stack { Spacing = 10 },
        };
        for (var i = 0; i < 3; i++)
        {
            row.Add(new SceneObject($"{i}") { Box.Square(50) });
        }

        Stage.Root.Add(row);
        Run();
        // Three boxes and two gaps take 170, so the row starts at 540 - 85 = 455. With only two
        // active boxes it takes 110 and starts at 485.
        Assert.Equal([455, 515, 575], row.Children.Select(child => child.Box.CanvasRect.Left));

        row.Children[1].Active = false;
        Run();
        Assert.Equal([485, 545], row.Children.Where(child => child.Active).Select(child => child.Box.CanvasRect.Left));
    }

    [Fact]
    public void Grid_layout_centers_an_incomplete_row()
    {
        var grid = new SceneObject("Grid")
        {
            Box.Sized(300, 10, Anchor.TopLeft),
            new Grid
            {
                Columns = 2,
                Spacing = new(10, 20),
                Padding = new(30, 5, 0, 15),
                FitsContent = true,
            },
        };
        for (var i = 0; i < 3; i++)
        {
            grid.Add(new SceneObject { i == 0 ? Box.Sized(100, 40) : Box.Square(20) });
        }

        Stage.Root.Add(grid);
        Run();

        // The cells are 100 × 40. The first row starts at x = 60, and the incomplete last row is centered below it.
        Assert.Equal(120, grid.Box.Height);
        Assert.Equal([(60, 5, 160, 45), (210, 15, 230, 35), (155, 75, 175, 95)], grid.Children.Select(Sides));
    }

    /// <summary>
    /// The padding leaves 250 - 30 - 10 = 210, of which the child needs 20. The remaining 190 are
    /// multiplied by the alignment: 30 + 0.5 × 190 = 125.
    /// </summary>
    [Theory]
    [InlineData(0, 30)]
    [InlineData(0.5f, 125)]
    [InlineData(1, 220)]
    public void Stack_layout_aligns_its_children_within_its_padding(float align, float left)
    {
        var row = new SceneObject("Row")
        {
            Box.Sized(250, 50, Anchor.TopLeft),
            new Stack { Align = align, Padding = new(30, 0, 10, 20) },
            new SceneObject { Box.Square(20) },
        };
        Stage.Root.Add(row);
        Run();

        Assert.Equal((left, 5, left + 20, 25), Sides(row.Children[0]));
    }

    [Fact]
    public void Exception_in_a_layout_component_is_logged()
    {
        var failing = new TestLayout { Fails = true };
        Stage.Root.Add(new SceneObject { failing });
        Run();
        Assert.Contains("broken", Assert.Single(TakeErrors()));
        // The failed layout must not be repeated within the run, or it would log the same error
        // again. The count includes failed calls because it is raised before the exception.
        Assert.Equal(1, failing.ArrangeCount);
    }

    [Fact]
    public void Disabled_layout_component_arranges_its_children_only_after_it_is_enabled()
    {
        var disabled = new TestLayout();
        Stage.Root.Add(new SceneObject { disabled });
        disabled.Enabled = false;
        Run();
        Assert.Equal(0, disabled.ArrangeCount);

        // Enabling must request the layout by itself, as nothing else changes between the two
        // runs.
        disabled.Enabled = true;
        Run();
        Assert.Equal(1, disabled.ArrangeCount);
    }

    private sealed class TestLayout : LayoutGroup
    {
        public bool Fails { get; init; }

        public int ArrangeCount { get; private set; }

        public override void Arrange()
        {
            ArrangeCount++;
            if (Fails)
            {
                throw new InvalidOperationException("broken");
            }
        }
    }

    private static (float Left, float Top, float Right, float Bottom) Sides(SceneObject sceneObject)
    {
        var rect = sceneObject.Box.CanvasRect;
        return (rect.Left, rect.Top, rect.Right, rect.Bottom);
    }
}
