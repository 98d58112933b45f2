using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Brings pictures into a window: through the graphics card where there is one, else from memory.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    protected const SDL_WindowFlags Flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;

    public SDL_Window* Window { get; } = window;

    /// <summary>Whether <see cref="Show"/> returns in step with the screen.</summary>
    public abstract bool WaitsForScreen { get; }

    /// <summary>Seconds from one picture of the screen to the next.</summary>
    public double FrameTime { get; } = RefreshTime(window);

    public static WindowSurface Open(string title, int width, int height)
    {
        if (OpenGlSurface.TryOpen(title, width, height) is { } graphicsCard)
        {
            return graphicsCard;
        }

        // X11 takes pictures as they are. SDL would load an imitated graphics card for them, a fifth of the game's start.
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        }

        return new MemorySurface(Create(title, width, height, Flags));
    }

    public abstract void Show(Painter painter);

    public virtual void Dispose() => SDL_DestroyWindow(Window);

    protected static SDL_Window* Create(string title, int width, int height, SDL_WindowFlags flags)
    {
        var window = SDL_CreateWindow(title, width, height, flags);
        return window != null ? window : throw new InvalidOperationException($"No window can be opened: {SDL_GetError()}");
    }

    private static double RefreshTime(SDL_Window* window)
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        return 1 / (mode != null && mode->refresh_rate > 1 ? mode->refresh_rate : 60.0);
    }
}

/// <summary>Draws into the window's own memory.</summary>
internal sealed unsafe class MemorySurface(SDL_Window* window) : WindowSurface(window)
{
    public override bool WaitsForScreen => false;

    public override void Show(Painter painter)
    {
        var target = SDL_GetWindowSurface(Window);
        if (target == null)
        {
            Log.Error($"[Window] The picture can't be shown: {SDL_GetError()}");
            return;
        }

        var info = new SKImageInfo(target->w, target->h, SKColorType.Bgra8888, SKAlphaType.Premul);
        using (var surface = SKSurface.Create(info, target->pixels, target->pitch))
        {
            painter.Draw(surface.Canvas);
        }

        SDL_UpdateWindowSurface(Window);
    }
}
