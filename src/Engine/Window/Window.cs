using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The game's window: runs the frame loop of a stage, feeds it with input and shows its picture.</summary>
public sealed unsafe partial class Window : IDisposable
{
    /// <summary>Seconds between two frames of a window that nobody can see.</summary>
    private const double HiddenFrameTime = 0.1;

    /// <summary>After so many seconds of rest the game gives memory back.</summary>
    private const double IdleCleanupDelay = 0.5;

    private readonly KeyValueStore? memory;
    private WindowPlacement place;
    private readonly GCHandle self;
    private readonly uint wakeEvent;
    private readonly PosixSignalRegistration[] signals;
    private Stage? stage;
    private bool isClosing;
    private bool isInFrame;
    private bool isShown;
    private double nextFrameAt;

    /// <param name="id">The name by which the desktop knows the program, and finds its icon.</param>
    /// <param name="drawnBy">How pictures are made; the best way is found without it.</param>
    /// <param name="kept">Where the window keeps its size and place from one run to the next. It may still be read meanwhile.</param>
    public Window(string title, string id = "", RenderBackend? drawnBy = null, Task<KeyValueStore>? kept = null)
    {
        MemoryCleanup.ConfigureHeap();

        // The screen stays light for who ponders over a puzzle, but not for a game behind other windows.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_APP_ID, id);

        // Through the newer of X11's two ways of input, SDL hears some short clicks twice, and some presses at the window's edge.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
        if (!InitializeVideo())
        {
            throw new InvalidOperationException($"there is no screen for its window ({SDL_GetError()})");
        }

        memory = kept?.GetAwaiter().GetResult();
        place =
            WindowPlacement.Parse(memory?.GetText(PlacementKey) ?? "") is { } previous && IsOnAnyScreen(previous)
                ? previous
                : DefaultPlacement();
        Surface = WindowSurface.Open(title, place.Width, place.Height, drawnBy);
        SDL_SetWindowMinimumSize(Surface.Window, 270, 480);
        SDL_SetWindowPosition(Surface.Window, place.X, place.Y);
        if (place.IsLargest)
        {
            SDL_MaximizeWindow(Surface.Window);
        }

        wakeEvent = SDL_RegisterEvents(1);
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&DrawWhileResizing, GCHandle.ToIntPtr(self));

        // The end of the player's session or Ctrl+C closes the game as its window's own button does, so that it can save.
        signals =
        [
            .. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(static signal =>
                PosixSignalRegistration.Create(signal, static asked =>
                {
                    asked.Cancel = true;
                    Push((uint)SDL_EventType.SDL_EVENT_QUIT);
                })
            ),
        ];
    }

    /// <summary>Opens the window, or tells the player in one sentence why it can't be.</summary>
    public static Window? Open(string title, string id, RenderBackend? drawnBy, Task<KeyValueStore>? kept)
    {
        try
        {
            return new(title, id, drawnBy, kept);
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

    /// <summary>Tests put another one in its place.</summary>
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

        // X11 would read how all accents are typed, a tenth of the native program's start. Nobody writes in the game, but in what it opens.
        SDL_setenv_unsafe(Accents, "/dev/null", 1);
        var isFound = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_unsetenv_unsafe(Accents);
        return isFound;
    }

    /// <summary>Some systems hold the loop while the player pulls at the window's edge; the picture follows all the same.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool DrawWhileResizing(nint window, SDL_Event* happening)
    {
        if (
            happening->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED
            && GCHandle.FromIntPtr(window).Target is Window { stage: not null, isInFrame: false } self
            && Frame.IsMainThread
        )
        {
            self.Resize();
            self.RunFrame();
        }

        return true;
    }

    /// <summary>Whether any of these is true of the window.</summary>
    private bool Has(SDL_WindowFlags flags) => (SDL_GetWindowFlags(Surface.Window) & flags) != 0;

    private void RunFrame(bool isDrawn = true)
    {
        isInFrame = true;
        isShown = false;
        stage!.RunFrame(isDrawn && IsVisible ? Show : null);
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

    /// <summary>Sleeps until the next frame is due, and takes in what happens meanwhile.</summary>
    private void ProcessEvents()
    {
        SDL_Event happening;
        var isSeen = IsVisible;
        var rest = stage!.UntilNextFrame(isSeen) ?? Stage.MaxIdleTime;
        if (rest > 0)
        {
            // The first thing that happens ends the rest. While the game only waits for other threads, that is soon: they need the memory.
            var isLittered = rest > IdleCleanupDelay && MemoryCleanup.IsDue;
            if (
                SDL_WaitEventTimeout(
                    &happening,
                    Milliseconds(Math.Min(rest, isLittered ? IdleCleanupDelay : Stage.MaxIdleTime))
                )
            )
            {
                Take(happening);
            }
            else if (isLittered)
            {
                Surface.PurgeCache();
                MemoryCleanup.ReleaseUnused();
            }
        }
        else
        {
            // While something moves, all that happens until the next picture goes into it together. A picture that waited for the screen
            // has kept the pace already, as long as the card's driver is not told otherwise.
            var pace =
                !isSeen ? HiddenFrameTime
                : isShown && Surface.UsesVSync ? Surface.FrameTime / 2
                : Surface.FrameTime;
            nextFrameAt = Math.Max(nextFrameAt + pace, Clock.Real);
            while (
                nextFrameAt - Clock.Real > 0.0005
                && SDL_WaitEventTimeout(&happening, Milliseconds(nextFrameAt - Clock.Real))
            )
            {
                Take(happening);
                if (happening.type == wakeEvent)
                {
                    // The start of the game is a chain of such answers: none of them waits for the next picture.
                    RunFrame(isDrawn: false);
                }
            }
        }

        while (SDL_PollEvent(&happening))
        {
            Take(happening);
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

    private void Wake() => Push(wakeEvent);

    /// <summary>Works from any thread.</summary>
    internal static void Push(uint type)
    {
        var happening = new SDL_Event { type = type };
        SDL_PushEvent(&happening);
    }
}
