using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Brings pictures into a window: through the graphics card where there is one, else from memory.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    /// <summary>A window appears when it has its place and its icon.</summary>
    protected const SDL_WindowFlags Flags =
        SDL_WindowFlags.SDL_WINDOW_RESIZABLE
        | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
        | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    public SDL_Window* Window { get; } = window;

    /// <summary>Whether <see cref="Show"/> returns in step with the screen.</summary>
    public abstract bool UsesVSync { get; }

    /// <summary>Seconds from one picture of the screen to the next, on the screen where the window is.</summary>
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
            && OpenGlSurface.TryOpen(title, width, height, takesAny: requested == RenderBackend.Card) is { } card
        )
        {
            return card;
        }

        if (requested == RenderBackend.Card)
        {
            throw new InvalidOperationException($"no graphics card draws here ({SDL_GetError()})");
        }

        // X11 takes pictures as they are. SDL would load an imitated graphics card for them, a fifth of the game's start.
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

    /// <summary>Lets go of what was kept for the next pictures.</summary>
    public virtual void PurgeCache() { }

    public virtual void Dispose() => SDL_DestroyWindow(Window);
}
