/*
 * Computes window sizes and positions from the usable area of the displays, and keeps the window's
 * placement up to date. The event handler calls UpdatePlacement after each move or resize, which
 * records the bounds in the shared placement field, and SavePlacement writes that field to the
 * store as text. The icon is handled separately, by converting a picture for SDL.
 */
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

public sealed unsafe partial class Window
{
    private const string PlacementKey = "windowPlace";

    /// <summary>Sets the icon of the window and of the program's entry in the taskbar.</summary>
    public void ShowIcon(SKBitmap picture)
    {
        // SDL expects colors that aren't multiplied by alpha. On little-endian machines, Bgra8888
        // has the same byte order as SDL's ARGB8888.
        var plain = new SKImageInfo(picture.Width, picture.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul);
        using var icon = new SKBitmap(plain);
        picture.PeekPixels().ReadPixels(plain, icon.GetPixels(), icon.RowBytes);
        // The surface borrows the pixels of the icon bitmap instead of copying them, so it must be
        // destroyed before the bitmap is disposed.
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

    /// <summary>
    /// Returns the size below which the smallest texts become unreadable, or less if the screen is smaller.
    /// </summary>
    private static (int Width, int Height) GetMinSize()
    {
        const int Width = 360;
        const int Height = 640;
        SDL_Rect screen;
        return SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen)
            ? (Math.Min(Width, screen.w), Math.Min(Height, (int)(screen.h * WindowPlacement.DefaultFraction)))
            : (Width, Height);
    }

    private static WindowPlacement DefaultPlacement()
    {
        // A marker that SDL replaces by a centered position, not a real coordinate.
        const int Centered = (int)SDL_WINDOWPOS_CENTERED;
        SDL_Rect screen;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen))
        {
            return new(Centered, Centered, 540, 960);
        }

        var (width, height) = WindowPlacement.GetDefaultSize(
            screen.w,
            screen.h,
            SDL_GetDisplayContentScale(SDL_GetPrimaryDisplay())
        );
        return new(Centered, Centered, width, height);
    }

    private static bool IsOnAnyScreen(WindowPlacement placement)
    {
        using var screens = SDL_GetDisplays();
        // If the displays can't be listed, the count is null, the comparison is false and the
        // result is false.
        for (var i = 0; i < screens?.Count; i++)
        {
            SDL_Rect screen;
            if (
                SDL_GetDisplayUsableBounds(screens[i], &screen)
                && placement.IsOn(SKRectI.Create(screen.x, screen.y, screen.w, screen.h))
            )
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Stores the normal placement, to which a hidden, maximized or full-screen window returns.</summary>
    private void UpdatePlacement()
    {
        const SDL_WindowFlags SpecialStates =
            SDL_WindowFlags.SDL_WINDOW_MAXIMIZED
            | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN
            | SDL_WindowFlags.SDL_WINDOW_MINIMIZED
            | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (!Has(SpecialStates))
        {
            int x,
                y,
                width,
                height;
            SDL_GetWindowPosition(Surface.Window, &x, &y);
            SDL_GetWindowSize(Surface.Window, &width, &height);
            placement = new(x, y, width, height);
        }
    }

    private void SavePlacement()
    {
        UpdatePlacement();
        // A maximized window keeps its last normal bounds here and only gains the flag: one
        // enlarged from 540 x 960 is stored as 540 x 960 and maximized. Without a store, nothing
        // is written.
        store?.Set(
            PlacementKey,
            (placement with { IsMaximized = Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) }).ToString()
        );
        store?.Flush();
    }
}
