/*
 * Drives a scroll view through simulated pointer and wheel input and checks its offset or the
 * canvas positions of its content. The constructor adds the view and its ten rows to the stage and
 * runs it once, so every test starts from a finished layout. Tests then alternate input with Run,
 * which lets the stage process it. The rows total 1000 in a view of 400, so offsets range from 0
 * to 600.
 */
using System.Numerics;

namespace Lexora.Engine.Tests;

/// <summary>Tests a scroll view with a height of 400 that contains ten rows with a height of 100 each.</summary>
public sealed class ScrollViewTests : StageTest
{
    private static readonly Vector2 Center = new(540, 960);

    private readonly ScrollView view = new();
    private readonly SceneObject rows = new("Rows")
    {
        new Stack
        {
            IsVertical = true,
            FitsContent = true,
            Align = 0,
        },
    };

    public ScrollViewTests()
    {
        for (var row = 0; row < 10; row++)
        {
            AddRow();
        }

        Stage.Root.Add(new("View") { Box.Square(400), view, rows });
        Run();
    }

    [Fact]
    public void Scroll_view_content_follows_the_pointer_and_stays_where_it_is_released()
    {
        Stage.Pointer.Press(Center);
        // Dragging up by 150 raises the offset by 150. The pointer then rests for 0.2 seconds, so
        // the release does not throw the content.
        Move(-150);
        Run(0.2);
        Stage.Pointer.Release(Center + new Vector2(0, -150));
        Run(1);
        Assert.Equal(150, view.Offset, 1);
        Assert.Equal(960 - 200 - 150, rows.Box.CanvasRect.Top, 1);
    }

    [Theory]
    [InlineData(-10, 150, 500)]
    [InlineData(-60, 599, 600)]
    [InlineData(10, 0, 0)]
    public void Released_scroll_view_keeps_moving_and_stops_at_the_ends_of_its_content(float step, float min, float max)
    {
        Stage.Pointer.Press(Center);
        for (var move = 1; move < 7; move++)
        {
            Move(step * move);
        }

        var thrown = view.Offset;
        Stage.Pointer.Release(Center + new Vector2(0, 6 * step));
        Run(0.05);
        // A positive step pulls the content beyond its start, from where it springs back, so only
        // the upward throws must have moved on after the release.
        Assert.True(step > 0 || view.Offset > thrown);
        Run(3);
        Assert.InRange(view.Offset, min, max);
    }

    [Fact]
    public void Scroll_view_content_pulled_beyond_its_end_springs_back()
    {
        Stage.Pointer.Press(Center);
        Move(200);
        // The content gives way by less than the 200 the pointer moved.
        Assert.InRange(view.Offset, -150, -50);
        Stage.Pointer.Cancel();
        Run(1);
        Assert.Equal(0, view.Offset);
    }

    [Fact]
    public void Mouse_wheel_scrolls_up_and_down()
    {
        Scroll(-1);
        Scroll(-1);
        // Each wheel step of 1 scrolls by 180, and the upward scroll of 9 below is cut off at 0.
        Assert.Equal(360, view.Offset);
        Scroll(9);
        Assert.Equal(0, view.Offset);
    }

    [Fact]
    public void Centered_row_of_a_scroll_view_stays_centered_while_rows_are_added()
    {
        view.Center(rows.Children[5], seconds: 0.3f);
        Run(1);
        Assert.Equal(960, rows.Children[5].Box.CanvasPosition.Y, 1);

        AddRow().MoveToBack();
        Run();
        // The new first row shifts the centered one from index 5 to 6, so the offset must grow by
        // 100 to keep it in place.
        Assert.Equal(960, rows.Children[6].Box.CanvasPosition.Y, 1);

        view.Center(rows.Children[10]);
        // Centering the last of eleven rows would need an offset of 1050 - 200 = 850, which is
        // limited to 1100 - 400 = 700.
        Assert.Equal(view.MaxOffset, view.Offset);
    }

    [Fact]
    public void Scroll_view_does_not_scroll_if_its_whole_content_is_visible()
    {
        // Three rows take up 300 of the 400, which leaves nothing to scroll.
        while (rows.Children.Count > 3)
        {
            rows.Children[0].DestroyNow();
        }

        view.ScrollTo(900);
        Run();
        Stage.Pointer.Press(Center);
        Move(-100);
        Assert.Equal(0, view.Offset);
    }

    [Fact]
    public void Horizontal_scroll_view_scrolls_sideways()
    {
        var path = new ScrollView { IsVertical = false };
        var strip = new SceneObject("Strip")
        {
            new Stack { FitsContent = true, Align = 0 },
        };
        for (var node = 0; node < 10; node++)
        {
            strip.Add(new SceneObject("Node") { Box.Square(180) });
        }

        Stage.Root.Add(new("Path") { Box.Sized(1080, 200), path, strip });
        path.Center(strip.Children[4]);
        Run();
        // Node 4 has its middle at 4 * 180 + 90 = 810 in the strip, so centering it takes an
        // offset of 270, within the limit of 1800 - 1080 = 720.
        Assert.Equal(540, strip.Children[4].Box.CanvasPosition.X, 1);

        Stage.Pointer.Press(Center);
        Stage.Pointer.Move(Center + new Vector2(90, 0));
        Run(0.2);
        Stage.Pointer.Release(Center + new Vector2(90, 0));
        Run();
        Assert.Equal(630, strip.Children[4].Box.CanvasPosition.X, 1);
    }

    /// <summary>
    /// The distance counts from the center and not from the previous move, so repeated calls must
    /// pass growing values to keep dragging.
    /// </summary>
    private void Move(float distance)
    {
        Stage.Pointer.Move(Center + new Vector2(0, distance));
        Run();
    }

    private void Scroll(float amount)
    {
        Stage.Pointer.Scroll(Center, amount);
        Run(0.3);
    }

    private SceneObject AddRow()
    {
        var row = new SceneObject("Row") { Box.Sized(400, 100) };
        rows.Add(row);
        return row;
    }
}
