using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

public sealed unsafe partial class Window
{
    private const string PlacementKey = "windowPlace";

    /// <summary>Part of the screen's height that the window takes at first.</summary>
    private const float DefaultHeight = 0.9f;

    /// <summary>Shows a square picture in the window's frame and in the system's list of programs.</summary>
    public void ShowIcon(SKBitmap picture)
    {
        var plain = new SKImageInfo(picture.Width, picture.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul);
        using var icon = new SKBitmap(plain);
        picture.PeekPixels().ReadPixels(plain, icon.GetPixels(), icon.RowBytes);
        var pixels = SDL_CreateSurfaceFrom(
            picture.Width,
            picture.Height,
            SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888,
            icon.GetPixels(),
            icon.RowBytes
        );
        SDL_SetWindowIcon(Surface.Window, pixels);
        SDL_DestroySurface(pixels);
    }

    private static WindowPlacement DefaultPlacement()
    {
        const int Centered = (int)SDL_WINDOWPOS_CENTERED;
        SDL_Rect screen;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen))
        {
            return new(Centered, Centered, 540, 960);
        }

        var height = Math.Min(screen.h * DefaultHeight, screen.w / Stage.CanvasWidth * Stage.CanvasHeight);
        return new(Centered, Centered, (int)(height * Stage.CanvasWidth / Stage.CanvasHeight), (int)height);
    }

    private static bool IsOnAnyScreen(WindowPlacement place)
    {
        using var screens = SDL_GetDisplays();
        for (var i = 0; i < screens?.Count; i++)
        {
            SDL_Rect screen;
            if (
                SDL_GetDisplayUsableBounds(screens[i], &screen)
                && place.IsOn(SKRectI.Create(screen.x, screen.y, screen.w, screen.h))
            )
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Keeps the place to which a window returns that is hidden or fills its screen.</summary>
    private void UpdatePlacement()
    {
        const SDL_WindowFlags Elsewhere =
            SDL_WindowFlags.SDL_WINDOW_MAXIMIZED
            | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN
            | SDL_WindowFlags.SDL_WINDOW_MINIMIZED
            | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (!Has(Elsewhere))
        {
            int x,
                y,
                width,
                height;
            SDL_GetWindowPosition(Surface.Window, &x, &y);
            SDL_GetWindowSize(Surface.Window, &width, &height);
            place = new(x, y, width, height);
        }
    }

    private void SavePlacement()
    {
        UpdatePlacement();
        memory?.Set(PlacementKey, (place with { IsLargest = Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) }).ToString());
        memory?.Flush();
    }
}
