namespace Lexora.Engine;

public sealed partial class Stage
{
    /// <summary>
    /// Maximum time in seconds between two frames of an idle game. If a timer expires while the machine sleeps, the
    /// game notices it within this time after waking up.
    /// </summary>
    public const double MaxIdleTime = 60;

    /// <summary>
    /// Seconds between two checks of conditions in an idle game. The interval grows up to
    /// <see cref="MaxIdlePollInterval"/> as long as nothing else happens.
    /// </summary>
    private const double IdlePollInterval = 0.1;
    private const double MaxIdlePollInterval = 1;

    private readonly List<SceneObject> destroyed = [];
    private double idlePollInterval = IdlePollInterval;
    private readonly HashSet<LayoutGroup> pendingLayouts = [];
    private bool wasIdle;

    public long FrameCount { get; private set; }

    /// <summary>Whether something looks different since the last drawn frame.</summary>
    public bool NeedsDrawing { get; set; } = true;

    /// <summary>
    /// Runs one frame: queued work, input, updates, waits, animations, layout, drawing, end-of-frame waits,
    /// destruction.
    /// </summary>
    /// <param name="draw">Called with the painter if there is something new to draw.</param>
    public void RunFrame(Action<Painter>? draw = null)
    {
        FrameCount++;
        if (Clock.Advance(wasIdle) is > 0 and var seconds)
        {
            Notify(MachineResumed, listener => listener(seconds));
        }

        idlePollInterval =
            UntilDue(drawn: draw != null) == 0 ? IdlePollInterval : Math.Min(2 * idlePollInterval, MaxIdlePollInterval);
        MainThread.Run();
        Pointer.Dispatch();
        Updates.Run();
        Waits.Run(FrameCount);
        MainThread.Run();
        Animations.Run();
        MainThread.Run();
        ArrangeLayouts();
        if (draw != null && NeedsDrawing)
        {
            NeedsDrawing = false;
            draw(new Painter(this));
        }

        EndWaits.Run(FrameCount + 1);
        MainThread.Run();
        DestroyMarked();
        wasIdle = UntilNextFrame(drawn: draw != null) is not 0;
    }

    /// <summary>
    /// Seconds until the next frame is needed: 0 for immediately, null if only input can change anything.
    /// </summary>
    public double? UntilNextFrame(bool drawn = true) =>
        Waits.HasConditions ? Earlier(UntilDue(drawn), idlePollInterval) : UntilDue(drawn);

    internal void DestroyLater(SceneObject sceneObject) => destroyed.Add(sceneObject);

    internal void ArrangeLater(LayoutGroup group) => pendingLayouts.Add(group);

    private double? UntilDue(bool drawn) =>
        (NeedsDrawing && drawn) || MainThread.HasWork || Pointer.HasEvents || Updates.HasStarting
            ? 0
            : Earlier(Earlier(Waits.UntilNext(), EndWaits.UntilNext()), Animations.UntilNext);

    private static double? Earlier(double? one, double? other) =>
        one == null || other == null ? one ?? other : Math.Min(one.Value, other.Value);

    private void ArrangeLayouts()
    {
        // Repeat this until no layout is pending: arranging a group can change its size, and then the group around it
        // must be arranged again.
        for (var round = 0; round < 10 && pendingLayouts.Count > 0; round++)
        {
            var groups = pendingLayouts.ToArray();
            pendingLayouts.Clear();
            foreach (var group in groups)
            {
                group.ArrangeIfActive();
            }
        }
    }

    private void DestroyMarked()
    {
        while (destroyed.Count > 0)
        {
            var batch = destroyed.ToArray();
            destroyed.Clear();
            foreach (var sceneObject in batch)
            {
                sceneObject.DestroyNow();
            }
        }
    }
}
