/*
 * Checks object copies, screen sizes, constraints, boxes, delayed calls, masks and canvas
 * coordinates. The copy tests use the small serializable classes at the end, while most others
 * build objects on the stage of the base class. Run lets time pass there, and a test that asserts
 * without calling it expects the effect at once.
 */
using Vex.Core.Data;
using Vex.Core.ObjectConstraints;

namespace Lexora.Toolbox.Tests;

public sealed class ObjectTests : StageTest
{
    [Fact]
    public void Clone_copies_all_fields_without_sharing_references()
    {
        var player = new CrossPromoUserData { LastRequestLevel = 7, AllGifsShownBundleId = ["a"] };
        var copy = player.Clone()!;
        Assert.True(player.Compare(copy));
        Assert.Equal(7, copy.LastRequestLevel);
        // Changing the list of the copy must not reach the original, or the two would still
        // compare as equal.
        copy.AllGifsShownBundleId.Add("b");
        Assert.False(player.Compare(copy));
        Assert.Null(((CrossPromoUserData?)null).Clone());
        // ObjectTests is not marked [Serializable]. The call throws even for null, so the type is
        // checked before the value.
        Assert.Throws<ArgumentException>(() => ((ObjectTests?)null).Clone());
    }

    [Fact]
    public void Clone_preserves_derived_types()
    {
        var shelf = new Shelf { Things = [new Jar { Label = "plum", Grams = 300 }, new Thing { Label = "key" }] };
        var copy = shelf.Clone()!;
        Assert.Equal(300, Assert.IsType<Jar>(copy.Things[0]).Grams);
        Assert.IsType<Thing>(copy.Things[1]);
        Assert.True(shelf.Compare(copy));
        ((Jar)copy.Things[0]).Grams = 200;
        // Grams exists only in Jar, so Compare has to look at the fields of the actual type and
        // not just those of Thing.
        Assert.False(shelf.Compare(copy));
        // The element is declared as Thing here, and the clone is a Jar nevertheless.
        Assert.IsType<Jar>(shelf.Things[0].Clone());
    }

    [Fact]
    public void Screen_dimensions_depend_on_the_orientation()
    {
        Stage.Resize(1600, 800);
        ScreenUtil.Initialize(Stage, Orientation.Portrait);
        // In portrait the UI height is fixed at 1920 and the width follows from the aspect: 1920 *
        // 2 = 3840. In landscape the width is 1920 and the height 1920 / 2 = 960. World units are
        // UI units divided by 100.
        Assert.Equal(
            (2, new(38.4f, 19.2f), new(3840, 1920), new(1600, 800)),
            (ScreenUtil.Aspect, ScreenUtil.WorldDimensions, ScreenUtil.UIDimensions, ScreenUtil.ScreenDimensions)
        );
        ScreenUtil.Initialize(Stage, Orientation.Landscape);
        Assert.Equal(new(1920, 960), ScreenUtil.UIDimensions);
    }

    [Fact]
    public void VexActiveConstraint_activates_its_object_only_while_the_source_is_enabled()
    {
        var source = new VexConstraintSource();
        var other = new VexConstraintSource();
        var constraint = new VexActiveConstraint { Source = source };
        var follower = new SceneObject("Follower") { constraint };
        Stage.Open(new("Scene") { source, other, follower });
        Run();
        // The follower reacts to the event of the source at once, without a frame in between.
        source.Enabled = false;
        Assert.False(follower.Active);
        source.Enabled = true;
        Assert.True(follower.Active);

        constraint.SetSource(other);
        // After SetSource the old source no longer has a say.
        source.Enabled = false;
        Assert.True(follower.Active);
        other.Enabled = false;
        Assert.False(follower.Active);

        follower.DestroyNow();
        // Destroying the follower removes its handler. Otherwise the source would go on calling a
        // destroyed object.
        Assert.Null(other.OnActiveChanged);
    }

