using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The game's window. Runs the frame loop of a stage, forwards input to it and shows what it draws.</summary>
public sealed unsafe partial class Window : IDisposable
{
    /// <summary>Seconds between two frames while the window isn't visible.</summary>
    private const double HiddenFrameTime = 0.1;

    /// <summary>Seconds without events after which an idle game frees unused memory.</summary>
    private const double IdleCleanupDelay = 0.5;

    private readonly KeyValueStore? store;
    private WindowPlacement placement;
    private readonly GCHandle self;
    private readonly uint wakeEvent;
    private readonly PosixSignalRegistration[] signals;
    private Stage? stage;
    private bool isClosing;
    private bool isInFrame;
    private bool isShown;
    private double nextFrameAt;

    /// <param name="id">Application ID by which the desktop finds the program's icon.</param>
    /// <param name="drawnBy">How the window is drawn; null for the best available way.</param>
    /// <param name="loadingStore">Where the window's placement is saved.</param>
    public Window(string title, string id = "", RenderBackend? drawnBy = null, Task<KeyValueStore>? loadingStore = null)
    {
        MemoryCleanup.ConfigureHeap();

        // Allow the screen saver while the game is in the background. In the foreground it stays off, since players
        // need time to think.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_APP_ID, id);

        // Disable XInput2. With it, SDL reports some clicks twice if they are short or at the edge of the window.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");

        // The window handles touches itself. Pens still simulate a mouse, but must not simulate touches as well.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0");
        if (!InitializeVideo())
        {
            throw new InvalidOperationException($"there is no screen for its window ({SDL_GetError()})");
        }

        store = loadingStore?.GetAwaiter().GetResult();
        var (minWidth, minHeight) = GetMinSize();
        placement =
            WindowPlacement.Parse(store?.GetText(PlacementKey) ?? "")?.EnlargedTo(minWidth, minHeight) is { } previous
            && IsOnAnyScreen(previous)
                ? previous
                : DefaultPlacement();
        Surface = WindowSurface.Open(title, placement.Width, placement.Height, drawnBy);
        SDL_SetWindowMinimumSize(Surface.Window, minWidth, minHeight);
        SDL_SetWindowPosition(Surface.Window, placement.X, placement.Y);
        if (placement.IsMaximized)
        {
            SDL_MaximizeWindow(Surface.Window);
        }

        wakeEvent = SDL_RegisterEvents(1);
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&DrawWhileResizing, GCHandle.ToIntPtr(self));

