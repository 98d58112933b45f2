/*
 * Drives the pointer, the keyboard selection and the back key of a stage by hand and checks which
 * objects hear of it. Press, Drag and Add build the usual gestures and tiles; the tiles write
 * lines such as "one drag 740" to the shared Received list. Pointer calls are queued and take
 * effect when Run advances a frame, so several calls before one Run form a quick gesture. Blocker
 * holds gestures back for a later replay, and a Group with BlocksPointer off stands for an object
 * that is still moving into place.
 */
using System.Numerics;
using Vex.SystemBack;

namespace Lexora.Engine.Tests;

public sealed class PointerTests : StageTest
{
    /// <summary>
    /// The middle of the stage of 1080 by 1920, where an object without a position lies. Pointer
    /// positions count from the top left corner, so a drag to an offset of 200 is recorded as 740.
    /// </summary>
    private static readonly Vector2 Center = new(540, 960);

    [Fact]
    public void Press_goes_to_the_topmost_object_and_stays_with_it_until_released()
    {
        Add("below");
        Add("above");
        Stage.Pointer.Press(Center);
        Stage.Pointer.Move(new(-500, 90));
        Stage.Pointer.Move(new(-600, 90));
        Stage.Pointer.Release(new(-600, 90));
        Run();

        // The two moves arrive in the same frame and are reported as one, with the latest
        // position. The release goes to the pressed tile although the pointer is far outside of
        // it, but it is no click.
        Assert.Equal(["above down", "above drag -600", "above up"], Received);
    }

    [Fact]
    public void Press_and_release_on_the_same_object_count_as_a_click()
    {
        Add("button");
        Stage.Pointer.Press(Center);
        Stage.Pointer.Release(Center);
        Run();

        Assert.Equal(["button down", "button up", "button click"], Received);
    }

    [Fact]
    public void Object_group_can_let_the_pointer_through_or_block_it()
    {
        Add("below");
        var above = Add("above");
        var group = above.Add(new Group { BlocksPointer = false });
        // Three presses, but only two of them leave lines. The first passes through to the object
        // below, the second is swallowed by an object that blocks without being interactable, and
        // the third reaches the upper object.
        Press();
        group.BlocksPointer = true;
        group.Interactable = false;
        Press();
        group.Interactable = true;
        Press();

        Assert.Equal(["below down", "below up", "below click", "above down", "above up", "above click"], Received);
    }

