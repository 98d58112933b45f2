using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Shows drawn frames in a window, using the graphics card if there is one.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    /// <summary>Flags of a new window. It stays hidden until it has its position and its icon.</summary>
    protected const SDL_WindowFlags Flags =
        SDL_WindowFlags.SDL_WINDOW_RESIZABLE
        | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
        | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    public SDL_Window* Window { get; } = window;

    /// <summary>Whether <see cref="Show"/> waits for vertical sync.</summary>
    public abstract bool UsesVSync { get; }

    /// <summary>Seconds between two frames of the screen that shows the window.</summary>
    public double FrameTime
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(Window));
            return 1 / (mode != null && mode->refresh_rate > 1 ? mode->refresh_rate : 60.0);
        }
    }

    public static WindowSurface Open(string title, int width, int height, RenderBackend? requested)
    {
        if (
            requested != RenderBackend.Memory
            && OpenGlSurface.TryOpen(title, width, height, allowSoftware: requested == RenderBackend.Card) is { } card
        )
        {
            return card;
        }

        if (requested == RenderBackend.Card)
        {
            throw new InvalidOperationException($"no graphics card draws here ({SDL_GetError()})");
        }

        // On X11, pass pictures directly to the display server. By default, SDL would load a software implementation of
        // OpenGL for this, which takes a fifth of the startup time.
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        }

        var window = SDL_CreateWindow(title, width, height, Flags);
        return window != null
            ? new MemorySurface(window)
            : throw new InvalidOperationException($"there is no screen for its window ({SDL_GetError()})");
    }

    public abstract void Show(Painter painter);

    /// <summary>Frees memory that is only cached for later frames.</summary>
    public virtual void PurgeCache() { }

    public virtual void Dispose() => SDL_DestroyWindow(Window);
}
