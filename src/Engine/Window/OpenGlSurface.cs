using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Draws with OpenGL.</summary>
internal sealed unsafe class OpenGlSurface : WindowSurface
{
    private readonly SDL_GLContextState* context;
    private readonly GRContext graphics;
    private GRBackendRenderTarget? target;
    private SKSurface? surface;

    private OpenGlSurface(SDL_Window* window, SDL_GLContextState* context, GRContext graphics)
        : base(window)
    {
        this.context = context;
        this.graphics = graphics;
    }

    public override bool UsesVSync { get; } = SDL_GL_SetSwapInterval(1);

    /// <summary>Opens a window that is drawn by the graphics card. Returns null if that isn't possible.</summary>
    /// <param name="allowSoftware">
    /// Whether to accept a software implementation of OpenGL, which is slower than <see cref="RenderBackend.Memory"/>.
    /// </param>
    public static OpenGlSurface? TryOpen(string title, int width, int height, bool allowSoftware)
    {
        if (!allowSoftware && OperatingSystem.IsLinux() && !Directory.Exists("/dev/dri"))
        {
            return null;
        }

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        var window = SDL_CreateWindow(title, width, height, Flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (window == null)
        {
            return null;
        }

        var context = SDL_GL_CreateContext(window);
        if (context != null)
        {
            if (
                (allowSoftware || !IsSoftwareRenderer())
                && GRGlInterface.Create() is { } gl
                && GRContext.CreateGl(gl) is { } graphics
            )
            {
                var opened = new OpenGlSurface(window, context, graphics);
                if (opened.Canvas() != null)
                {
                    return opened;
                }

                opened.Dispose();
                return null;
            }

            SDL_GL_DestroyContext(context);
        }

        SDL_DestroyWindow(window);
        return null;
    }

    public override void Show(Painter painter)
    {
        if (Canvas() is { } canvas)
        {
            painter.Draw(canvas);
            graphics.Flush();
            SDL_GL_SwapWindow(Window);
        }
    }

    /// <summary>
    /// Frees pictures that are no longer drawn. By default, the graphics card would keep up to 250 MB of them.
    /// </summary>
    public override void PurgeCache() => graphics.PurgeUnlockedResources(scratchResourcesOnly: false);

    public override void Dispose()
    {
        surface?.Dispose();
        target?.Dispose();
        graphics.Dispose();
        SDL_GL_DestroyContext(context);
        base.Dispose();
    }

    /// <summary>The canvas in the window's current size; null if the graphics card can't draw to it.</summary>
    private SKCanvas? Canvas()
    {
        int width,
            height;
        SDL_GetWindowSizeInPixels(Window, &width, &height);
        if (surface == null || target!.Width != width || target.Height != height)
        {
            surface?.Dispose();
            target?.Dispose();
            target = new GRBackendRenderTarget(
                width,
                height,
                0,
                8,
                new GRGlFramebufferInfo(0, SKColorType.Rgba8888.ToGlSizedFormat())
            );
            surface = SKSurface.Create(graphics, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        }

        return surface?.Canvas;
    }

    private static bool IsSoftwareRenderer()
    {
        const uint Renderer = 0x1F01;
        var getString = (delegate* unmanaged[Cdecl]<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
        var name = getString == null ? null : Marshal.PtrToStringUTF8((nint)getString(Renderer));
        return name == null || name.Contains("llvmpipe") || name.Contains("softpipe") || name.Contains("Software");
    }
}
