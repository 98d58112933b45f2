using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

public sealed unsafe partial class Window
{
    /// <summary>
    /// Min distance of a movement that can't come from a mouse, in window coordinates. Touches and pens move the pointer
    /// directly to the place that they press.
    /// </summary>
    private const float MinJump = 32;

    /// <summary>Movement on a touchpad for each unit that SDL reports, in window coordinates.</summary>
    private const float TouchpadUnit = 10;

    /// <summary>Max seconds between two events of the same movement on a touchpad.</summary>
    private const double MaxTouchpadPause = 0.2;

    /// <summary>
    /// Whether the stage was notified that the mouse button was pressed, but not yet that it was released.
    /// </summary>
    private bool isHeld;

    /// <summary>
    /// Whether the button was released while the window was in the background. SDL misses that release and swallows the
    /// next press.
    /// </summary>
    private bool isReleaseMissed;

    private double lastTouchpadScroll = double.NegativeInfinity;

    /// <summary>Whether the stage was notified that the window is hidden.</summary>
    private bool isHidden;

    private SDL_Cursor* handCursor;
    private bool isHandShown;

    /// <summary>Shows a hand while the mouse is over something that can be clicked or dragged.</summary>
    private void UpdateCursor()
    {
        if (stage!.Pointer.ShowsHand == isHandShown)
        {
            return;
        }

        isHandShown = !isHandShown;
        if (handCursor == null)
        {
            handCursor = SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER);
        }

