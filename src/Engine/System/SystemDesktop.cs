using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The player's real desktop.</summary>
internal sealed class SystemDesktop : IDesktop
{
    public void CopyText(string text) => SDL_SetClipboardText(text);

    public bool Open(Uri address) => SDL_OpenURL(address.AbsoluteUri);

    public void Quit() => Window.Push((uint)SDL_EventType.SDL_EVENT_QUIT);
}