    [Fact]
    public void Jump_animation_ends_at_the_given_canvas_position_regardless_of_the_parent()
    {
        var jumper = new SceneObject("Jumper") { Box.Square(50) };
        Stage.Open(
            new("Scene")
            {
                new SceneObject("Parent") { Box.Sized(400, 400, x: 100, y: 200), jumper },
            }
        );
        Run();
        // Up is -Y because Y grows downwards. The target is a canvas position, so the parent's
        // offset of (100, 200) must not be added to it.
        jumper.Box.DOVectorJump(new(300, 400), -Vector2.UnitY, 90, 0.2f);
        Run(0.3);
        Assert.Equal(new(300, 400), jumper.Box.CenteredWorldPosition());
    }

    [Fact]
    public void Moving_one_edge_of_a_box_does_not_move_the_other_edges()
    {
        var box = Box.Stretch(10, 20, 30, 40);
        box.SetLeft(50);
        box.SetTop(0);
        var expected = Box.Stretch(50, 0, 30, 40);
        Assert.Equal((expected.Size, expected.Position), (box.Size, box.Position));
    }

    [Fact]
    public void Delayed_call_waits_at_least_one_frame_and_pauses_with_the_game()
    {
        DelayedCallsManager.WaitForSeconds(() => Received.Add("0 s"), 0);
        DelayedCallsManager.WaitForSeconds(() => Received.Add("1 s"), 1);
        // The condition holds once "0 s" and "1 s" are in the list, so this entry comes third.
        DelayedCallsManager.WaitUntil(() => Received.Count == 2, () => Received.Add("two told"));
        DelayedCallsManager.WaitForSeconds(() => Received.Add("stopped"), 0.5f).Stop();
        Assert.Empty(Received);

        Run();
        Assert.Equal(["0 s"], Received);

        // Two seconds pass with the game paused, and the call due after 1 s still waits.
        Clock.Scale = 0;
        Run(2);
        Assert.Equal(["0 s"], Received);

        Clock.Scale = 1;
        // 1.1 s would also be enough for the call with 0.5 s, so its absence shows that Stop
        // worked.
        Run(1.1);
        Assert.Equal(["0 s", "1 s", "two told"], Received);
    }

    [Fact]
    public void Graphics_can_be_excluded_from_masks_and_included_again()
    {
        var masked = new Shape
        {
            Stencil = new() { Within = 1, Marks = 2 },
        };
        var mask = new Shape { Stencil = new() { Marks = 1 } };
        var group = new SceneObject
        {
            masked,
            new SceneObject { mask },
        };
        group.SetAllUnmaskable();
        // Within is cleared, which frees the shape from its mask, while Marks stays, so it can
        // still mask others.
        Assert.Equal((new Stencil { Marks = 2 }, new Stencil { Marks = 1 }), (masked.Stencil, mask.Stencil));

        group.SetAllMaskable();
        // The earlier Within value of 1 comes back, so it was remembered and not just set to a
        // default.
        Assert.Equal(new Stencil { Within = 1, Marks = 2 }, masked.Stencil);
    }

    [Fact]
    public void Canvas_position_can_be_converted_to_window_pixels_or_to_another_canvas()
    {
        Stage.Resize(1080, 960);
        var half = Box.At(0, 0, 540, 960);
        Stage.Root.Add(
            new SceneObject
            {
                Box.Canvas(),
                new SceneObject { half },
            }
        );

        // The window is 960 high, so the canvas center at Y 960 lands on pixel 480. With centered
        // set, positions count from the middle of the window.
        Assert.Equal(
            (new(540, 480), Vector2.Zero),
            (Stage.WorldToScreen(new(540, 960)), Stage.WorldToScreen(new(540, 960), centered: true))
        );
        Assert.Equal(half.CanvasCenter, Stage.WorldToCanvas(new(540, 960), half));
        Assert.Equal(half.CanvasRect.Top, Stage.WorldToCanvas(Vector2.Zero, half).Y, 0.01f);
    }

    [Serializable]
    private class Thing
    {
        public string Label = "";
    }

    [Serializable]
    private sealed class Jar : Thing
    {
        public int Grams;
    }

    [Serializable]
    private sealed class Shelf
    {
        /// <summary>
        /// The list is declared with the base type, so a copy that went by declared types would
        /// lose the Jar fields.
        /// </summary>
        public List<Thing> Things = [];
    }
}
