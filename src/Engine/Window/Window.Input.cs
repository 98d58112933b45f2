using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

public sealed unsafe partial class Window
{
    /// <summary>Whether the player holds the button, as far as the stage knows.</summary>
    private bool isHeld;

    /// <summary>Whether he has let go while the window was away: SDL doesn't know, and keeps the next press to itself.</summary>
    private bool isReleaseMissed;

    /// <summary>Tells the stage what has happened to its window.</summary>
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
            case SDL_EventType.SDL_EVENT_WINDOW_MOVED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                UpdatePlacement();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                stage!.NeedsDrawing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                SDL_DisableScreenSaver();
                FindMissedRelease();
                stage!.NotifyFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                SDL_EnableScreenSaver();
                isHeld = false;
                stage!.NotifyFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                stage!.NotifyPause(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                stage!.NotifyPause(false);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                FindMissedRelease();
                if (isReleaseMissed && IsHeld(SDL_GetGlobalMouseState(null, null)))
                {
                    Press(happening.motion.x - happening.motion.xrel, happening.motion.y - happening.motion.yrel);
                }

                stage!.Pointer.Move(ToCanvas(happening.motion.x, happening.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                stage!.Pointer.Leave();
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happening.button.Button == SDLButton.SDL_BUTTON_LEFT:
                SDL_CaptureMouse(true);
                Press(happening.button.x, happening.button.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happening.button.Button == SDLButton.SDL_BUTTON_LEFT:
                SDL_CaptureMouse(false);
                if (isReleaseMissed)
                {
                    Press(happening.button.x, happening.button.y);
                }

                isHeld = false;
                stage!.Pointer.Release(ToCanvas(happening.button.x, happening.button.y));
                if (happening.button.which == SDL_TOUCH_MOUSEID)
                {
                    // A lifted finger doesn't hover over anything.
                    stage!.Pointer.Leave();
                }

                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                stage!.Pointer.Scroll(ToCanvas(happening.wheel.mouse_x, happening.wheel.mouse_y), happening.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_DROP_FILE
                when Marshal.PtrToStringUTF8((nint)happening.drop.data) is { } link && link.Contains("://"):
                // So macOS hands over the links that are the game's.
                _ = stage!.NotifyReopened(link);
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED when !happening.adevice.recording:
                SoundDevice.Reconnect();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                Take(happening.key.key, happening.key.repeat);
                break;
        }
    }

    private void Press(float x, float y)
    {
        (isHeld, isReleaseMissed) = (true, false);
        stage!.Pointer.Press(ToCanvas(x, y));
    }

    /// <summary>Where SDL takes the button for pressed though the stage has lost it, the system knows what is true.</summary>
    private void FindMissedRelease() =>
        isReleaseMissed |=
            !isHeld && IsHeld(SDL_GetMouseState(null, null)) && !IsHeld(SDL_GetGlobalMouseState(null, null));

    private static bool IsHeld(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;

    private void Take(SDL_Keycode key, bool isRepeated)
    {
        switch (key)
        {
            case SDL_Keycode.SDLK_LEFT:
                stage!.Pointer.Step(-Vector2.UnitX);
                break;
            case SDL_Keycode.SDLK_RIGHT:
                stage!.Pointer.Step(Vector2.UnitX);
                break;
            case SDL_Keycode.SDLK_UP:
                stage!.Pointer.Step(-Vector2.UnitY);
                break;
            case SDL_Keycode.SDLK_DOWN:
                stage!.Pointer.Step(Vector2.UnitY);
                break;
            case SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER or SDL_Keycode.SDLK_SPACE when !isRepeated:
                stage!.Pointer.ClickSelected();
                break;
            case SDL_Keycode.SDLK_ESCAPE when !isRepeated:
                stage!.PressBack();
                break;
        }
    }

    private Vector2 ToCanvas(float x, float y) =>
        stage!.ToCanvas(new Vector2(x, y) * SDL_GetWindowPixelDensity(Surface.Window));
}
