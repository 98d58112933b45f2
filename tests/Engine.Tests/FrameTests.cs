using System.Diagnostics;

namespace Lexora.Engine.Tests;

public sealed class FrameTests : StageTest
{
    [Fact]
    public void Waits_end_in_a_later_frame_and_in_the_order_in_which_they_were_due()
    {
        Note("late", Frame.Delay(0.30));
        Note("early", Frame.Delay(0.29));
        Note("next", Frame.Next());
        Note("now", Frame.Delay(0));
        Assert.Empty(Told);

        Run();
        Assert.Equal(["now", "next"], Told);

        Time.Advance(0.09);
        Run(0.25);
        Assert.Equal(["now", "next", "early", "late"], Told);
    }

    [Fact]
    public void What_is_due_on_a_frame_belongs_to_it()
    {
        var clip = new Animator(
            new() { States = [new State("Play") { Clip = new(0.2f) { { 0.2f, nameof(Noting.Note) } } }] }
        );
        Stage.Root.Add(new SceneObject { new Noting(Told), clip });
        Note("delay", Frame.Delay(0.2));
        Tween.Run(null, 0.2f, static _ => { }, completed: () => Told.Add("tween"));

        // The animator takes its first step in this frame.
        Stage.RunFrame();
        for (var frame = 0; frame < 11; frame++)
        {
            Run();
        }

        Assert.Empty(Told);
        Run();
        Assert.Equal(["delay", "clip", "tween"], Told);
    }

    [Fact]
    public void What_is_only_for_the_player_waits_for_one_who_has_gone()
    {
        Note("there", Frame.DelayUntilPlayerActive(5));
        Note("gone", Frame.DelayUntilPlayerActive(15));
        Run(60);
        Assert.Equal(["there"], Told);
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        Stage.Pointer.Move(default);
        Run(0.1);
        Assert.Equal(["there", "gone"], Told);
    }

    [Fact]
    public void A_cue_is_waited_for_until_it_comes_or_takes_too_long()
    {
        var cue = new Cue();
        var caller = new CancellationTokenSource();
        Note("called", cue.Wait(5));
        Note("cancelled", cue.Wait(5, caller.Token));
        Run(0.1);
        caller.Cancel();
        Run(0.1);
        Assert.Equal(["cancelled"], Told);

        cue.Raise();
        Run(0.1);
        Note("late", cue.Wait(0.5));
        Run(0.4);
        Assert.Equal(["cancelled", "called"], Told);
        Run(0.2);
        Assert.Equal(["cancelled", "called", "late"], Told);
    }

    [Fact]
    public void Waits_of_other_threads_all_end()
    {
        var ended = 0;
        async Task Wait(int kind)
        {
            for (var i = 0; i < 500; i++)
            {
                await (
                    kind switch
                    {
                        0 => Frame.Next(),
                        1 => Frame.End(),
                        2 => Frame.Delay(0.01),
                        _ => Frame.Until(static () => true),
                    }
                );
                Interlocked.Increment(ref ended);
            }
        }

        var waits = Task.WhenAll(Enumerable.Range(0, 32).Select(i => Task.Run(() => Wait(i % 4))));
        var (rest, before) = (Stopwatch.StartNew(), 0);
        while (!waits.IsCompleted && rest.Elapsed.TotalSeconds < 20)
        {
            Run();
            if (ended > before)
            {
                before = ended;
                rest.Restart();
            }
        }

        Assert.Equal(16_000, ended);
    }

    [Fact]
    public void A_wait_of_another_thread_wakes_a_resting_loop_and_counts_from_then()
    {
        Run();
        var woken = 0;
        Stage.WakeRequested += () => woken++;
        Time.Advance(30);
        var wait = Task.Run(static () => Frame.Delay(1));
        Assert.True(SpinWait.SpinUntil(() => woken > 0, 5000));
        Stage.RunFrame();
        Run(0.9);
        Assert.False(wait.IsCompleted);
        Run(0.2);
        Assert.True(SpinWait.SpinUntil(() => wait.IsCompleted, 5000));
    }

    [Fact]
    public void A_sleep_of_the_machine_counts_in_real_time_alone()
    {
        var watcher = new Updating();
        Stage.Root.Add(new SceneObject { watcher });
        foreach (var moving in (bool[])[false, true])
        {
            var tween = moving ? Tween.Run(null, 1000, static _ => { }) : null;
            Run();
            Run();
            Note("game", Frame.Delay(90));
            Note("frame", Frame.Delay(90, Engine.Time.Unscaled));
            Note("real", Frame.Delay(90, Engine.Time.Real));
            Time.Advance(8 * 3600);
            Run();
            Assert.Equal(["real"], Told);

            tween?.Kill();
            Run(100);
            Told.Clear();
        }

        Assert.InRange(watcher.LongestStep, 1 / 61f, 0.1f);
    }

