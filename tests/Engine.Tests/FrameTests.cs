/*
 * Checks everything that waits on the frame loop: delays, cues, timeouts, routines, work on other
 * threads, and the time the loop may sleep. The tests start waits, move the simulated time with
 * Time.Advance or run frames with Run, and then compare the names collected in Received. The order
 * of the names is part of the result, because it shows which wait resumed first. Record connects a
 * task to that list. A few tests also use real time, where other threads or the system clock are
 * involved.
 */
using System.Diagnostics;

namespace Lexora.Engine.Tests;

public sealed class FrameTests : StageTest
{
    [Fact]
    public void Delays_complete_in_the_order_of_their_end_times()
    {
        // The longer delay is started first, so an order by start time would fail the test.
        Record("late", Frame.Delay(0.30));
        Record("early", Frame.Delay(0.29));
        Record("next", Frame.Next());
        Record("now", Frame.Delay(0));
        // Even a delay of 0 must not complete at once; it waits for the next frame like the
        // others.
        Assert.Empty(Received);

        Run();
        Assert.Equal(["now", "next"], Received);

        // The time adds up to at least 0.09 + 0.25 = 0.34 s, which is past the end of both delays.
        Time.Advance(0.09);
        Run(0.25);
        Assert.Equal(["now", "next", "early", "late"], Received);
    }

    [Fact]
    public void Delay_and_animation_with_the_same_duration_end_in_the_same_frame()
    {
        // The event at the end of the clip names the Record method of EventRecorder, which adds
        // "clip" to the list.
        var clip = new Animator(
            new() { States = [new State("Play") { Clip = new(0.2f) { { 0.2f, nameof(EventRecorder.Record) } } }] }
        );
        Stage.Root.Add(new SceneObject { new EventRecorder(Received), clip });
        Record("delay", Frame.Delay(0.2));
        Tween.Run(null, 0.2f, static _ => { }, completed: () => Received.Add("tween"));

        // The animation starts to advance in this frame.
        Stage.RunFrame();
        // 0.2 s are 12 frames of 1/60 s. After 11 of them nothing may have ended, and the 12th
        // must end all three, in the order of delay, animation and tween.
        for (var frame = 0; frame < 11; frame++)
        {
            Run();
        }

        Assert.Empty(Received);
        Run();
        Assert.Equal(["delay", "clip", "tween"], Received);
    }

    [Fact]
    public void DelayUntilPlayerActive_waits_for_input_if_the_player_is_away()
    {
        Record("there", Frame.DelayUntilPlayerActive(5));
        Record("gone", Frame.DelayUntilPlayerActive(15));
        // No input arrives for 60 s. The wait of 5 s ends by itself, but the one of 15 s stays
        // open far beyond its duration.
        Run(60);
        Assert.Equal(["there"], Received);
        // Null means that no frame is due. The open wait must not keep the loop awake, because
        // only input can end it.
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        Stage.Pointer.Move(default);
        Run(0.1);
        Assert.Equal(["there", "gone"], Received);
    }

    [Fact]
    public void Waiting_for_a_Cue_ends_when_it_is_raised_canceled_or_timed_out()
    {
        var cue = new Cue();
        var caller = new CancellationTokenSource();
        Record("called", cue.Wait(5));
        Record("cancelled", cue.Wait(5, caller.Token));
        Run(0.1);
        caller.Cancel();
        Run(0.1);
        // Record adds a name only if its task ends without an exception, so a canceled Cue.Wait
        // must complete normally, unlike a canceled Frame.Next.
        Assert.Equal(["cancelled"], Received);

        cue.Raise();
        Run(0.1);
        // A cue does not remember that it was raised: this later wait is still open after 0.4 s
        // and ends only through its timeout of 0.5 s.
        Record("late", cue.Wait(0.5));
        Run(0.4);
        Assert.Equal(["cancelled", "called"], Received);
        Run(0.2);
        Assert.Equal(["cancelled", "called", "late"], Received);
    }

    [Fact]
    public void Tasks_that_wait_for_a_frame_or_a_delay_complete_even_if_started_on_many_threads()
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

