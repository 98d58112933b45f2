using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>The running game: its objects, frame loop, input and drawing. There is only one per process.</summary>
public sealed partial class Stage : IDisposable
{
    public const float CanvasWidth = 1080;
    public const float CanvasHeight = 1920;

    private readonly SynchronizationContext? formerContext = SynchronizationContext.Current;

    public Stage(ITimeSource? time = null, float width = CanvasWidth, float height = CanvasHeight)
    {
        if (Current != null)
        {
            throw new InvalidOperationException("Another stage is already running.");
        }

        Current = this;
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Clock.Reset(time ?? new SystemTime());
        Waits = new(MainThread);
        EndWaits = new(MainThread);
        Pointer = new Pointer(this);
        Root = new SceneObject("Root") { Box.Sized(width, height) };
        Root.EnterStage(this);
        Root.Activate();
        Resize(width, height);
    }

    public static Stage? Current { get; private set; }

    /// <summary>
    /// Covers the whole window. Its children are the root objects of the open scene and those kept across scenes.
    /// </summary>
    public SceneObject Root { get; }

    public Pointer Pointer { get; }

    public VexInputModule InputModule { get; } = new();

    public string SceneName { get; private set; } = "";

    /// <summary>Pixels per unit of the canvas.</summary>
    public float PixelScale { get; private set; }

    /// <summary>Size of the window in pixels.</summary>
    public Vector2 PixelSize { get; private set; }

    /// <summary>Resolution of the screen that shows the window, in pixels. Without a screen, the window's size.</summary>
    public Vector2 ScreenSize
    {
        get => field == default ? PixelSize : field;
        internal set;
    }

    /// <summary>The area of the window in units of the canvas. The canvas starts at 0,0.</summary>
    public SKRect VisibleRect => Root.Box.CanvasRect;

    /// <summary>
    /// The lowest <see cref="Group.Order"/> that is visible, because an object of this order covers the whole window.
    /// Objects of a lower order aren't drawn.
    /// </summary>
    public int MinVisibleOrder
    {
        get;
        set
        {
            field = value;
            NeedsDrawing = true;
        }
    }

    /// <summary>Whether the stage is closing. New objects should no longer be created then.</summary>
    public bool IsClosing { get; private set; }

    internal MainThread MainThread { get; } = new();

    internal UpdateList Updates { get; } = new();

    internal Waits Waits { get; }

    internal Waits EndWaits { get; }

    internal Animations Animations { get; } = new();

    /// <summary>
    /// Closes the open scene and opens another one. All of its objects are created first, then enabled in their order.
    /// </summary>
    public void Open(Scene scene)
    {
        foreach (var old in Root.Children.ToArray())
        {
            if (!old.StaysAcrossScenes)
            {
                old.DestroyNow();
            }
        }

        // Remove all restrictions of input and game time, because the objects that requested them may have been
        // destroyed with the previous scene.
        Pointer.Blocker.ReleaseAll();
        InputModule.ResetRestriction();
        Clock.Scale = 1;
        SceneName = scene.Name;
        Log.Info($"[Stage] Scene {scene.Name}");
        Root.AddRange(scene);
    }

    /// <summary>Returns all components of the type in the scene, in tree order.</summary>
    public IEnumerable<T> FindAll<T>(bool includeInactive = false)
        where T : class => Root.FindAll<T>(includeInactive);

    public void Resize(float pixelWidth, float pixelHeight)
    {
        PixelSize = new(pixelWidth, pixelHeight);
        PixelScale = Math.Min(pixelWidth / CanvasWidth, pixelHeight / CanvasHeight);
        Root.Box.Size = PixelSize / PixelScale;
        Root.Box.Position = new(CanvasWidth / 2, -CanvasHeight / 2);
        NeedsDrawing = true;
        Resized?.Invoke();
    }

    /// <summary>Draws the whole window to a picture.</summary>
    public SKImage TakeScreenshot()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)PixelSize.X, (int)PixelSize.Y));
        new Painter(this).Draw(surface.Canvas);
        return surface.Snapshot();
    }

    public Vector2 ToCanvas(Vector2 pixel) =>
        (pixel - PixelSize / 2) / PixelScale + new Vector2(CanvasWidth, CanvasHeight) / 2;

    public void Dispose()
    {
        if (Current != this)
        {
            return;
        }

        Notify(Quitting, static listener => listener());
        IsClosing = true;
        Root.DestroyNow();
        MainThread.Run();
        Current = null;
        SynchronizationContext.SetSynchronizationContext(formerContext);
    }
}