    [Fact]
    public void Game_time_can_stand_still_while_frame_time_goes_on()
    {
        Clock.Scale = 0;
        Note("game", Frame.Delay(0.1));
        Note("frame", Frame.Delay(0.1, Engine.Time.Unscaled));
        Run(0.5);
        Assert.Equal(["frame"], Told);

        Clock.Scale = 2;
        Run(0.06);
        Assert.Equal(["frame", "game"], Told);
    }

    [Fact]
    public void A_task_is_looked_at_before_the_clock()
    {
        var done = new TaskCompletionSource();
        var inTime = Frame.Within(done.Task, 1);
        var late = Frame.Within(new TaskCompletionSource().Task, 1);
        Run(0.9);
        Time.Advance(5);
        done.SetResult();
        Run();
        Run();

        Assert.True(inTime.IsCompletedSuccessfully && inTime.Result);
        Assert.True(late.IsCompletedSuccessfully && !late.Result);
    }

    [Fact]
    public void Work_on_another_thread_comes_back_to_the_main_thread()
    {
        var main = Environment.CurrentManagedThreadId;
        var (worker, back) = (0, 0);
        async Task Work()
        {
            worker = await Frame.OnWorker(() => Environment.CurrentManagedThreadId);
            back = Environment.CurrentManagedThreadId;
        }

        Work().Forget();
        Run();
        Assert.NotEqual(main, worker);
        Assert.Equal(main, back);
    }

    [Fact]
    public void The_turned_clock_waits_for_workers_but_not_for_whom_they_wait_for()
    {
        var host = new TaskCompletionSource();
        async Task Ask()
        {
            await Frame.OnWorker(async () =>
            {
                Thread.Sleep(50);
                Told.Add("asked");
                await host.Task;
                Thread.Sleep(50);
            });
            Told.Add("answered");
        }

        Ask().Forget();
        Run(1);
        Assert.Equal(["asked"], Told);

        host.SetResult();
        Run();
        Assert.Equal(["asked", "answered"], Told);
    }

    [Fact]
    public void Forgotten_work_logs_its_error_once_and_stops_quietly()
    {
        async Task Fail()
        {
            await Frame.Next();
            throw new InvalidOperationException("lost");
        }

        Fail().Forget();
        var routine = Routine.Start(token => Frame.Delay(10, token));
        Run();
        routine.Stop();
        Run();

        Assert.Contains("lost", Assert.Single(TakeErrors()));
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void What_is_cancelled_in_the_frame_in_which_it_is_due_does_not_go_on()
    {
        var end = new CancellationTokenSource();
        async Task First()
        {
            await Frame.Next();
            end.Cancel();
        }

        First().Forget();
        Note("second", Frame.Next(end.Token));
        Run();

        Assert.Empty(Told);
    }

    [Fact]
    public void The_machines_clock_keeps_pace_and_counts_from_the_start_of_the_game()
    {
        // A busy machine may halt this anywhere: what passes lies between two measures.
        var (clock, longest) = (new SystemTime(), Stopwatch.StartNew());
        var (start, shortest) = (clock.Seconds, Stopwatch.StartNew());
        Thread.Sleep(50);
        var min = shortest.Elapsed.TotalSeconds;
        Assert.InRange(clock.Seconds - start, min - 0.001, longest.Elapsed.TotalSeconds + 0.001);

        // The first look at the machine's calendar takes a moment too.
        var started = Process.GetCurrentProcess().StartTime;
        var age = (DateTime.Now - started).TotalSeconds;
        Assert.InRange(clock.Seconds, age - 0.5, (DateTime.Now - started).TotalSeconds + 0.5);
    }

    [Fact]
    public void At_rest_the_loop_sleeps_until_the_next_wait()
    {
        Stage.Root.Add(new SceneObject { new Updating() });
        Run();
        Stage.RunFrame(static _ => { });
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        _ = Frame.Delay(3);
        Assert.Equal(3, Stage.UntilNextFrame()!.Value, 3);

        _ = Frame.Until(() => false);
        Assert.Equal(0.1, Stage.UntilNextFrame()!.Value, 3);

        Clock.Scale = 0;
        _ = Frame.Next();
        Assert.Equal(0, Stage.UntilNextFrame());

        Stage.RunFrame(static _ => { });
        Assert.Equal(0.1, Stage.UntilNextFrame()!.Value, 3);
        _ = Frame.End();
        Assert.Equal(0, Stage.UntilNextFrame());
    }

    private void Note(string name, Task task)
    {
        async Task Wait()
        {
            await task;
            Told.Add(name);
        }

        Wait().Forget();
    }

    private sealed class Updating : Component, IUpdated
    {
        public float LongestStep { get; private set; }

        void IUpdated.OnUpdate() => LongestStep = Math.Max(LongestStep, Math.Max(Clock.Delta, Clock.UnscaledDelta));
    }

    private sealed class Noting(List<string> received) : Component
    {
        public void Note() => received.Add("clip");
    }
}
