namespace Vex.Extensions;

/// <summary>Brings work of other threads to the main thread.</summary>
public sealed class DispatcherHelper : Component, IUpdated
{
    private static readonly Lock QueueLock = new();
    private static List<Action> actions = [];
    private static DispatcherHelper? instance;
    private static Thread? mainThread;

    public static bool isMainThread => Thread.CurrentThread == mainThread;

    /// <summary>Runs the action at once on the main thread, else in its next frame, in the order of the calls.</summary>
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
                Frame.Post(static () => { }); // wakes a game at rest
                return;
            }
        }

        Log.Error("No Dispatcher exists in the scene. Actions will not be invoked!");
    }

    /// <summary>Like <see cref="InvokeAsync"/>, but waits for the action and throws what it throws.</summary>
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

    /// <summary>What other threads queue meanwhile waits for the next frame.</summary>
    void IUpdated.OnUpdate()
    {
        List<Action> due;
        lock (QueueLock)
        {
            (due, actions) = (actions, []);
        }

        foreach (var action in due)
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
