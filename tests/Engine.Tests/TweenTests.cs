/*
 * Checks tweens, delayed calls and easing curves on a stage whose clock moves only when a test
 * calls Run. Run advances the time in steps of 1/60 s and can overshoot by a frame, so positions
 * in the middle of a movement are compared with ranges, but end positions exactly. Callbacks write
 * to Received, which shows what ran and in which order. Errors logged by a test have to be
 * collected with TakeErrors, otherwise the base class fails the test when it is disposed.
 */
using System.Numerics;

namespace Lexora.Engine.Tests;

public sealed class TweenTests : StageTest
{
    [Fact]
    public void Tween_reaches_its_exact_target_position_before_its_completion_callback()
    {
        var box = Box.Square(10);
        Stage.Root.Add(new SceneObject("Tile") { box });
        Tween.Move(box, new(100, 0), 0.2f, Ease.Linear, () => Received.Add("there"));
        Run(0.1);
        // Half of the 0.2 s has passed, so the box is near 50. The range allows for a frame or
        // two.
        Assert.InRange(box.Position.X, 40, 65);
        Run(0.15);
        Assert.Equal(new Vector2(100, 0), box.Position);
        Assert.Equal(["there"], Received);
    }

    [Fact]
    public void Tween_Kill_stops_all_tweens_and_delayed_calls_of_an_owner_without_completing_them()
    {
        var box = Box.Square(10);
        Stage.Root.Add(new SceneObject("Tile") { box });
        Tween.Move(box, new(100, 0), 0.2f, completed: () => Received.Add("moved"));
        Tween.Delay(0.1f, () => Received.Add("called"), box);
        // This call has no owner, so killing the tweens of the box must not affect it.
        Tween.Delay(0.1f, () => Received.Add("other"));
        Run(0.05);
        Tween.Kill(box);
        Run(0.5);
        Assert.Equal(["other"], Received);
        // The box stays where it was when the tween was killed and jumps neither back to 0 nor on
        // to 100.
        Assert.InRange(box.Position.X, 1, 99);
    }

    [Fact]
    public void Tween_stops_when_its_owner_is_destroyed_or_its_callback_throws()
    {
        var box = Box.Square(10);
        Stage.Root.Add(new SceneObject("Tile") { box });
        var moved = Tween.Move(box, new(100, 0), 0.2f, completed: () => Received.Add("moved"));
        var failed = Tween.Run(
            null,
            0.2f,
            static _ => throw new InvalidOperationException("broken"),
            completed: () => Received.Add("done")
        );
        box.Object.DestroyNow();
        Run(0.3);

        Assert.False(moved.IsRunning || failed.IsRunning);
        Assert.Empty(Received);
        // A single error shows that the failed tween wasn't run again in the later frames.
        Assert.Contains("broken", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Code_that_awaits_a_tween_continues_if_the_tween_ends_but_not_if_it_is_killed()
    {
        var box = Box.Square(10);
        Stage.Root.Add(new SceneObject("Tile") { box });
        async Task Follow(string name, Tween tween)
        {
            await tween.Finished;
            Received.Add($"{name} at {box.Position.X}");
        }

        // The tween belongs to the test instead of the box, and it ends before the box is
        // destroyed.
        Follow("moved", Tween.Move(box, new(100, 0), 0.2f, completed: () => Received.Add("completed"), target: this))
            .Forget();
        var killed = Tween.Run(null, 0.1f, static _ => { });
        Follow("killed", killed).Forget();
        // After 0.05 + 0.2 s, plus at most a frame for each call of Run, this tween of 0.3 s is
        // still running when its owner is destroyed.
        Follow("orphaned", Tween.Run(box, 0.3f, static _ => { })).Forget();
        Run(0.05);
        killed.Kill();
        Run(0.2);
        box.Object.DestroyNow();
        Run(0.2);

        // The completion callback comes before the awaiting code. The other two tasks stay
        // unfinished forever, so they must not be awaited here.
        Assert.Equal(["completed", "moved at 100"], Received);
    }

    [Fact]
    public void Many_tweens_run_without_slowing_each_other_down()
    {
        var arrived = 0;
        var before = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < 10_000; i++)
        {
            var target = new object();
            // Nothing runs for this new target yet. If Kill searched all tweens, the loop would
            // need about 50 million comparisons and exceed the time limit.
            Tween.Kill(target);
            Tween.Run(target, 0.1f + i % 20 * 0.01f, static _ => { }, completed: () => arrived++);
        }

        // The durations range from 0.1 to 0.29 s, so all tweens have ended by then.
        Run(0.4);
        Assert.Equal(10_000, arrived);
        Assert.InRange((Environment.CpuUsage.TotalTime - before).TotalSeconds, 0, 0.3);
    }

    [Fact]
    public void Delayed_call_lets_the_frame_loop_sleep_until_it_is_due()
    {
        // Runs one frame, so that the work of a new stage doesn't shorten the measured wait.
        Run();
        Tween.Delay(5, () => { });
        Assert.Equal(5, Stage.UntilNextFrame(drawn: false)!.Value, 2);
    }

    [Fact]
    public void Easing_curve_goes_through_its_control_points()
    {
        var curve = Ease.FromPoints([new(0, 0, 0, 2), new(0.5f, 1.2f), new(1, 1)]);
        Assert.Equal(0, curve[0]);
        // The curve may rise above 1 on its way, so its values must not be limited to the range
        // from 0 to 1.
        Assert.Equal(1.2f, curve[0.5f], 3);
        Assert.Equal(1, curve[1]);
        Assert.True(curve[0.1f] > 0.1f);
    }
}