        // Eight tasks for each of the four kinds of wait, with 500 waits each, make 32 × 500 =
        // 16,000 completions.
        var waits = Task.WhenAll(Enumerable.Range(0, 32).Select(i => Task.Run(() => Wait(i % 4))));
        // The limit of 20 s applies to the time without progress rather than to the whole test, so
        // a slow machine passes. A lost wait leaves its task stuck, and the count below is then
        // too low.
        var rest = Stopwatch.StartNew();
        var before = 0;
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
    public void Delay_started_on_another_thread_wakes_the_idle_frame_loop()
    {
        Run();
        var woken = 0;
        Stage.WakeRequested += () => woken++;
        // Let 30 s pass without a frame. The delay must count from the time it was started, not
        // from the last frame, or it would already be over in the next one.
        Time.Advance(30);
        var wait = Task.Run(static () => Frame.Delay(1));
        Assert.True(SpinWait.SpinUntil(() => woken > 0, 5000));
        Stage.RunFrame();
        Run(0.9);
        Assert.False(wait.IsCompleted);
        Run(0.2);
        // The delay ends in a frame, but the task around it completes on a thread of the pool, so
        // this needs a short wait in real time.
        Assert.True(SpinWait.SpinUntil(() => wait.IsCompleted, 5000));
    }

    [Fact]
    public void Only_delays_in_real_time_count_the_time_while_the_computer_is_asleep()
    {
        var watcher = new Updating();
        Stage.Root.Add(new SceneObject { watcher });
        // Run the test once with an idle stage and once with a tween that still moves, since the
        // jump must be handled the same way in both cases.
        foreach (var moving in (bool[])[false, true])
        {
            var tween = moving ? Tween.Run(null, 1000, static _ => { }) : null;
            Run();
            Run();
            Record("game", Frame.Delay(90));
            Record("frame", Frame.Delay(90, Engine.Time.Unscaled));
            Record("real", Frame.Delay(90, Engine.Time.Real));
            // A jump of 8 hours between two frames looks like a computer that was asleep. It
            // exceeds the 90 s of all three delays, but only the one in real time may count it.
            Time.Advance(8 * 3600);
            Run();
            Assert.Equal(["real"], Received);

            tween?.Kill();
            // Let the two remaining delays end before the list is cleared, so that they can't add
            // their names in the second round.
            Run(100);
            Received.Clear();
        }

        // The upper limit shows that the 8 hours reached components as a step of at most 0.1 s.
        // The lower one, slightly less than 1/60 s, shows that the watcher was updated at all.
        Assert.InRange(watcher.LongestStep, 1 / 61f, 0.1f);
    }

    [Fact]
    public void Game_time_can_be_paused_while_frame_time_continues()
    {
        Clock.Scale = 0;
        Record("game", Frame.Delay(0.1));
        Record("frame", Frame.Delay(0.1, Engine.Time.Unscaled));
        Run(0.5);
        Assert.Equal(["frame"], Received);

        Clock.Scale = 2;
        // At double speed, 0.06 s are 0.12 s of game time, enough for the delay of 0.1 s. At
        // normal speed they would not be.
        Run(0.06);
        Assert.Equal(["frame", "game"], Received);
    }

    [Fact]
    public void Wait_with_a_timeout_succeeds_if_its_task_finished_before_the_timeout_was_checked()
    {
        var done = new TaskCompletionSource();
        var inTime = Frame.Within(done.Task, 1);
        var late = Frame.Within(new TaskCompletionSource().Task, 1);
        Run(0.9);
        // When the next frame checks the waits, the timeout of 1 s has passed and the task has
        // finished too. The finished task must win, while the other wait returns false instead of
        // throwing.
        Time.Advance(5);
        done.SetResult();
        Run();
        Run();

        Assert.True(inTime.IsCompletedSuccessfully && inTime.Result);
        Assert.True(late.IsCompletedSuccessfully && !late.Result);
    }

