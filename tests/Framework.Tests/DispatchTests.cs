/*
 * Tests how actions reach the main thread through `DispatcherHelper`. Other threads post actions,
 * `Run` advances the stage so that the helper in the scene runs them, and the tests compare what
 * was received and which errors were logged. The helper has to be in the scene before anything is
 * posted.
 */
namespace Lexora.Framework.Tests;

public class DispatchTests : StageTest
{
    [Fact]
    public void Actions_posted_from_other_threads_run_in_order_in_the_next_frame()
    {
        Stage.Root.Add(new SceneObject { new DispatcherHelper() });
        OnOtherThread(() =>
        {
            DispatcherHelper.InvokeAsync(() => throw new InvalidOperationException("lost"));
            DispatcherHelper.InvokeAsync(() =>
            {
                Received.Add("first");
                // Already on the main thread, so this runs immediately and lands before "second".
                DispatcherHelper.InvokeAsync(() => Received.Add("at once"));
                // Joins the other thread from inside an action, which would hang if `InvokeAsync`
                // waited for its action.
                OnOtherThread(() => DispatcherHelper.InvokeAsync(() => Received.Add("a frame later")));
            });
            DispatcherHelper.InvokeAsync(() => Received.Add("second"));
        });
        Assert.Empty(Received);

        Run();
        Assert.Equal(["first", "at once", "second"], Received);
        Assert.Contains("lost", Assert.Single(TakeErrors()));

        Run();
        Assert.Equal("a frame later", Received.Last());
    }

    [Fact]
    public void Action_posted_without_a_dispatcher_in_the_scene_is_dropped_with_an_error()
    {
        DispatcherHelper.InvokeAsync(() => Received.Add("ran"));
        Stage.Root.Add(new SceneObject { new DispatcherHelper() });
        Run();

        Assert.Empty(Received);
        Assert.Equal(["No Dispatcher exists in the scene. Actions will not be invoked!"], TakeErrors());
    }

    [Fact]
    public void Exception_in_an_action_invoked_on_the_main_thread_is_rethrown_to_the_caller()
    {
        Stage.Root.Add(new SceneObject { new DispatcherHelper() });
        var waiting = Task.Run(() => DispatcherHelper.Invoke(() => throw new InvalidOperationException("lost")));
        // `Invoke` waits for the main thread, so frames have to go on until the task completes.
        // Blocking here would deadlock.
        while (!waiting.IsCompleted)
        {
            Run();
        }

        Assert.Throws<InvalidOperationException>(() => waiting.GetAwaiter().GetResult());
    }

    private static void OnOtherThread(Action action)
    {
        var thread = new Thread(() => action());
        thread.Start();
        thread.Join();
    }
}