    [Fact]
    public void Object_with_a_higher_drawing_order_receives_the_pointer_first()
    {
        // Added first, this tile would lie under the other one if its order did not lift it.
        Add("low").Add(new Group { Order = 5 });
        Add("high");
        Press();
        Assert.Equal("low down", Received[0]);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 1)]
    public void Object_scaled_to_zero_cannot_be_pressed(float x, float y)
    {
        Add("below");
        // A scale of zero on one axis is enough: the object then has no area, and a pointer
        // position cannot be converted back into its coordinates.
        Add("gone").Box.Scale = new(x, y);
        Press();
        Assert.Equal("below down", Received[0]);
    }

    [Fact]
    public void Input_stays_blocked_until_every_component_that_blocked_it_has_released_it()
    {
        Add("tile");
        Stage.Pointer.Blocker.Block("reveal");
        Stage.Pointer.Blocker.Block("popup");
        // Blocks are kept by the name of their holder, so releasing one of them leaves the other
        // in force.
        Stage.Pointer.Blocker.Release("popup");
        Press();
        Assert.Empty(Received);

        Stage.Pointer.Blocker.Release("reveal");
        Press();
        Assert.NotEmpty(Received);
    }

    [Theory]
    [InlineData("held", "tile down, tile drag 700, tile up")]
    [InlineData("let go", "")]
    [InlineData("covered", "")]
    public void Drag_made_while_input_is_blocked_is_replayed_unless_dropped_on_nothing_or_covered(
        string what,
        string expected
    )
    {
        // The press is queued in each of the cases. Held, it is replayed with its latest position;
        // let go at 700, where no object lies, it is dropped; covered by a popup that was added
        // meanwhile, it does not reach the tile.
        Add("tile");
        Stage.Pointer.Blocker.Block("reveal");
        Stage.Pointer.Press(Center);
        Run();
        Stage.Pointer.Move(new(700, 960));
        Run();
        if (what == "let go")
        {
            Stage.Pointer.Release(new(700, 960));
            Run();
        }
        else if (what == "covered")
        {
            Add("popup");
        }

        Assert.Empty(Received);
        Stage.Pointer.Blocker.Release("reveal");
        // Zero asks for a frame at once, because a queued press waits for its replay. Null means
        // that the drag was already discarded. The covered press still asks for a frame, since the
        // popup is only noticed during the replay.
        Assert.Equal(what == "let go" ? null : 0, Stage.UntilNextFrame(drawn: false));
        Run();
        Stage.Pointer.Release(new(700, 960));
        Run();
        Assert.Equal(expected, string.Join(", ", Received));
    }

    [Fact]
    public void Drag_queued_while_input_is_blocked_can_move_an_object_that_arrived_after_the_press()
    {
        var tile = Add("tile");
        // At the time of the press the pointer passes through the tile, so the gesture starts on
        // nothing. The object is looked up again at the replay, when the tile blocks the pointer.
        tile.Add(new Group { BlocksPointer = false });
        // Gives the drag something to be dropped on at 540 + 160 = 700. A queued drag that ends on
        // nothing would be discarded.
        Add("target").Box.Position = new(160, 0);
        Stage.Pointer.Blocker.Block("reveal");
        Stage.Pointer.Press(Center);
        Stage.Pointer.Move(new(700, 960));
        Stage.Pointer.Release(new(700, 960));
        Run();

        tile.Group!.BlocksPointer = true;
        Stage.Pointer.Blocker.Release("reveal");
        Run();
        Assert.Equal("tile down, tile drag 700, tile up", string.Join(", ", Received));
    }

    [Fact]
    public void Drop_onto_a_moving_object_waits_until_it_arrives()
    {
        foreach (var (place, name) in ((int, string)[])[(0, "one"), (200, "two"), (400, "three")])
        {
            Add(name).Box.Position = new(place, 0);
        }

        Drag(0, 200);
        var arriving = SetArriving("two");
        // The dragged tile moves along and lets the pointer through, so that the object under the
        // drop is found instead of the tile itself.
        Find("three").Get<TestTile>()!.FollowsPointer = true;
        Received.Clear();

        Drag(400, 200);
        // The press and the drag go through at once, but the release is held back while the object
        // at the drop is still moving.
        Assert.Equal(["three down", "three drag 740"], Received);

        arriving.BlocksPointer = true;
        Run();
        Assert.Equal(["three down", "three drag 740", "three up"], Received);
    }

    [Fact]
    public void Quick_drags_are_applied_in_their_order_if_the_first_one_has_to_wait()
    {
        foreach (var (place, name) in ((int, string)[])[(0, "one"), (200, "two"), (400, "three")])
        {
            Add(name).Box.Position = new(place, 0);
        }

        Drag(0, 200);
        // The object at the start of the first drag is still on its way, so that drag has to wait.
        // The second drag could start right away, but it is held back as well to keep the order.
        var arriving = SetArriving("one");
        Received.Clear();
        Drag(0, 200);
        Drag(400, 200);
        Assert.Empty(Received);

        arriving.BlocksPointer = true;
        Run();
        // Looks at the first three lines only, since the second drag may or may not follow within
        // the same frame. It gets another 0.1 seconds to arrive.
        Assert.Equal(["one down", "one drag 740", "one up"], Received.Take(3));
        Run(0.1);
        Assert.Equal(["three down", "three drag 740", "three up"], Received.Skip(3));
    }

    [Theory]
    [InlineData(400, 2)]
    [InlineData(20, 1)] // The player repeats a drag that seems to have no effect.
    public void Queued_drags_to_the_same_target_are_both_replayed_only_if_they_start_at_different_objects(
        int start,
        int count
    )
    {
        foreach (var (place, name) in ((int, string)[])[(0, "one"), (200, "two"), (400, "three")])
        {
            Add(name).Box.Position = new(place, 0);
        }

        // The first drag is made while its object lets the pointer through, and the second after
        // the object has arrived. A start at 20 still hits "one", which reaches 50 from the
        // center, so both drags mean the same object and count once.
        var arriving = SetArriving("one");
        Stage.Pointer.Blocker.Block("reveal");
        Drag(0, 200);
        arriving.BlocksPointer = true;
        Drag(start, 200);
        Stage.Pointer.Blocker.Release("reveal");
        Run(0.1);
        Assert.Equal(count, Received.Count(static line => line.EndsWith("up")));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // The player repeats a drag that seems to have no effect.
    public void Drag_onto_a_moving_object_during_blocked_input_is_performed_once_afterwards(int times)
    {
        foreach (var (place, name) in ((int, string)[])[(0, "one"), (200, "two"), (400, "three")])
        {
            Add(name).Box.Position = new(place, 0);
        }

        Drag(0, 200);
        var arriving = SetArriving("two");
        Stage.Pointer.Blocker.Block("reveal");
        Received.Clear();
        for (var time = 0; time < times; time++)
        {
            Drag(400, 200);
        }

        // The object arrives before the block is released. The waiting drop and the replay after
        // the block must not lead to two runs of the same drag, so three lines are expected for
        // one attempt and for two.
        arriving.BlocksPointer = true;
        Stage.Pointer.Blocker.Release("reveal");
        Run(0.1);
        Assert.Equal(["three down", "three drag 740", "three up"], Received);
    }

    [Fact]
    public void List_in_a_popup_can_be_scrolled_while_earlier_drags_are_queued()
    {
        Add("one");
        Add("two").Box.Position = new(200, 0);
        Stage.Pointer.Blocker.Block("reveal");
        Drag(0, 200);
        Stage.Root.Add(
            new SceneObject("List")
            {
                Box.Square(100, y: 300),
                new Group { IgnoresBlocker = true },
                new List(Received),
            }
        );
        // Boxes count y upwards, while pointer positions count it downwards, so a box at y 300 is
        // found at Center minus 300. The move of 40 is long enough to become a drag.
        Stage.Pointer.Press(Center - new Vector2(0, 300));
        Stage.Pointer.Move(Center - new Vector2(0, 340));
        Run();
        // The list ignores the blocker, so its drag has to start now instead of queuing behind the
        // earlier one.
        Assert.Equal(["list begins", "list drags"], Received);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pointer_that_leaves_the_window_keeps_its_last_position(bool isCanceled)
    {
        Stage.Pointer.Move(Center);
        if (isCanceled)
        {
            Stage.Pointer.Cancel();
        }
        else
        {
            Stage.Pointer.Leave();
        }

        // The move and the departure fall into one frame, and the position of the move must still
        // be kept.
        Run();
        Assert.Equal(Center, Stage.Pointer.Position);
    }

    [Theory]
    [InlineData(0.25, 0, true)]
    [InlineData(0.35, 0, false)]
    [InlineData(0.25, 60, false)]
    public void Second_press_of_a_double_click_is_marked_as_stray_if_it_hits_another_object(
        double pause,
        float distance,
        bool isStray
    )
    {
        var below = new Counter();
        Stage.Root.Add(new SceneObject("Below") { Box.Square(200), below });
        var above = Add("above");
        // The first press goes to the upper object, which then disappears, as a dialog does when
        // its button is clicked. The second press would hit the object below without the player
        // meaning it.
        Press();
        Assert.False(below.IsStray);
        above.Active = false;
        // Press has already run one frame of 1/60 seconds, so this makes the time between the two
        // presses equal to the pause.
        Run(pause - 1 / 60.0);
        Press(Center + new Vector2(distance, 0));
        // The press count is 1 even for a stray press, because this object was not pressed before.
        // The distance of 60 is still on the same object, which reaches 100, so only the distance
        // makes the press deliberate.
        Assert.Equal((1, isStray), (below.Presses, below.IsStray));
    }

    [Fact]
    public void Further_presses_of_a_quick_series_are_stray_for_almost_a_second()
    {
        var below = new Counter();
        Stage.Root.Add(new SceneObject("Below") { Box.Square(200), below });
        var above = Add("above");
        Press();
        above.Active = false;
        var areStray = new List<bool>();
        for (var press = 0; press < 5; press++)
        {
            // With the frame inside Press, the presses come about 0.27 seconds apart: at 0.27,
            // 0.53, 0.80, 1.07 and 1.33 after the first. The third is still stray and the fourth
            // is not.
            Run(0.25);
            Press();
            areStray.Add(below.IsStray);
        }

        Assert.Equal([true, true, true, false, false], areStray);
    }

    [Fact]
    public void Object_that_ignores_input_blocking_can_be_pressed_while_input_is_blocked()
    {
        Add("tile");
        Add("message").Add(new Group { IgnoresBlocker = true });
        Stage.Pointer.Blocker.Block("reveal");

        Press();

        Assert.Equal("message down", Received[0]);
    }

    [Fact]
    public void Input_restricted_to_one_object_does_not_reach_others()
    {
        var named = Add("named");
        // The label lies on top and catches the pointer itself. As a child of the permitted object
        // it must pass the press on instead of being shut out.
        named.Add(new SceneObject("Label") { new Shape { BlocksPointer = true } });
        Add("other").Box.Position = new(300, 0);
        VexInputModule.Instance.RestrictInput(named);
        Press(Center + new Vector2(300, 0));
        Press();
        Assert.Equal(["named down", "named up", "named click"], Received);

        VexInputModule.Instance.ResetRestriction();
        Press(Center + new Vector2(300, 0));
        // The three lines before belong to "named", so this is the first one after the restriction
        // ended.
        Assert.Equal("other down", Received[3]);
    }

    [Fact]
    public void Hover_is_reported_but_not_shown_for_touch_or_restricted_input()
    {
        var watched = new SceneObject("Watched") { Box.Square(100), new HoverRecorder(Received) };
        Stage.Root.Add(watched);
        var named = Add("named");
        named.Box.Position = new(300, 0);
        VexInputModule.Instance.RestrictInput(named);
        Stage.Pointer.Move(Center);
        Run();
        // The pointer is over the object and "enters" is recorded, yet nothing may light up while
        // input is restricted to another object.
        Assert.False(Stage.Pointer.ShowsHoverOn(watched) || Stage.Pointer.ShowsHand);

        VexInputModule.Instance.ResetRestriction();
        // No frame runs in between, so the answer has to follow the restriction at once instead of
        // being stored when the pointer entered.
        Assert.True(Stage.Pointer.ShowsHoverOn(watched) && Stage.Pointer.ShowsHand);
        Stage.Pointer.IsTouch = true;
        Assert.False(Stage.Pointer.ShowsHoverOn(watched));
        // Moves to the corner at (0, 0), away from the object. Touch hides the highlight, but the
        // departure is still reported.
        Stage.Pointer.Move(default);
        Run();
        Assert.Equal(["enters", "leaves"], Received);
    }

    [Fact]
    public void Press_that_started_on_a_blocked_object_can_slide_onto_one_that_accepts_input()
    {
        VexInputModule.Instance.RestrictInput(Add("named"));
        // The press begins on empty ground and gives no line. The tile gets its "down" when the
        // pointer slides onto it, and from then on the press counts as its own, including the
        // click.
        Stage.Pointer.Press(new(90, 90));
        Run();
        Stage.Pointer.Move(Center);
        Run();
        Stage.Pointer.Release(Center);
        Run();
        Assert.Equal(["named down", "named up", "named click"], Received);
    }

    [Fact]
    public void Press_is_canceled_when_the_window_loses_the_focus()
    {
        Add("tile");
        Stage.Pointer.Press(Center);
        Run();
        Stage.NotifyFocus(false);
        // The release comes after the press was already lost, so it may add neither "up" nor
        // "click".
        Stage.Pointer.Release(Center);
        Run();
        Assert.Equal(["tile down", "tile lost"], Received);
    }

    [Theory]
    [InlineData(false, "tile down", "tile lost")]
    [InlineData(true, "tile down")]
    public void Press_is_canceled_when_its_object_is_deactivated_or_destroyed(
        bool isDestroyed,
        params string[] received
    )
    {
        var tile = Add("tile");
        // Lies under the pointer once the tile is gone, and must not inherit the press.
        Add("below").MoveToBack();
        Stage.Pointer.Press(Center);
        Run();
        if (isDestroyed)
        {
            tile.DestroyNow();
        }
        else
        {
            // The tile is back under the pointer before the next frame, but the old press may not
            // continue. A deactivated tile is told of the loss, while a destroyed one gets no more
            // calls.
            tile.Active = false;
            tile.Active = true;
        }

        Stage.Pointer.Move(Center);
        Stage.Pointer.Release(Center);
        Run();
        Assert.Equal(received, Received);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Button_is_notified_that_the_pointer_left_even_if_the_child_under_it_was_removed(bool isDestroyed)
    {
        // The pointer touches this child, while the handlers sit on its parent. When the child
        // vanishes, the parent must still learn that the press is lost and, later, that the
        // pointer has left.
        var sign = new SceneObject("Sign") { new Shape { BlocksPointer = true } };
        Stage.Root.Add(
            new SceneObject("Button")
            {
                Box.Square(100),
                new HoverRecorder(Received),
                new TestButton("button", Received),
                sign,
            }
        );
        Stage.Pointer.Move(Center);
        Stage.Pointer.Press(Center);
        Run();
        if (isDestroyed)
        {
            sign.DestroyNow();
        }
        else
        {
            sign.Active = false;
        }

        Stage.Pointer.Leave();
        Run();
        Assert.Equal(["enters", "button down", "button lost", "leaves"], Received);
    }

    [Fact]
    public void Pressed_object_is_notified_of_the_release_even_if_it_was_disabled_during_the_press()
    {
        var group = Add("tile").Add(new Group());
        Stage.Pointer.Press(Center);
        Run();
        // Disabling during the press takes away the click but not the "up", without which the
        // object would remain in its pressed state.
        group.Interactable = false;
        Stage.Pointer.Release(Center);
        Run();
        Assert.Equal(["tile down", "tile up"], Received);
    }

    [Fact]
    public void Part_of_an_object_that_is_hidden_by_a_mask_cannot_be_pressed()
    {
        // The mask shows only the middle 50 of the list.
        Stage.Root.Add(
            new SceneObject("Window")
            {
                Box.Square(50),
                new Mask(),
                new SceneObject("List") { Box.Square(200), new TestTile("list", Received) },
            }
        );
        // Here the mask works the other way round and removes the middle 50 from the dark area,
        // although it lies on top. A press at the center therefore falls through to the list, and
        // one 80 beside it hits the dark area.
        Stage.Root.Add(
            new SceneObject("Lesson")
            {
                new Mask { CutsOut = true },
                Box.Square(50),
                new SceneObject("Dark") { Box.Square(400), new TestTile("dark", Received) },
            }
        );
        Press();
        Press(Center + new Vector2(80, 0));
        Assert.Equal(["list down", "list up", "list click", "dark down", "dark up", "dark click"], Received);
    }

    [Fact]
    public void Child_with_a_higher_drawing_order_can_be_pressed_outside_of_its_parents_mask()
    {
        // An order of its own lifts the row out of the mask of its parent. The press at 80 is
        // outside the mask, which reaches 25, but inside the row, which reaches 100.
        var row = new SceneObject("Row")
        {
            Box.Square(200),
            new Group { Order = 1 },
            new TestTile("row", Received),
        };
        Stage.Root.Add(new SceneObject("List") { Box.Square(50), new Mask(), row });
        Press(Center + new Vector2(80, 0));
        Assert.Equal(["row down", "row up", "row click"], Received);
    }

    [Fact]
    public void Object_is_notified_when_the_pointer_enters_or_leaves_it_and_when_the_wheel_turns()
    {
        var watched = new SceneObject("Watched") { Box.Square(100), new HoverRecorder(Received) };
        Stage.Root.Add(watched);
        Stage.Pointer.Move(Center);
        Run();
        Stage.Pointer.Scroll(Center, -1);
        Stage.Pointer.Leave();
        Run();
        Assert.Equal(["enters", "turns -1", "leaves"], Received);
    }

    [Fact]
    public void Dragged_object_can_be_dropped_on_another_object()
    {
        Add("tile");
        var basket = new SceneObject("Basket") { Box.Sized(100, 100, x: 300), new HoverRecorder(Received) };
        Stage.Root.Add(basket);
        Stage.Pointer.Press(Center);
        Stage.Pointer.Move(Center + new Vector2(300, 0));
        Stage.Pointer.Release(Center + new Vector2(300, 0));
        Run();
        // The basket learns of the pointer before the tile is released, and of the drop after it,
        // so it gets a tile that has already ended its press.
        Assert.Equal(["tile down", "tile drag 840", "enters", "tile up", "gets tile"], Received);
    }

    [Theory]
    [InlineData(9, "button down", "button up", "button click")]
    [InlineData(11, "button down", "button lost", "list begins", "list drags", "list ends")]
    public void Press_on_a_button_becomes_a_drag_beyond_the_drag_threshold(float distance, params string[] received)
    {
        var list = new SceneObject("List") { Box.Square(400), new List(Received) };
        Stage.Root.Add(list);
        // The button does not handle drags, so one that starts on it goes to the list around it.
        // Between 9 and 11 the press changes its owner: the button loses it and the list begins.
        list.Add(new SceneObject("Button") { Box.Square(100), new TestButton("button", Received) });
        Stage.Pointer.Press(Center);
        Stage.Pointer.Move(Center + new Vector2(0, distance));
        Stage.Pointer.Release(Center + new Vector2(0, distance));
        Run();
        Assert.Equal(received, Received);
    }

    [Fact]
    public void Dragging_a_list_ends_when_the_window_loses_the_pointer_or_the_list_is_deactivated()
    {
        var list = new SceneObject("List") { Box.Square(400), new List(Received) };
        Stage.Root.Add(list);
        // The deactivation has to come second, because a deactivated list could not take part in
        // another round. The move after the end must not add a line.
        foreach (var end in (Action[])[Stage.Pointer.Cancel, () => list.Active = false])
        {
            Stage.Pointer.Press(Center);
            Stage.Pointer.Move(Center + new Vector2(0, 40));
            Run();
            end();
            Stage.Pointer.Move(Center);
            Run();
        }

        Assert.Equal(["list begins", "list drags", "list ends", "list begins", "list drags", "list ends"], Received);
    }

    [Theory]
    [InlineData(0.25, 2)]
    [InlineData(0.35, 1)]
    public void Two_presses_on_the_same_object_within_a_short_time_count_as_a_double_press(double pause, int count)
    {
        var counter = new Counter();
        Stage.Root.Add(new SceneObject("Counter") { Box.Square(100), counter });
        // Counting the frame that Press runs, the second press follows after exactly the given
        // pause. PressCount rises to 2 at 0.25 and starts again at 1 at 0.35.
        Press();
        Run(pause - 1 / 60.0);
        Press();
        Assert.Equal(count, counter.Presses);
    }

    [Fact]
    public void Arrow_keys_select_buttons_and_Enter_clicks_them()
    {
        foreach (
            var (name, size, x, y) in ((string, int, int, int)[])
                [("play", 200, 0, 0), ("gear", 100, 300, 400), ("shop", 100, 300, 0), ("hint", 100, 0, -400)]
        )
        {
            var button = Add(name);
            button.Box.Size = new(size);
            button.Box.Position = new(x, y);
        }

        // Directions count y downwards. The first step only selects "play", the next goes right to
        // "shop", then up to "gear". There is nothing above it, so it stays and is clicked again,
        // and the last step returns down to "shop".
        foreach (var direction in (Vector2[])[Vector2.UnitX, Vector2.UnitX, -Vector2.UnitY, -Vector2.UnitY, new(0, 1)])
        {
            Stage.Pointer.StepSelection(direction);
            Run();
            Stage.Pointer.ClickSelected();
            Run(0.15);
        }

        Assert.Equal(
            ["play", "shop", "gear", "gear", "shop"],
            Received.Where(static line => line.EndsWith("click")).Select(static line => line.Split(' ')[0])
        );
    }

    [Fact]
    public void Pressing_the_pointer_clears_the_keyboard_selection()
    {
        Add("play");
        Stage.Pointer.StepSelection(Vector2.UnitX);
        Run();
        Press();
        // The click by pointer has cleared the selection, so this must not add a second click.
        Stage.Pointer.ClickSelected();
        Run();
        Assert.Equal(["play down", "play up", "play click"], Received);
    }

    [Fact]
    public void Arrow_keys_can_select_each_of_two_buttons_that_are_side_by_side()
    {
        foreach (
            var (name, width, x, y) in ((string, int, int, int)[])
                [("row", 800, 0, 200), ("no", 380, -205, 50), ("yes", 380, 205, 50), ("foot", 700, 0, -80)]
        )
        {
            var button = Add(name);
            button.Box.Size = new(width, 100);
            button.Box.Position = new(x, y);
        }

        // Goes down from the row to "no", right to "yes" and down to "foot". From there both
        // buttons are 205 to the side, and the step up is expected to take "no".
        foreach (
            var direction in (Vector2[])
                [Vector2.UnitY, Vector2.UnitY, Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY, -Vector2.UnitY]
        )
        {
            Stage.Pointer.StepSelection(direction);
            Run();
            Received.Add(Stage.Pointer.Selected!.Name);
            Run(0.15);
        }

        Assert.Equal(["row", "no", "yes", "foot", "no", "row"], Received);
    }

    [Fact]
    public void Tab_key_selects_the_default_button_first_and_then_cycles_through_all_buttons()
    {
        var largest = Add("first");
        var middle = Add("second");
        Add("third");
        foreach (var (place, button) in Stage.Root.Children.Index())
        {
            // Lines the buttons up in one column, 200 apart, in the order in which they were
            // added.
            button.Box.Size = new(100);
            button.Box.Position = new(0, -200 * place);
        }

        // One button is made the largest so that the test can tell the default target from a
        // choice by size.
        largest.Box.Size = new(150);
        Stage.Pointer.DefaultTarget = () => middle;
        foreach (var isBackward in (bool[])[false, false, false, true, true])
        {
            Stage.Pointer.StepThrough(isBackward);
            Run(0.15);
            Received.Add(Stage.Pointer.Selected!.Name);
        }

        Assert.Equal(["second", "third", "first", "third", "second"], Received);
    }

    [Fact]
    public void Enter_clicks_a_price_button_only_once_each_time_it_is_selected()
    {
        var free = Add("free");
        var price = new SceneObject("price") { Box.Square(300, y: 400), new PricedButton("price", Received) };
        Stage.Root.Add(price);
        Stage.Pointer.DefaultTarget = () => price;
        // Null stands for Enter without a step before it; the steps are negated below. The first
        // Enter, with nothing selected, gives no click. The step down reaches "free" and the step
        // up reaches "price", with one click each. The last two Enters find "price" already
        // clicked and do nothing.
        foreach (var direction in (Vector2?[])[null, -Vector2.UnitY, Vector2.UnitY, null, null])
        {
            if (direction is { } step)
            {
                Stage.Pointer.StepSelection(-step);
            }

            Stage.Pointer.ClickSelected();
            Run(0.15);
        }

        Assert.Equal(["free click", "price click"], Received.Where(static line => line.EndsWith("click")));

        free.Active = false;
        // Nothing else is left to select, so the selection must end up on the price button.
        Stage.Pointer.StepSelection(Vector2.UnitX);
        Run(0.15);
        Assert.Equal(price, Stage.Pointer.Selected);
    }

    [Fact]
    public void Deactivated_button_is_no_longer_selected_when_it_is_activated_again()
    {
        var button = Add("button");
        Stage.Pointer.StepSelection(Vector2.UnitX);
        Run();
        Assert.Equal(button, Stage.Pointer.Selected);
        // Switches off and on without a frame in between, so the selection has to be given up by
        // the deactivation itself.
        button.Active = false;
        button.Active = true;
        Assert.Null(Stage.Pointer.Selected);
    }

    [Fact]
    public void Keyboard_selection_returns_to_the_button_that_opened_a_popup_when_the_popup_closes()
    {
        Add("first").Box.Size = new(200);
        Add("opener").Box.Position = new(300, 0);
        var popup = new SceneObject("Popup")
        {
            new Shape { BlocksPointer = true },
            new SceneObject("close") { Box.Square(100), new TestButton("close", Received) },
        };
        popup.Active = false;
        Stage.Root.Add(popup);
        // The first step selects the larger button, and the second moves right to the opener.
        Step();
        Step();
        Assert.Equal("opener", Stage.Pointer.Selected?.Name);

        // The popup covers the opener, so the selection must be empty at once, without waiting for
        // a frame. It is only set aside, since closing the popup brings it back just as quickly.
        popup.Active = true;
        Assert.Null(Stage.Pointer.Selected);
        Step();
        Assert.Equal("close", Stage.Pointer.Selected?.Name);

        popup.Active = false;
        Assert.Equal("opener", Stage.Pointer.Selected?.Name);

        void Step()
        {
            Stage.Pointer.StepSelection(Vector2.UnitX);
            Run(0.15);
        }
    }

    [Fact]
    public void Arrow_keys_cannot_select_covered_objects()
    {
        Add("below");
        var cover = new SceneObject("Cover") { new Shape { BlocksPointer = true } };
        Stage.Root.Add(cover);
        // Starts covered, where the step finds nothing to select. After the cover is gone the same
        // step has to succeed.
        foreach (var isCovered in (bool[])[true, false])
        {
            cover.Active = isCovered;
            Stage.Pointer.StepSelection(Vector2.UnitX);
            Run(0.15);
            Assert.Equal(isCovered, Stage.Pointer.Selected == null);
        }
    }

    [Fact]
    public void Escape_key_is_sent_to_the_newest_handler_with_the_highest_priority()
    {
        // Created first but added to the stage last. The order of adding decides which handler is
        // the newest.
        var newest = Receiver("popup above", 0);
        var important = Receiver("question", 5);
        Stage.Root.Add(new SceneObject { Receiver("popup", 0) });
        Stage.Root.Add(new SceneObject { important });
        Stage.Root.Add(new SceneObject { newest });

        // After each key press the handler that answered is taken away, first by disabling it and
        // then by destroying it, so the next press shows who follows. The last step has nothing to
        // remove.
        foreach (var step in (Action[])[() => important.Enabled = false, () => newest.Object.Destroy(), () => { }])
        {
            Stage.PressBack();
            Run();
            step();
            Run();
        }

        Assert.Equal(["question", "popup above", "popup"], Received);

        SystemBackHandler Receiver(string name, int priority) =>
            new() { Priority = priority, OnSystemBack = () => Received.Add(name) };
    }

    [Fact]
    public void Animation_started_after_a_long_idle_time_plays_from_its_beginning()
    {
        Run();
        var arrived = 0f;
        Stage.Root.Add(
            new SceneObject
            {
                new SystemBackHandler
                {
                    OnSystemBack = () => Tween.Run(null, 0.3f, progress => arrived = progress, Ease.Linear),
                },
            }
        );
        // A minute passes without a frame, and the animation starts in the frame that ends this
        // pause. If the minute counted, it would be finished at once; two frames of 1/60 seconds
        // are about 0.11 of its length of 0.3.
        Time.Advance(60);
        Stage.PressBack();
        Run();
        Run();
        Assert.InRange(arrived, 0.01f, 0.2f);
    }

    private void Press() => Press(Center);

    private void Press(Vector2 place)
    {
        // Both calls come before the frame, so this is the shortest possible click. Tests that
        // measure pauses have to count the frame that it runs.
        Stage.Pointer.Press(place);
        Stage.Pointer.Release(place);
        Run();
    }

    /// <summary>Drags along the row of objects. Positions are relative to the center.</summary>
    private void Drag(float from, float to)
    {
        // The whole gesture is queued before a frame runs, so it behaves like a very quick drag.
        Stage.Pointer.Press(Center + new Vector2(from, 0));
        Stage.Pointer.Move(Center + new Vector2(to, 0));
        Stage.Pointer.Release(Center + new Vector2(to, 0));
        Run();
    }

    /// <summary>Lets the pointer through an object, as the game does while the object moves to its place.</summary>
    private Group SetArriving(string name) => Find(name).Add(new Group { BlocksPointer = false });

    /// <summary>
    /// Searches only the direct children of the root, and throws if the name is missing or used
    /// twice.
    /// </summary>
    private SceneObject Find(string name) => Stage.Root.Children.Single(child => child.Name == name);

    private SceneObject Add(string name)
    {
        // The tile covers 50 to each side of the center. Tiles added later lie above earlier ones
        // until a test moves them.
        var sceneObject = new SceneObject(name) { Box.Square(100), new TestTile(name, Received) };
        Stage.Root.Add(sceneObject);
        return sceneObject;
    }

    /// <summary>
    /// Writes each pointer callback as its name and one word. It does not implement IPointerDrag,
    /// so a press that turns into a drag is reported as "lost".
    /// </summary>
    private class TestButton(string name, List<string> received)
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerCancel
    {
        public void OnPointerDown(PointerEvent press) => Record("down");

        public void OnPointerUp(PointerEvent release) => Record("up");

        public void OnPointerClick(PointerEvent press) => Record("click");

        public void OnPointerCancel() => Record("lost");

        protected void Record(string what) => received.Add($"{name} {what}");
    }

    /// <summary>
    /// Names IPointerClick again although the base class has it, because C# allows an explicit
    /// implementation of HasPrice only in a class that lists the interface itself.
    /// </summary>
    private sealed class PricedButton(string name, List<string> received) : TestButton(name, received), IPointerClick
    {
        bool IPointerClick.HasPrice => true;
    }

    /// <summary>
    /// Handles drags itself, so unlike a plain button it keeps the press while the pointer moves.
    /// </summary>
    private sealed class TestTile(string name, List<string> received) : TestButton(name, received), IPointerDrag
    {
        /// <summary>Whether the tile moves with the pointer, which then reaches the objects below it.</summary>
        public bool FollowsPointer { get; set; }

        public void OnDrag(PointerEvent move)
        {
            // Records only x, since the drags in these tests run sideways.
            Record($"drag {move.Position.X}");
            if (FollowsPointer)
            {
                Box.Position = move.Position - Center;
                // Opens the tile for the pointer, so that the drop is decided by the object
                // underneath.
                Object.Add(new Group { BlocksPointer = false });
            }
        }
    }

    private sealed class List(List<string> received) : Component, IPointerDrag
    {
        public void OnBeginDrag(PointerEvent move) => received.Add("list begins");

        public void OnDrag(PointerEvent move) => received.Add("list drags");

        public void OnEndDrag(PointerEvent move) => received.Add("list ends");
    }

    private sealed class Counter : Component, IPointerClick
    {
        public int Presses { get; private set; }

        public bool IsStray { get; private set; }

        public void OnPointerClick(PointerEvent press)
        {
            // Overwrites the values of the previous press instead of adding them up. Before the
            // first press they are 0 and false.
            Presses = press.PressCount;
            IsStray = press.IsStray;
        }
    }

    private sealed class HoverRecorder(List<string> received) : Component, IPointerHover, IPointerScroll, IPointerDrop
    {
        /// <summary>
        /// Asks for the hand cursor, which lets a test see whether the stage suppresses it.
        /// </summary>
        public bool ShowsHand => true;

        public void OnPointerEnter() => received.Add("enters");

        public void OnPointerExit() => received.Add("leaves");

        public void OnScroll(PointerEvent scroll) => received.Add($"turns {scroll.Scroll}");

        public void OnDrop(SceneObject dragged) => received.Add($"gets {dragged.Name}");
    }
}
