using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>The running game: its tree of objects, its frame loop, its input and its picture. There is one in a process.</summary>
public sealed class Stage : IDisposable
{
    public const float CanvasWidth = 1080;
    public const float CanvasHeight = 1920;

    /// <summary>At rest, conditions are still looked at this often.</summary>
    private const double RestingStep = 0.1;

    private readonly SynchronizationContext? formerContext = SynchronizationContext.Current;
    private readonly List<SceneObject> destroyed = [];
    private readonly HashSet<LayoutGroup> unarranged = [];
    private bool rested;

    public Stage(ITimeSource? time = null, float width = CanvasWidth, float height = CanvasHeight)
    {
        if (Current != null)
        {
            throw new InvalidOperationException("Another stage is running.");
        }

        Current = this;
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Clock.Reset(time ?? new SystemTime());
        Pointer = new Pointer(this);
        Root = new SceneObject("Root") { Box.Sized(width, height) };
        Root.EnterStage(this);
        Root.WakeUp();
        Resize(width, height);
    }

    public static Stage? Current { get; private set; }

    /// <summary>The whole window. Its children are the roots of the open scene and what stays across scenes.</summary>
    public SceneObject Root { get; }

    public Pointer Pointer { get; }

    public string SceneName { get; private set; } = "";

    /// <summary>Pixels for one unit of the canvas.</summary>
    public float PixelScale { get; private set; }

    /// <summary>The window in pixels.</summary>
    public Vector2 PixelSize { get; private set; }

    /// <summary>The window in units of the canvas, whose top left corner is 0,0.</summary>
    public SKRect VisibleRect => Root.Box.CanvasRect;

    public long FrameCount { get; private set; }

    /// <summary>Whether something looks different since the last picture.</summary>
    public bool NeedsDrawing { get; set; } = true;

    /// <summary>The window came to the front (true) or lost the keyboard and mouse (false).</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>The window was hidden (true) or shown again (false).</summary>
    public event Action<bool>? PauseChanged;

    /// <summary>The game is about to close; what must not be lost is written now.</summary>
    public event Action? Quitting;

    /// <summary>The one receiver of the Escape key.</summary>
    public Action? BackReceiver { get; set; }

    internal MainThread MainThread { get; } = new();

    internal UpdateList Updates { get; } = new();

    internal Waits Waits { get; } = new();

    internal Waits EndWaits { get; } = new();

    internal Animations Animations { get; } = new();

    /// <summary>Closes the open scene and brings another to life: all of it is created first, then enabled, in its order.</summary>
    public void Open(Scene scene)
    {
        foreach (var old in Root.Children.ToArray())
        {
            if (!old.StaysAcrossScenes)
            {
                old.DestroyNow();
            }
        }

        SceneName = scene.Name;
        Log.Info($"[Stage] Scene {scene.Name}");
        Root.AddSleeping(scene);
    }

    /// <summary>All living components of the type, in tree order.</summary>
    public IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class => Root.FindAll<T>(includeInactive);

    public void Resize(float pixelWidth, float pixelHeight)
    {
        PixelSize = new(pixelWidth, pixelHeight);
        PixelScale = Math.Min(pixelWidth / CanvasWidth, pixelHeight / CanvasHeight);
        Root.Box.Size = PixelSize / PixelScale;
        Root.Box.Position = new(CanvasWidth / 2, -CanvasHeight / 2);
        NeedsDrawing = true;
    }

    public Vector2 ToCanvas(Vector2 pixel) =>
        (pixel - PixelSize / 2) / PixelScale + new Vector2(CanvasWidth, CanvasHeight) / 2;

    /// <summary>Runs one frame: queued work, input, updates, waits, animations, drawing, end-of-frame waits, destruction.</summary>
    /// <param name="draw">Gets the painter when there is something new to see.</param>
    public void RunFrame(Action<Painter>? draw = null)
    {
        FrameCount++;
        Clock.Advance(rested);
        MainThread.Run();
        Pointer.Deliver();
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
        rested = UntilNextFrame(drawn: draw != null) is not 0;
    }

    /// <summary>Seconds until something has to happen: 0 for at once, none while only input can change anything.</summary>
    public double? UntilNextFrame(bool drawn = true)
    {
        if ((NeedsDrawing && drawn) || MainThread.HasWork || Pointer.HasEvents || Updates.HasStarting)
        {
            return 0;
        }

        var next = Earlier(Earlier(Waits.UntilNext(), EndWaits.UntilNext()), Animations.UntilNext);
        if (Waits.HasConditions)
        {
            next = Earlier(next, RestingStep);
        }

        return next;
    }

    // What comes from outside is told inside the next frame: at rest, the clocks of the last one are long past.
    public void NotifyFocus(bool focused)
    {
        if (!focused)
        {
            Pointer.Lose();
        }

        MainThread.Post(_ => Tell(FocusChanged, listener => listener(focused)), null);
    }

    public void NotifyPause(bool paused) => MainThread.Post(_ => Tell(PauseChanged, listener => listener(paused)), null);

    public void PressBack() => MainThread.Post(_ => BackReceiver?.Invoke(), null);

    /// <summary>Work posted from another thread; a sleeping loop must wake up for it.</summary>
    public event Action? Woken
    {
        add => MainThread.Posted += value;
        remove => MainThread.Posted -= value;
    }

    /// <summary>Whether the stage is closing: nothing new comes to life any more.</summary>
    public bool IsClosing { get; private set; }

    public void Dispose()
    {
        if (Current != this)
        {
            return;
        }

        Tell(Quitting, static listener => listener());
        IsClosing = true;
        Root.DestroyNow();
        MainThread.Run();
        Current = null;
        SynchronizationContext.SetSynchronizationContext(formerContext);
    }

    internal void DestroyLater(SceneObject sceneObject) => destroyed.Add(sceneObject);

    internal void ArrangeLater(LayoutGroup group) => unarranged.Add(group);

    private static double? Earlier(double? one, double? other) =>
        one == null || other == null ? one ?? other : Math.Min(one.Value, other.Value);

    /// <summary>Progress is saved on these occasions, so no listener may keep the others from hearing.</summary>
    private static void Tell<T>(T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                tell(listener);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Stage] {listener.Target}.{listener.Method.Name} failed");
            }
        }
    }

    private void ArrangeLayouts()
    {
        // Arranging a group may change its size and so wake the group around it.
        for (var round = 0; round < 10 && unarranged.Count > 0; round++)
        {
            var groups = unarranged.ToArray();
            unarranged.Clear();
            foreach (var group in groups)
            {
                if (!group.IsDestroyed)
                {
                    group.Arrange();
                }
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
