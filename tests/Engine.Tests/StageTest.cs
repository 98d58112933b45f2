namespace Lexora.Engine.Tests;

/// <summary>Base class of tests that run a stage with a manual clock.</summary>
public abstract class StageTest : IDisposable
{
    private readonly List<string> errors = [];

    protected StageTest()
    {
        Log.WritesToConsole = false;
        Log.LineWritten += Listen;
        Stage = new Stage(Time);
    }

    protected ManualTime Time { get; } = new();

    protected Stage Stage { get; }

    protected List<string> Received { get; } = [];

    protected void Run(double seconds = 0)
    {
        var end = Time.Seconds + seconds;
        do
        {
            Time.Advance(1 / 60.0);
            Frame.WaitForWorkers();
            Stage.RunFrame();
        } while (Time.Seconds < end);
    }

    /// <summary>Runs frames until the task has completed. Fails the test if that takes too long.</summary>
    protected void Finish(Task work)
    {
        for (var timeout = 0; !work.IsCompleted && timeout < 5000; timeout++)
        {
            Run();
            Thread.Sleep(1);
        }

        Assert.True(work.IsCompleted, "The work didn't end within 5000 frames");
        work.GetAwaiter().GetResult();
    }

    /// <summary>Runs a frame and redraws the picture if something has changed.</summary>
    protected void Draw(SKBitmap picture)
    {
        Time.Advance(1 / 60.0);
        Stage.RunFrame(painter =>
        {
            using var canvas = new SKCanvas(picture);
            canvas.Clear();
            painter.Draw(canvas);
        });
    }

    /// <summary>Returns the errors logged so far, which the test expects. All other errors fail the test.</summary>
    protected string[] TakeErrors()
    {
        var taken = errors.ToArray();
        errors.Clear();
        return taken;
    }

    public virtual void Dispose()
    {
        Stage.Dispose();
        Log.LineWritten -= Listen;
        Assert.True(errors.Count == 0, string.Join('\n', errors));
        GC.SuppressFinalize(this);
    }

    private void Listen(LogLevel level, string line)
    {
        if (level == LogLevel.Error)
        {
            errors.Add(line);
        }
    }

    /// <summary>A component that records its lifecycle callbacks.</summary>
    protected sealed class LifecycleRecorder(string name, List<string> received) : Component
    {
        public Action? Created { get; init; }

        protected override void OnCreated()
        {
            received.Add($"{name} created");
            Created?.Invoke();
        }

        protected override void OnEnabled() => received.Add($"{name} enabled");

        protected override void OnStarted() => received.Add($"{name} started");

        protected override void OnDisabled() => received.Add($"{name} disabled");

        protected override void OnDestroyed() => received.Add($"{name} destroyed");
    }
}
