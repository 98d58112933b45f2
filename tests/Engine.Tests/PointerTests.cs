using System.Numerics;

namespace Lexora.Engine.Tests;

public sealed class PointerTests : StageTest
{
    private static readonly Vector2 Middle = new(540, 960);

    [Fact]
    public void APressGoesToTheTopmostAndStaysWithItUntilItEnds()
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
    public void AClickNeedsPressAndReleaseOnTheSameObject()
    {
        Add("button");
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Release(Middle);
        Run();

        Assert.Equal(["button down", "button up", "button click"], Told);
    }

    [Fact]
    public void GroupsLetThePointerThroughOrSwallowIt()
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
    public void WhatIsRaisedIsTouchedFirst()
    {
        Add("low").Add(new Group { Order = 5 });
        Add("high");
        Press();
        Assert.Equal("low down", Told[0]);
    }

    [Fact]
    public void OneHolderDoesNotReleaseWhatAnotherHolds()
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
    public void OnlyAllowedObjectsAnswerWhileThereIsAList()
    {
        Add("allowed");
        Add("other");
        Stage.Pointer.Allowed = [Stage.Root.Children[0]];
        Press();
        Assert.Equal("allowed down", Told[0]);
    }

    [Fact]
    public void LostFocusEndsThePress()
    {
        Add("tile");
        Stage.Pointer.Press(Middle);
        Run();
        Stage.NotifyFocus(false);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["tile down", "tile lost"], Told);
    }

    private void Press()
    {
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Release(Middle);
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
}
