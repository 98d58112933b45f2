using System.ComponentModel;
using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The player's real desktop.</summary>
internal sealed class SystemDesktop : IDesktop
{
    /// <summary>Seconds in which a desktop without a program for mails has said so.</summary>
    private const double Refusal = 3;

    public void CopyText(string text) => SDL_SetClipboardText(text);

    public bool Open(Uri address) => SDL_OpenURL(address.AbsoluteUri);

    public async Task<bool> OpenMail(Uri mail, IReadOnlyList<string> attachments)
    {
        // The usual way to open an address never tells whether anything opened, and hands over no files.
        var start = new ProcessStartInfo("xdg-email") { ArgumentList = { "--utf8" } };
        foreach (var attachment in attachments)
        {
            start.ArgumentList.Add("--attach");
            start.ArgumentList.Add(attachment);
        }

        start.ArgumentList.Add(mail.AbsoluteUri);
        try
        {
            using var program = Process.Start(start)!;
            // Some programs end only when the mail is written.
            return !await Frame.Within(program.WaitForExitAsync(), Refusal) || program.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            // Other systems don't have it.
            return attachments.Count == 0 && Open(mail);
        }
    }

    public void Quit() => Window.Push((uint)SDL_EventType.SDL_EVENT_QUIT);
}