        // Ctrl+C and the end of the session close the game like the window's close button, so that it can save.
        signals =
        [
            .. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(static signal =>
                PosixSignalRegistration.Create(signal, static context =>
                {
                    context.Cancel = true;
                    Push((uint)SDL_EventType.SDL_EVENT_QUIT);
                })
            ),
        ];
    }

    /// <summary>Opens the window. If that fails, shows the reason to the player and returns null.</summary>
    public static Window? Open(string title, string id, RenderBackend? drawnBy, Task<KeyValueStore>? loadingStore)
    {
        try
        {
            return new(title, id, drawnBy, loadingStore);
        }
        catch (InvalidOperationException exception)
        {
            var sentence = $"{title} can't start: {exception.Message}.";
            if (!SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, sentence, null))
            {
                Console.Error.WriteLine(sentence);
            }

            Environment.ExitCode = 1;
            return null;
        }
    }

    /// <summary>The surface that shows the frames. Tests replace it.</summary>
    internal WindowSurface Surface { get; set; }

    private bool IsVisible =>
        !Has(
            SDL_WindowFlags.SDL_WINDOW_MINIMIZED
                | SDL_WindowFlags.SDL_WINDOW_HIDDEN
                | SDL_WindowFlags.SDL_WINDOW_OCCLUDED
        );

    /// <summary>Runs the stage until the window is closed.</summary>
    public void Run(Stage running)
    {
        SDL_ShowWindow(Surface.Window);
        stage = running;
        stage.WakeRequested += Wake;
        Resize();
        UpdateScreenSize();
        while (!isClosing)
        {
            RunFrame();
            if (!isClosing)
            {
                ProcessEvents();
            }
        }

        stage.WakeRequested -= Wake;
        SavePlacement();
    }

    /// <summary>Ends <see cref="Run"/> after the current frame.</summary>
    public void Close() => isClosing = true;

    public void Dispose()
    {
        Array.ForEach(signals, static signal => signal.Dispose());
        SDL_RemoveEventWatch(&DrawWhileResizing, GCHandle.ToIntPtr(self));
        self.Free();
        SDL_DestroyCursor(handCursor);
        Surface.Dispose();
        if (SoundDevice.Close())
        {
            SDL_Quit();
        }
    }

    private static bool InitializeVideo()
    {
        const string Accents = "XCOMPOSEFILE";
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable(Accents) != null)
        {
            return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        }

        // Prevent X11 from loading the rules for typing accents, which takes a tenth of the native program's startup
        // time. The game has no text fields, but programs that it opens do, so remove the variable again.
        SDL_setenv_unsafe(Accents, "/dev/null", 1);
        var isFound = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_unsetenv_unsafe(Accents);
        return isFound;
    }

    /// <summary>
    /// Draws a frame from within the event callback, because some systems block the event loop while the player resizes
    /// the window.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool DrawWhileResizing(nint window, SDL_Event* sdlEvent)
    {
        if (
            sdlEvent->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED
            && GCHandle.FromIntPtr(window).Target is Window { stage: not null, isInFrame: false } self
            && Frame.IsMainThread
        )
        {
            self.Resize();
            self.RunFrame();
        }

        return true;
    }

    /// <summary>Whether the window has any of these flags.</summary>
    private bool Has(SDL_WindowFlags flags) => (SDL_GetWindowFlags(Surface.Window) & flags) != 0;

    private void RunFrame(bool isDrawn = true)
    {
        isInFrame = true;
        isShown = false;
        stage!.RunFrame(isDrawn && IsVisible ? Show : null);
        UpdateCursor();
        isInFrame = false;
    }

    private void Show(Painter painter)
    {
        Surface.Show(painter);
        isShown = true;
        if (stage!.FrameCount == 1)
        {
            Log.Info("[Window] The first picture is shown");
        }
    }

    /// <summary>Waits until the next frame is due, and handles events meanwhile.</summary>
    private void ProcessEvents()
    {
        SDL_Event sdlEvent;
        var isVisible = IsVisible;
        var idleTime = stage!.UntilNextFrame(isVisible) ?? Stage.MaxIdleTime;
        if (idleTime > 0)
        {
            // Free unused memory only after a period without events. Other threads still need memory while they are
            // working, and report their results as events.
            var needsCleanup = idleTime > IdleCleanupDelay && MemoryCleanup.IsDue;
            if (
                SDL_WaitEventTimeout(
                    &sdlEvent,
                    Milliseconds(Math.Min(idleTime, needsCleanup ? IdleCleanupDelay : Stage.MaxIdleTime))
                )
            )
            {
                HandleEvent(sdlEvent);
            }
            else if (needsCleanup)
            {
                Surface.PurgeCache();
                MemoryCleanup.ReleaseUnused();
            }
        }
        else
        {
            // During animations, handle all events until the next frame together. With vertical sync, presenting a
            // frame already blocks until the screen refreshes, so wait for only half a frame here. This still limits
            // the frame rate if the graphics driver has disabled vertical sync.
            var frameTime =
                !isVisible ? HiddenFrameTime
                : isShown && Surface.UsesVSync ? Surface.FrameTime / 2
                : Surface.FrameTime;
            nextFrameAt = Math.Max(nextFrameAt + frameTime, Clock.Real);
            while (
                nextFrameAt - Clock.Real > 0.0005
                && SDL_WaitEventTimeout(&sdlEvent, Milliseconds(nextFrameAt - Clock.Real))
            )
            {
                HandleEvent(sdlEvent);
                if (sdlEvent.type == wakeEvent)
                {
                    // Run the work of the wake event immediately, not in the next drawn frame. Otherwise startup would
                    // take longer, because it consists of many short tasks in a row.
                    RunFrame(isDrawn: false);
                }
            }
        }

        while (SDL_PollEvent(&sdlEvent))
        {
            HandleEvent(sdlEvent);
        }

        static int Milliseconds(double seconds) => (int)Math.Ceiling(Math.Max(0, seconds) * 1000);
    }

    private void Resize()
    {
        int width,
            height;
        SDL_GetWindowSizeInPixels(Surface.Window, &width, &height);
        if (stage!.PixelSize != new Vector2(width, height) && width > 0 && height > 0)
        {
            stage.Resize(width, height);
        }
    }

    private void UpdateScreenSize()
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(Surface.Window));
        if (mode != null)
        {
            stage!.ScreenSize = new Vector2(mode->w, mode->h) * mode->pixel_density;
        }
    }

    private void Wake() => Push(wakeEvent);

    /// <summary>Adds an event to SDL's queue. Thread-safe.</summary>
    internal static void Push(uint type)
    {
        var sdlEvent = new SDL_Event { type = type };
        SDL_PushEvent(&sdlEvent);
    }
}
