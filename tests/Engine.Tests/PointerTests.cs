using System.Numerics;
using Vex.SystemBack;

namespace Lexora.Engine.Tests;

public sealed class PointerTests : StageTest
{
    private static readonly Vector2 Middle = new(540, 960);

    [Fact]
    public void A_press_goes_to_the_topmost_and_stays_with_it_until_it_ends()
    {
        Add("below");
        Add("above");
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Move(new(-500, 90));
        Stage.Pointer.Move(new(-600, 90));
        Stage.Pointer.Release(new(-600, 90));
        Run();

        Assert.Equal(["above down", "above drag -600", "above up"], Told);
    }

    [Fact]
    public void A_click_needs_press_and_release_on_the_same_object()
    {
        Add("button");
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Release(Middle);
        Run();

        Assert.Equal(["button down", "button up", "button click"], Told);
    }

    [Fact]
    public void Groups_let_the_pointer_through_or_swallow_it()
    {
        Add("below");
        var above = Add("above");
        var group = above.Add(new Group { BlocksPointer = false });
        Press();
        group.BlocksPointer = true;
        group.Interactable = false;
        Press();
        group.Interactable = true;
        Press();

        Assert.Equal(["below down", "below up", "below click", "above down", "above up", "above click"], Told);
    }

    [Fact]
    public void What_is_raised_is_touched_first()
    {
        Add("low").Add(new Group { Order = 5 });
        Add("high");
        Press();
        Assert.Equal("low down", Told[0]);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 1)]
    public void What_is_scaled_to_nothing_is_never_touched(float x, float y)
    {
        Add("below");
        Add("gone").Box.Scale = new(x, y);
        Press();
        Assert.Equal("below down", Told[0]);
    }

    [Fact]
    public void One_holder_does_not_release_what_another_holds()
    {
        Add("tile");
        Stage.Pointer.Blocker.Block("reveal");
        Stage.Pointer.Blocker.Block("popup");
        Stage.Pointer.Blocker.Release("popup");
        Press();
        Assert.Empty(Told);

        Stage.Pointer.Blocker.Release("reveal");
        Press();
        Assert.NotEmpty(Told);
    }

    [Theory]
    [InlineData("held", "tile down, tile drag 700, tile up")]
    [InlineData("let go", "")]
    [InlineData("covered", "")]
    public void A_press_that_came_too_early_takes_hold_once_it_may(string what, string expected)
    {
        Add("tile");
        Stage.Pointer.Blocker.Block("reveal");
        Stage.Pointer.Press(Middle);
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

        Assert.Empty(Told);
        Stage.Pointer.Blocker.Release("reveal");
        Assert.Equal(what == "let go" ? null : 0, Stage.UntilNextFrame(drawn: false));
        Run();
        Stage.Pointer.Release(new(700, 960));
        Run();
        Assert.Equal(expected, string.Join(", ", Told));
    }

    [Fact]
    public void What_ignores_the_blocker_can_be_used_all_the_same()
    {
        Add("tile");
        Add("message").Add(new Group { IgnoresBlocker = true });
        Stage.Pointer.Blocker.Block("reveal");

        Press();

        Assert.Equal("message down", Told[0]);
    }

    [Fact]
    public void While_a_lesson_names_objects_only_they_can_be_pressed()
    {
        var named = Add("named");
        named.Add(new SceneObject("Label") { new Shape { StopsPointer = true } });
        Add("other").Box.Position = new(300, 0);
        VexInputModule.Instance.RestrictInput(named);
        Press(Middle + new Vector2(300, 0));
        Press();
        Assert.Equal(["named down", "named up", "named click"], Told);

        VexInputModule.Instance.ResetRestriction();
        Press(Middle + new Vector2(300, 0));
        Assert.Equal("other down", Told[3]);
    }

    [Fact]
    public void A_press_beside_what_a_lesson_names_can_slide_onto_it()
    {
        VexInputModule.Instance.RestrictInput(Add("named"));
        Stage.Pointer.Press(new(90, 90));
        Run();
        Stage.Pointer.Move(Middle);
        Run();
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["named down", "named up", "named click"], Told);
    }

    [Fact]
    public void Lost_focus_ends_the_press()
    {
        Add("tile");
        Stage.Pointer.Press(Middle);
        Run();
        Stage.NotifyFocus(false);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["tile down", "tile lost"], Told);
    }

    [Theory]
    [InlineData(false, "tile down", "tile lost")]
    [InlineData(true, "tile down")]
    public void A_press_ends_with_its_object(bool isDestroyed, params string[] received)
    {
        var tile = Add("tile");
        Add("below").MoveToBack();
        Stage.Pointer.Press(Middle);
        Run();
        if (isDestroyed)
        {
            tile.DestroyNow();
        }
        else
        {
            tile.Active = false;
            tile.Active = true;
        }

        Stage.Pointer.Move(Middle);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(received, Told);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_lies_around_a_thing_that_vanishes_still_sees_the_pointer_go(bool isDestroyed)
    {
        var sign = new SceneObject("Sign") { new Shape { StopsPointer = true } };
        Stage.Root.Add(
            new SceneObject("Button") { Box.Square(100), new Watcher(Told), new Pressed("button", Told), sign }
        );
        Stage.Pointer.Move(Middle);
        Stage.Pointer.Press(Middle);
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
        Assert.Equal(["enters", "button down", "button lost", "leaves"], Told);
    }

    [Fact]
    public void A_press_that_has_begun_ends_where_no_new_one_would_begin()
    {
        var group = Add("tile").Add(new Group());
        Stage.Pointer.Press(Middle);
        Run();
        group.Interactable = false;
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["tile down", "tile up"], Told);
    }

    [Fact]
    public void What_a_mask_hides_is_not_touched()
    {
        Stage.Root.Add(
            new SceneObject("Window")
            {
                Box.Square(50),
                new Mask(),
                new SceneObject("List") { Box.Square(200), new Touched("list", Told) },
            }
        );
        Stage.Root.Add(
            new SceneObject("Lesson")
            {
                new Mask { CutsOut = true },
                Box.Square(50),
                new SceneObject("Dark") { Box.Square(400), new Touched("dark", Told) },
            }
        );
        Press();
        Press(Middle + new Vector2(80, 0));
        Assert.Equal(["list down", "list up", "list click", "dark down", "dark up", "dark click"], Told);
    }

    [Fact]
    public void What_is_raised_out_of_a_mask_is_touched_where_it_is_seen()
    {
        var row = new SceneObject("Row")
        {
            Box.Square(200),
            new Group { Order = 1 },
            new Touched("row", Told),
        };
        Stage.Root.Add(new SceneObject("List") { Box.Square(50), new Mask(), row });
        Press(Middle + new Vector2(80, 0));
        Assert.Equal(["row down", "row up", "row click"], Told);
    }

    [Fact]
    public void The_pointer_is_seen_coming_and_going()
    {
        var watched = new SceneObject("Watched") { Box.Square(100), new Watcher(Told) };
        Stage.Root.Add(watched);
        Stage.Pointer.Move(Middle);
        Run();
        Stage.Pointer.Scroll(Middle, -1);
        Stage.Pointer.Leave();
        Run();
        Assert.Equal(["enters", "turns -1", "leaves"], Told);
    }

    [Fact]
    public void What_is_dragged_can_be_dropped_on_something()
    {
        Add("tile");
        var basket = new SceneObject("Basket") { Box.Sized(100, 100, x: 300), new Watcher(Told) };
        Stage.Root.Add(basket);
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Move(Middle + new Vector2(300, 0));
        Stage.Pointer.Release(Middle + new Vector2(300, 0));
        Run();
        Assert.Equal(["tile down", "tile drag 840", "enters", "tile up", "gets tile"], Told);
    }

    [Theory]
    [InlineData(9, "button down", "button up", "button click")]
    [InlineData(11, "button down", "button lost", "list begins", "list drags", "list ends")]
    public void A_drag_takes_the_press_away_from_the_button_below(float way, params string[] received)
    {
        var list = new SceneObject("List") { Box.Square(400), new List(Told) };
        Stage.Root.Add(list);
        list.Add(new SceneObject("Button") { Box.Square(100), new Pressed("button", Told) });
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Move(Middle + new Vector2(0, way));
        Stage.Pointer.Release(Middle + new Vector2(0, way));
        Run();
        Assert.Equal(received, Told);
    }

    [Fact]
    public void A_drag_ends_when_the_window_loses_the_pointer_or_the_list_goes()
    {
        var list = new SceneObject("List") { Box.Square(400), new List(Told) };
        Stage.Root.Add(list);
        foreach (var end in (Action[])[Stage.Pointer.Cancel, () => list.Active = false])
        {
            Stage.Pointer.Press(Middle);
            Stage.Pointer.Move(Middle + new Vector2(0, 40));
            Run();
            end();
            Stage.Pointer.Move(Middle);
            Run();
        }

        Assert.Equal(["list begins", "list drags", "list ends", "list begins", "list drags", "list ends"], Told);
    }

    [Theory]
    [InlineData(0.25, 2)]
    [InlineData(0.35, 1)]
    public void Quick_presses_are_counted(double pause, int count)
    {
        var counter = new Counter();
        Stage.Root.Add(new SceneObject("Counter") { Box.Square(100), counter });
        Press();
        Run(pause - 1 / 60.0);
        Press();
        Assert.Equal(count, counter.Presses);
    }

    [Fact]
    public void Arrows_lead_from_button_to_button_and_enter_clicks()
    {
        foreach (
            var (name, size, x, y) in ((string, int, int, int)[])
                [("play", 200, 0, 0), ("gear", 100, 300, 400), ("shop", 100, 300, 0), ("hint", 100, 0, -400)]
        )
        {
            var button = Add(name);
            (button.Box.Size, button.Box.Position) = (new(size), new(x, y));
        }

        foreach (var way in (Vector2[])[Vector2.UnitX, Vector2.UnitX, -Vector2.UnitY, -Vector2.UnitY, new(0, 1)])
        {
            Stage.Pointer.Step(way);
            Run();
            Stage.Pointer.ClickSelected();
            Run(0.15);
        }

        Assert.Equal(
            ["play", "shop", "gear", "gear", "shop"],
            Told.Where(static line => line.EndsWith("click")).Select(static line => line.Split(' ')[0])
        );

        Told.Clear();
        Press();
        Stage.Pointer.ClickSelected();
        Run();
        Assert.Equal(["play down", "play up", "play click"], Told);
    }

    [Fact]
    public void Arrows_pass_by_no_button_of_a_pair()
    {
        foreach (
            var (name, width, x, y) in ((string, int, int, int)[])
                [("row", 800, 0, 200), ("no", 380, -205, 50), ("yes", 380, 205, 50), ("foot", 700, 0, -80)]
        )
        {
            var button = Add(name);
            (button.Box.Size, button.Box.Position) = (new(width, 100), new(x, y));
        }

        foreach (
            var way in (Vector2[])
                [Vector2.UnitY, Vector2.UnitY, Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY, -Vector2.UnitY]
        )
        {
            Stage.Pointer.Step(way);
            Run();
            Told.Add(Stage.Pointer.Selected!.Name);
            Run(0.15);
        }

        Assert.Equal(["row", "no", "yes", "foot", "no", "row"], Told);
    }

    [Fact]
    public void Tab_starts_at_the_default_button_and_cycles_through_all_buttons_in_order()
    {
        var (largest, middle) = (Add("first"), Add("second"));
        Add("third");
        foreach (var (place, button) in Stage.Root.Children.Index())
        {
            (button.Box.Size, button.Box.Position) = (new(100), new(0, -200 * place));
        }

        largest.Box.Size = new(150);
        Stage.Pointer.DefaultTarget = () => middle;
        foreach (var isBackward in (bool[])[false, false, false, true, true])
        {
            Stage.Pointer.StepThrough(isBackward);
            Run(0.15);
            Told.Add(Stage.Pointer.Selected!.Name);
        }

        Assert.Equal(["second", "third", "first", "third", "second"], Told);
    }

    [Fact]
    public void A_key_pays_a_price_once_for_each_time_that_the_arrows_have_led_there()
    {
        var (free, price) = (
            Add("free"),
            new SceneObject("price") { Box.Square(300, y: 400), new Sold("price", Told) }
        );
        Stage.Root.Add(price);
        Stage.Pointer.DefaultTarget = () => price;
        foreach (var way in (Vector2?[])[null, -Vector2.UnitY, Vector2.UnitY, null, null])
        {
            if (way is { } led)
            {
                Stage.Pointer.Step(-led);
            }

            Stage.Pointer.ClickSelected();
            Run(0.15);
        }

        Assert.Equal(["free click", "price click"], Told.Where(static line => line.EndsWith("click")));

        // What was led to and went away isn't chosen when it comes again.
        free.Active = false;
        Stage.Pointer.Step(Vector2.UnitX);
        Run(0.15);
        Assert.Equal(price, Stage.Pointer.Selected);
        price.Active = false;
        price.Active = true;
        Assert.Null(Stage.Pointer.Selected);
    }

    [Fact]
    public void Keys_reach_nothing_that_the_pointer_can_not()
    {
        Add("below");
        var cover = new SceneObject("Cover") { new Shape { StopsPointer = true } };
        Stage.Root.Add(cover);
        foreach (var isCovered in (bool[])[true, false])
        {
            cover.Active = isCovered;
            Stage.Pointer.Step(Vector2.UnitX);
            Run(0.15);
            Assert.Equal(isCovered, Stage.Pointer.Selected == null);
        }
    }

    [Fact]
    public void Escape_reaches_the_most_important_receiver_and_of_equals_the_newest()
    {
        var newest = Receiver("popup above", 0);
        var important = Receiver("question", 5);
        Stage.Root.Add(new SceneObject { Receiver("popup", 0) });
        Stage.Root.Add(new SceneObject { important });
        Stage.Root.Add(new SceneObject { newest });

        foreach (var step in (Action[])[() => important.Enabled = false, () => newest.Object.Destroy(), () => { }])
        {
            Stage.PressBack();
            Run();
            step();
            Run();
        }

        Assert.Equal(["question", "popup above", "popup"], Told);

        SystemBackHandler Receiver(string name, int priority) =>
            new() { Priority = priority, OnSystemBack = () => Told.Add(name) };
    }

    [Fact]
    public void An_answer_to_the_world_outside_has_its_whole_time_after_a_long_rest()
    {
        Run();
        var arrived = 0f;
        Stage.Root.Add(
            new SceneObject
            {
                new SystemBackHandler { OnSystemBack = () => Tween.Run(null, 0.3f, way => arrived = way, Ease.Linear) },
            }
        );
        Time.Advance(60);
        Stage.PressBack();
        Run();
        Run();
        Assert.InRange(arrived, 0.01f, 0.2f);
    }

    private void Press() => Press(Middle);

    private void Press(Vector2 place)
    {
        Stage.Pointer.Press(place);
        Stage.Pointer.Release(place);
        Run();
    }

    private SceneObject Add(string name)
    {
        var sceneObject = new SceneObject(name) { Box.Square(100), new Touched(name, Told) };
        Stage.Root.Add(sceneObject);
        return sceneObject;
    }

    private class Pressed(string name, List<string> received)
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerCancel
    {
        public void OnPointerDown(PointerEvent press) => Tell("down");

        public void OnPointerUp(PointerEvent release) => Tell("up");

        public void OnPointerClick(PointerEvent press) => Tell("click");

        public void OnPointerCancel() => Tell("lost");

        protected void Tell(string what) => received.Add($"{name} {what}");
    }

    private sealed class Sold(string name, List<string> received) : Pressed(name, received), IPointerClick
    {
        bool IPointerClick.HasPrice => true;
    }

    private sealed class Touched(string name, List<string> received) : Pressed(name, received), IPointerDrag
    {
        public void OnDrag(PointerEvent move) => Tell($"drag {move.Position.X}");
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

        public void OnPointerClick(PointerEvent press) => Presses = press.Presses;
    }

    private sealed class Watcher(List<string> received) : Component, IPointerHover, IPointerScroll, IPointerDrop
    {
        public void OnPointerEnter() => received.Add("enters");

        public void OnPointerExit() => received.Add("leaves");

        public void OnScroll(PointerEvent turn) => received.Add($"turns {turn.Scroll}");

        public void OnDrop(SceneObject dragged) => received.Add($"gets {dragged.Name}");
    }
}