        SDL_SetCursor(isHandShown ? handCursor : SDL_GetDefaultCursor());
    }

    /// <summary>Forwards an SDL event to the stage.</summary>
    private void HandleEvent(SDL_Event sdlEvent)
    {
        switch (sdlEvent.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                isClosing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                UpdateScreenSize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOVED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                UpdatePlacement();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                stage!.NeedsDrawing = true;
                UpdatePause();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                SDL_DisableScreenSaver();
                FindMissedRelease();
                stage!.NotifyFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                SDL_EnableScreenSaver();
                isHeld = false;
                finger = null;
                stage!.NotifyFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED
            or SDL_EventType.SDL_EVENT_WINDOW_OCCLUDED
            or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                UpdatePause();
                break;
            case >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleFinger(sdlEvent.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION
            or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
            or SDL_EventType.SDL_EVENT_MOUSE_WHEEL when finger != null:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when finger != null && !isFingerAtEdge:
                // The mouse must not take a tile from a finger.
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                stage!.Pointer.IsTouch = false;
                FindMissedRelease();
                if (isReleaseMissed && IsHeld(SDL_GetGlobalMouseState(null, null)))
                {
                    // A mouse was pressed where this movement started, a touch or pen where it ended.
                    var movement = new Vector2(sdlEvent.motion.xrel, sdlEvent.motion.yrel);
                    movement = movement.Length() < MinJump ? movement : Vector2.Zero;
                    Press(sdlEvent.motion.x - movement.X, sdlEvent.motion.y - movement.Y);
                }

                stage!.Pointer.Move(ToCanvas(sdlEvent.motion.x, sdlEvent.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                stage!.Pointer.Leave();
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                CancelFinger();
                stage!.Pointer.IsTouch = false;
                SDL_CaptureMouse(true);
                Press(sdlEvent.button.x, sdlEvent.button.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                SDL_CaptureMouse(false);
                if (isReleaseMissed)
                {
                    Press(sdlEvent.button.x, sdlEvent.button.y);
                }

                isHeld = false;
                stage!.Pointer.Release(ToCanvas(sdlEvent.button.x, sdlEvent.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Scroll(sdlEvent.wheel);
                break;
            case SDL_EventType.SDL_EVENT_DROP_FILE
                when Marshal.PtrToStringUTF8((nint)sdlEvent.drop.data) is { } link && link.Contains("://"):
                // macOS passes links of the game's own scheme as dropped files.
                _ = stage!.NotifyReopened(link);
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED when !sdlEvent.adevice.recording:
                SoundDevice.Reconnect();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                HandleKey(sdlEvent.key);
                break;
        }
    }

    private void Press(float x, float y)
    {
        isHeld = true;
        isReleaseMissed = false;
        stage!.Pointer.Press(ToCanvas(x, y));
    }

    /// <summary>
    /// Detects a release that SDL has missed: SDL considers the mouse button pressed, but the stage and the operating
    /// system don't.
    /// </summary>
    private void FindMissedRelease() =>
        isReleaseMissed |=
            !isHeld && IsHeld(SDL_GetMouseState(null, null)) && !IsHeld(SDL_GetGlobalMouseState(null, null));

    private static bool IsHeld(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;

    /// <summary>
    /// Scrolls by a step for each click of a mouse wheel, or by the distance that the fingers have moved on a touchpad.
    /// </summary>
    private void Scroll(SDL_MouseWheelEvent wheel)
    {
        var amount = MathF.Abs(wheel.x) > MathF.Abs(wheel.y) ? -wheel.x : wheel.y;

        // SDL doesn't tell which device it was. Wheels report whole clicks, or 120ths of them except on macOS.
        var fractions = amount * (OperatingSystem.IsMacOS() ? 1 : 120);
        if (MathF.Abs(fractions - MathF.Round(fractions)) > 0.01f)
        {
            lastTouchpadScroll = Clock.Real;
        }

        if (Clock.Real - lastTouchpadScroll < MaxTouchpadPause)
        {
            amount *=
                TouchpadUnit * SDL_GetWindowPixelDensity(Surface.Window) / stage!.PixelScale / ScrollView.WheelStep;
        }

        stage!.Pointer.Scroll(ToCanvas(wheel.mouse_x, wheel.mouse_y), amount);
    }

    /// <summary>
    /// Pauses the game while the window is minimized or covered completely. Wayland reports both in the same way.
    /// </summary>
    private void UpdatePause()
    {
        if (isHidden == IsVisible)
        {
            isHidden = !isHidden;
            stage!.NotifyPause(isHidden);
        }
    }

    private void HandleKey(SDL_KeyboardEvent pressed)
    {
        var isRepeated = pressed.repeat;
        var isShortcut = (pressed.mod & (SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_CTRL)) != 0;
        switch (pressed.key)
        {
            case SDL_Keycode.SDLK_LEFT:
                stage!.Pointer.StepSelection(-Vector2.UnitX);
                break;
            case SDL_Keycode.SDLK_RIGHT:
                stage!.Pointer.StepSelection(Vector2.UnitX);
                break;
            case SDL_Keycode.SDLK_UP:
                stage!.Pointer.StepSelection(-Vector2.UnitY);
                break;
            case SDL_Keycode.SDLK_DOWN:
                stage!.Pointer.StepSelection(Vector2.UnitY);
                break;
            case SDL_Keycode.SDLK_TAB when !isShortcut:
                stage!.Pointer.StepThrough(isBackward: (pressed.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0);
                break;
            case SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER or SDL_Keycode.SDLK_SPACE when !isRepeated:
                stage!.Pointer.ClickSelected();
                break;
            case SDL_Keycode.SDLK_ESCAPE when !isRepeated:
                stage!.PressBack();
                break;
            case SDL_Keycode.SDLK_BACKSPACE:
                stage!.Pointer.TypeLetter("Backspace");
                break;
            default:
                // By default, SDL reports Latin letters for the keys of all keyboard layouts.
                var letter = (int)SDL_GetKeyFromScancode(pressed.scancode, SDL_Keymod.SDL_KMOD_NONE, false);
                if (!isRepeated && !isShortcut && Rune.TryCreate(letter, out var rune) && Rune.IsLetter(rune))
                {
                    stage!.Pointer.TypeLetter($"{rune}");
                }

                break;
        }
    }

    private Vector2 ToCanvas(float x, float y) =>
        stage!.ToCanvas(new Vector2(x, y) * SDL_GetWindowPixelDensity(Surface.Window));
}
