namespace Vex.Extensions;

/// <summary>Runs actions from other threads on the main thread.</summary>
public sealed class DispatcherHelper : Component, IUpdated
{
    private static readonly Lock QueueLock = new();
    private static List<Action> actions = [];
    private static DispatcherHelper? instance;
    private static Thread? mainThread;

    public static bool isMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Runs the action immediately if called on the main thread. Otherwise runs it in the next frame, in the order of
    /// the calls.
    /// </summary>
    public static void InvokeAsync(Action action)
    {
        if (isMainThread && instance != null)
        {
            action();
            return;
        }

        lock (QueueLock)
        {
            if (instance != null)
            {
                actions.Add(action);
                Frame.Post(static () => { }); // wakes an idle game
                return;
            }
        }

        Log.Error("No Dispatcher exists in the scene. Actions will not be invoked!");
    }

    /// <summary>Like <see cref="InvokeAsync"/>, but waits for the action and rethrows its exception.</summary>
    public static void Invoke(Action action)
    {
        var run = new Task(action);
        InvokeAsync(run.RunSynchronously);
        while (!run.IsCompleted && instance != null)
        {
            Thread.Sleep(5);
        }

        if (run.IsCompleted)
        {
            run.GetAwaiter().GetResult();
        }
    }

    protected override void OnCreated()
    {
        if (instance != null)
        {
            Destroy();
            return;
        }

        mainThread = Thread.CurrentThread;
        instance = this;
        Object.StaysAcrossScenes = true;
    }

    /// <summary>Runs the queued actions. Actions that other threads queue meanwhile run in the next frame.</summary>
    void IUpdated.OnUpdate()
    {
        List<Action> pending;
        lock (QueueLock)
        {
            pending = actions;
            actions = [];
        }

        foreach (var action in pending)
        {
            try
            {
                action();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "[DispatcherHelper] A queued action failed");
            }
        }
    }

    protected override void OnDestroyed()
    {
        lock (QueueLock)
        {
            if (instance == this)
            {
                instance = null;
            }
        }
    }
}
