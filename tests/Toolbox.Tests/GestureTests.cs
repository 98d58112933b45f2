/*
 * Checks which swipes and taps OrreryEventTrigger reports. Add creates the trigger with callbacks
 * that write to Received, and Swipe then plays one press, move and release on the pointer.
 */
namespace Lexora.Toolbox.Tests;

public sealed class GestureTests : StageTest
{
    private static readonly Vector2 Middle = new(540, 960);

    /// <summary>
    /// A movement of 200 counts as a swipe in 0.3 s but not in 1.5 s. 60 is too short for a swipe
    /// and too far for a tap, and a press held for 0.7 s is no tap either.
    /// </summary>
    [Theory]
    [InlineData(-200, 0, 0.3, "Left")]
    [InlineData(0, -300, 0.3, "Up")]
    [InlineData(-200, 0, 1.5)]
    [InlineData(-60, 0, 0.3)]
    [InlineData(-5, 0, 0.3, "tap")]
    [InlineData(0, 0, 0.7)]
    public void Swipe_is_recognized_by_its_distance_and_duration(
        float right,
        float down,
        double time,
        params string[] received
    )
    {
        Add();
        Swipe(new(right, down), time);
        Assert.Equal(received, Received);
    }

    [Fact]
    public void Swipe_shortly_after_another_one_is_ignored()
    {
        Add(pause: 0.5f);
        Swipe(new(300, 0), 0.1);
        // This swipe falls within the pause of 0.5 s and is dropped.
        Swipe(new(300, 0), 0.1);
        Run(0.5);
        Swipe(new(0, 300), 0.1);
        Assert.Equal(["Right", "Down"], Received);
    }

    private void Add(float pause = 0)
    {
        var trigger = new OrreryEventTrigger
        {
            SwipeHorizontal = true,
            SwipeVertical = true,
            ReuseSwipeTimeThreshold = pause,
            OnSwiped = direction => Received.Add($"{direction}"),
            OnClicked = () => Received.Add("tap"),
        };
        Stage.Root.Add(new SceneObject("Area") { trigger });
        Run();
    }

    private void Swipe(Vector2 movement, double time)
    {
        Stage.Pointer.Press(Middle);
        // Time passes before and after the move, so the trigger sees the pointer travel before it
        // is released.
        Run(time / 2);
        Stage.Pointer.Move(Middle + movement);
        Run(time / 2);
        Stage.Pointer.Release(Middle + movement);
        Run();
    }
}
