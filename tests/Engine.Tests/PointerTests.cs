using System.Numerics;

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
    public void Only_allowed_objects_answer_while_there_is_a_list()
    {
        Add("allowed");
        Add("other");
        Stage.Pointer.Allowed = [Stage.Root.Children[0]];
        Press();
        Assert.Equal("allowed down", Told[0]);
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
    public void A_press_ends_with_its_object(bool isDestroyed, params string[] told)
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
        Assert.Equal(told, Told);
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
        Stage.Root.Add(new SceneObject("Window") { Box.Square(50), new Mask(), new SceneObject("List") { Box.Square(200), new Touched("list", Told) } });
        Stage.Root.Add(new SceneObject("Lesson") { new Mask { CutsOut = true }, Box.Square(50), new SceneObject("Dark") { Box.Square(400), new Touched("dark", Told) } });
        Press();
        Press(Middle + new Vector2(80, 0));
        Assert.Equal(["list down", "list up", "list click", "dark down", "dark up", "dark click"], Told);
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
        Stage.Pointer.Release(Middle + new Vector2(300, 0));
        Run();
        Assert.Equal(["tile down", "tile up", "gets tile", "enters"], Told);
    }

    [Fact]
    public void An_answer_to_the_world_outside_has_its_whole_time_after_a_long_rest()
    {
        Run();
        var arrived = 0f;
        Stage.BackReceiver = () => Tween.Run(null, 0.3f, way => arrived = way, Ease.Linear);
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

    private sealed class Touched(string name, List<string> told) : Component, IPointerDown, IPointerUp, IPointerClick, IPointerDrag, IPointerLost
    {
        public void OnPointerDown(PointerEvent press) => told.Add($"{name} down");

        public void OnPointerUp(PointerEvent release) => told.Add($"{name} up");

        public void OnPointerClick(PointerEvent press) => told.Add($"{name} click");

        public void OnDrag(PointerEvent move) => told.Add($"{name} drag {move.Position.X}");

        public void OnPointerLost() => told.Add($"{name} lost");
    }

    private sealed class Watcher(List<string> told) : Component, IPointerHover, IPointerScroll, IPointerDrop
    {
        public void OnPointerEnter() => told.Add("enters");

        public void OnPointerExit() => told.Add("leaves");

        public void OnScroll(PointerEvent turn) => told.Add($"turns {turn.Scroll}");

        public void OnDrop(SceneObject dragged) => told.Add($"gets {dragged.Name}");
    }
}
