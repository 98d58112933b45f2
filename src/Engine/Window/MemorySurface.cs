using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Draws to the window's own memory, or to a separate buffer if the screen has another pixel format.</summary>
internal sealed unsafe class MemorySurface(SDL_Window* window) : WindowSurface(window)
{
    private SDL_Surface* conversionSurface;

    public override bool UsesVSync => false;

    public override void Show(Painter painter)
    {
        var target = SDL_GetWindowSurface(Window);
        if (target == null)
        {
            Log.Error($"[Window] The picture can't be shown: {SDL_GetError()}");
            return;
        }

        var source = target->format
            is SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888
                or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888
            ? target
            : GetConversionSurface(target->w, target->h);
        var info = new SKImageInfo(source->w, source->h, SKColorType.Bgra8888, SKAlphaType.Premul);
        using (var surface = SKSurface.Create(info, source->pixels, source->pitch))
        {
            painter.Draw(surface.Canvas);
        }

        if (source != target)
        {
            // Set the color space, because SDL assumes one for videos if the format has more bits per color.
            SDL_SetSurfaceColorspace(target, SDL_Colorspace.SDL_COLORSPACE_SRGB);
            SDL_BlitSurface(source, null, target, null);
        }

        SDL_UpdateWindowSurface(Window);
    }

    public override void Dispose()
    {
        SDL_DestroySurface(conversionSurface);
        base.Dispose();
    }

    private SDL_Surface* GetConversionSurface(int width, int height)
    {
        if (conversionSurface == null || conversionSurface->w != width || conversionSurface->h != height)
        {
            SDL_DestroySurface(conversionSurface);
            conversionSurface = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
        }

        return conversionSurface;
    }
}
