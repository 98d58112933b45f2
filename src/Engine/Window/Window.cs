using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The game's window: runs the frame loop of a stage, feeds it with input and shows its picture.</summary>
public sealed unsafe class Window : IDisposable
{
    /// <summary>Part of the screen's height that the window takes at first.</summary>
    private const float FirstHeight = 0.9f;

    private readonly WindowSurface surface;
    private readonly GCHandle self;
    private readonly uint wakeEvent;
    private Stage? stage;
    private bool isClosing;
    private bool isInFrame;
    private double nextFrameAt;

    public Window(string title)
    {
        // The game takes its own care of Ctrl+C, and a bare X server needs no input method.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            throw new InvalidOperationException($"No window can be opened: {SDL_GetError()}");
        }

        var (width, height) = FirstSize();
        surface = WindowSurface.Open(title, width, height);
        SDL_SetWindowMinimumSize(surface.Window, 270, 480);
        wakeEvent = SDL_RegisterEvents(1);
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&WhileResizing, GCHandle.ToIntPtr(self));
    }

    /// <summary>The window in pixels.</summary>
    public Vector2 PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(surface.Window, &width, &height);
            return new(width, height);
        }
    }

    /// <summary>Runs the stage until the window is closed.</summary>
    public void Run(Stage running)
    {
        stage = running;
        stage.Woken += Wake;
        Resize();
        while (!isClosing)
        {
            RunFrame();
            TakeEvents(Rest());
        }

        stage.Woken -= Wake;
    }

    /// <summary>Ends <see cref="Run"/> after the current frame.</summary>
    public void Close() => isClosing = true;

    public void Dispose()
    {
        SDL_RemoveEventWatch(&WhileResizing, GCHandle.ToIntPtr(self));
        self.Free();
        surface.Dispose();
        SDL_Quit();
    }

    private static (int Width, int Height) FirstSize()
    {
        SDL_Rect screen;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen))
        {
            return (540, 960);
        }

        var height = Math.Min(screen.h * FirstHeight, screen.w / Stage.CanvasWidth * Stage.CanvasHeight);
        return ((int)(height * Stage.CanvasWidth / Stage.CanvasHeight), (int)height);
    }

    /// <summary>Some systems hold the loop while the player pulls at the window's edge; the picture follows all the same.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool WhileResizing(nint window, SDL_Event* happening)
    {
        if (happening->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED
            && GCHandle.FromIntPtr(window).Target is Window { stage: not null, isInFrame: false } self && Frame.IsMainThread)
        {
            self.Resize();
            self.RunFrame();
        }

        return true;
    }

    private void RunFrame()
    {
        isInFrame = true;
        stage!.RunFrame(surface.Show);
        isInFrame = false;
    }

    /// <summary>How long the loop may sleep, in milliseconds; -1 until something happens.</summary>
    private int Rest()
    {
        var now = Clock.Real;
        switch (stage!.UntilNextFrame())
        {
            case null:
                return -1;
            case 0:
                // The screen's own pace, unless showing the picture has waited for it already.
                nextFrameAt = Math.Max(nextFrameAt + surface.FrameTime, now);
                return surface.WaitsForScreen ? 0 : (int)Math.Ceiling(Math.Min(nextFrameAt - now, surface.FrameTime) * 1000);
            case { } seconds:
                return (int)Math.Min(int.MaxValue, Math.Ceiling(seconds * 1000));
        }
    }

    private void TakeEvents(int milliseconds)
    {
        SDL_Event happening;
        var paces = stage!.UntilNextFrame() is 0;
        var until = Clock.Real + milliseconds / 1000.0;
        if (!SDL_WaitEventTimeout(&happening, milliseconds))
        {
            return;
        }

        do
        {
            Take(happening);
        }
        while (SDL_PollEvent(&happening));

        // While something moves, all that happens until the next picture goes into it together.
        while (paces && until - Clock.Real > 0.0005 && SDL_WaitEventTimeout(&happening, (int)Math.Ceiling((until - Clock.Real) * 1000)))
        {
            Take(happening);
        }
    }

    private void Take(SDL_Event happening)
    {
        switch (happening.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                isClosing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                stage!.NeedsDrawing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                stage!.NotifyFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                stage!.NotifyFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                stage!.NotifyPause(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                stage!.NotifyPause(false);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                stage!.Pointer.Move(ToCanvas(happening.motion.x, happening.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happening.button.Button == SDLButton.SDL_BUTTON_LEFT:
                SDL_CaptureMouse(true);
                stage!.Pointer.Press(ToCanvas(happening.button.x, happening.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happening.button.Button == SDLButton.SDL_BUTTON_LEFT:
                SDL_CaptureMouse(false);
                stage!.Pointer.Release(ToCanvas(happening.button.x, happening.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                stage!.Pointer.Scroll(ToCanvas(happening.wheel.mouse_x, happening.wheel.mouse_y), happening.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when happening.key.key == SDL_Keycode.SDLK_ESCAPE && !happening.key.repeat:
                stage!.PressBack();
                break;
        }
    }

    private Vector2 ToCanvas(float x, float y) =>
        stage!.ToCanvas(new Vector2(x, y) * SDL_GetWindowPixelDensity(surface.Window));

    private void Resize()
    {
        var size = PixelSize;
        if (size != stage!.PixelSize && size.X > 0 && size.Y > 0)
        {
            stage.Resize(size.X, size.Y);
        }
    }

    private void Wake()
    {
        var happening = new SDL_Event { type = wakeEvent };
        SDL_PushEvent(&happening);
    }
}
