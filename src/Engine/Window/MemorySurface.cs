using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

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