    [Fact]
    public void Awaiting_work_on_a_worker_thread_resumes_on_the_main_thread()
    {
        var main = Environment.CurrentManagedThreadId;
        var worker = 0;
        var back = 0;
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
    public void WaitForWorkers_waits_for_running_work_but_not_for_pending_responses()
    {
        var host = new TaskCompletionSource();
        async Task SendRequest()
        {
            await Frame.OnWorker(async () =>
            {
                // The sleep keeps the worker busy, so Run must wait for it to get "requested". It
                // must not wait for the host task, which is completed only after Run returns and
                // would block the test forever.
                Thread.Sleep(50);
                Received.Add("requested");
                await host.Task;
                Thread.Sleep(50);
            });
            Received.Add("received");
        }

        SendRequest().Forget();
        Run(1);
        Assert.Equal(["requested"], Received);

        host.SetResult();
        Run();
        Assert.Equal(["requested", "received"], Received);
    }

    [Fact]
    public void Forget_on_a_task_logs_its_exception_once_and_ignores_cancellation()
    {
        async Task Fail()
        {
            // Waiting for a frame first makes the exception occur after Forget has returned, not
            // while Fail is being called.
            await Frame.Next();
            throw new InvalidOperationException("lost");
        }

        Fail().Forget();
        var routine = Routine.Start(token => Frame.Delay(10, token));
        Run();
        routine.Stop();
        Run();

        // Exactly one error proves two things: the exception was logged once, and the cancellation
        // of the stopped routine was not logged.
        Assert.Contains("lost", Assert.Single(TakeErrors()));
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void Routine_counts_as_stopped_immediately_after_Stop_or_the_end_of_its_owner()
    {
        using var owner = new CancellationTokenSource();
        var stopped = Routine.Start(token => Frame.Delay(10, token));
        var owned = Routine.Start(token => Frame.Delay(10, token), owner.Token);
        Assert.True(stopped.IsRunning && owned.IsRunning);
        stopped.Stop();
        owner.Cancel();
        // No frame runs between stopping and this check, so IsRunning must not depend on the task
        // having processed its cancellation.
        Assert.False(stopped.IsRunning || owned.IsRunning);
    }

    [Fact]
    public void Delay_canceled_in_the_same_frame_in_which_it_ends_does_not_complete()
    {
        var end = new CancellationTokenSource();
        async Task First()
        {
            await Frame.Next();
            end.Cancel();
        }

        // First must start before the second wait, so that it resumes first in the frame and
        // cancels the token while the other wait is already due.
        First().Forget();
        Record("second", Frame.Next(end.Token));
        Run();

        Assert.Empty(Received);
    }

    [Fact]
    public void System_time_counts_the_real_seconds_since_the_process_started()
    {
        // A busy machine can interrupt the test anywhere, so compare the elapsed time with a shorter and a longer
        // measurement.
        var clock = new SystemTime();
        var longest = Stopwatch.StartNew();
        var start = clock.Seconds;
        var shortest = Stopwatch.StartNew();
        Thread.Sleep(50);
        var min = shortest.Elapsed.TotalSeconds;
        // Arguments are evaluated from left to right, so the clock is read after the shorter
        // measurement was taken and before the longer one is.
        Assert.InRange(clock.Seconds - start, min - 0.001, longest.Elapsed.TotalSeconds + 0.001);

        // Measure the age of the process before and after reading the clock, because the first use of the local time is
        // slow.
        var started = Process.GetCurrentProcess().StartTime;
        var age = (DateTime.Now - started).TotalSeconds;
        Assert.InRange(clock.Seconds, age - 0.5, (DateTime.Now - started).TotalSeconds + 0.5);
    }

    [Fact]
    public void Idle_frame_loop_sleeps_until_the_next_wait_is_due()
    {
        Stage.Root.Add(new SceneObject { new Updating() });
        Run();
        Stage.RunFrame(static _ => { });
        // A component with an update method alone does not request frames, so the loop may sleep
        // without a limit.
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        _ = Frame.Delay(3);
        Assert.Equal(3, Stage.UntilNextFrame()!.Value, 3);

        _ = Frame.Until(() => false);
        // A condition can change without notice, so it is checked every 0.1 s, which is earlier
        // than the end of the 3 s delay.
        Assert.Equal(0.1, Stage.UntilNextFrame()!.Value, 3);

        Clock.Scale = 0;
        _ = Frame.Next();
        // A wait for the next frame makes one due at once, even while game time is paused. After
        // that frame, the open condition sets the interval again.
        Assert.Equal(0, Stage.UntilNextFrame());

        Stage.RunFrame(static _ => { });
        Assert.Equal(0.1, Stage.UntilNextFrame()!.Value, 3);
        _ = Frame.End();
        Assert.Equal(0, Stage.UntilNextFrame());
    }

    /// <summary>
    /// Adds the name once the task completes. If the task is canceled or fails, the await throws
    /// and the name is never added, so a missing name is meaningful too.
    /// </summary>
    private void Record(string name, Task task)
    {
        async Task Wait()
        {
            await task;
            Received.Add(name);
        }

        Wait().Forget();
    }

    private sealed class Updating : Component, IUpdated
    {
        public float LongestStep { get; private set; }

        /// <summary>
        /// Takes the larger of the scaled and unscaled steps, so that one value covers both clocks.
        /// </summary>
        void IUpdated.OnUpdate() => LongestStep = Math.Max(LongestStep, Math.Max(Clock.Delta, Clock.UnscaledDelta));
    }

    private sealed class EventRecorder(List<string> received) : Component
    {
        public void Record() => received.Add("clip");
    }
}
