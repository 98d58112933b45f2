using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <content>
/// Handles touch screens. One finger plays at a time. SDL could also simulate a mouse, but then canceled touches would
/// click, and all fingers after the first would be ignored.
/// </content>
public sealed unsafe partial class Window
{
    /// <summary>
    /// Width of the area along the edges where a hand may hold the screen, in window coordinates. A finger that has
    /// only touched this area doesn't interrupt another one, and any other press interrupts it.
    /// </summary>
    private const float GripWidth = 32;

    /// <summary>
    /// Distance to the edge at which a finger that moves outward has left the window, in window coordinates. If the
    /// window fills the screen, positions outside of it are never reported.
    /// </summary>
    private const float ExitDistance = 8;

    /// <summary>The finger that plays, if any.</summary>
    private (SDL_TouchID, SDL_FingerID)? finger;

    /// <summary>Whether the finger that plays has only touched the edge so far.</summary>
    private bool isFingerAtEdge;

    /// <summary>Distance to the nearest edge at which the finger that plays was pressed.</summary>
    private float pressDistance;

    private void HandleFinger(SDL_TouchFingerEvent touch)
    {
        if (
            SDL_GetTouchDeviceType(touch.touchID)
            is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE
                or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE
        )
        {
            // A touchpad. It also moves the mouse.
            return;
        }

        int width,
            height;
        SDL_GetWindowSize(Surface.Window, &width, &height);
        var right = width - 1;
        var bottom = height - 1;
        var x = touch.x * right;
        var y = touch.y * bottom;
        var edgeDistance = Math.Min(Math.Min(x, right - x), Math.Min(y, bottom - y));
        var isAtEdge = edgeDistance < GripWidth;
        if (touch.type == SDL_EventType.SDL_EVENT_FINGER_DOWN)
        {
            if (isHeld || (finger != null && isAtEdge && !isFingerAtEdge))
            {
                return;
            }

            CancelFinger();
            finger = (touch.touchID, touch.fingerID);
            isFingerAtEdge = isAtEdge;
            pressDistance = edgeDistance;
            stage!.Pointer.IsTouch = true;
            stage.Pointer.Press(ToCanvas(x, y));
            return;
        }

        if (finger != (touch.touchID, touch.fingerID))
        {
            return;
        }

        isFingerAtEdge &= isAtEdge;
        if (touch.type == SDL_EventType.SDL_EVENT_FINGER_MOTION)
        {
            stage!.Pointer.Move(ToCanvas(x, y));
        }
        else if (
            touch.type == SDL_EventType.SDL_EVENT_FINGER_CANCELED
            || edgeDistance < Math.Min(ExitDistance, pressDistance - ExitDistance)
        )
        {
            CancelFinger();
        }
        else
        {
            finger = null;
            stage!.Pointer.Release(ToCanvas(x, y));
        }
    }

    /// <summary>Ends the press of the finger that plays without a click or a drop.</summary>
    private void CancelFinger()
    {
        if (finger != null)
        {
            finger = null;
            stage!.Pointer.Cancel();
        }
    }
}
