using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>The real desktop of the operating system.</summary>
internal sealed class SystemDesktop : IDesktop
{
    /// <summary>
    /// Seconds to wait for an error when opening an email program. If there is none, the program counts as opened.
    /// </summary>
    private const double MailFailureTimeout = 10;

    private const double Step = 0.1;

    public void CopyText(string text) => SDL_SetClipboardText(text);

    public bool Open(Uri address) => SDL_OpenURL(address.AbsoluteUri);

    public Task<bool> OpenMail(Uri mail, IReadOnlyList<string> attachments)
    {
        // Don't use SDL_OpenURL, which can't attach files and doesn't report whether a program was opened.
        var program = Start([
            "xdg-email",
            "--utf8",
            .. attachments.SelectMany(static path => new[] { "--attach", path }),
            mail.AbsoluteUri,
        ]);
        return program != 0 ? WaitUntilOpened(program) : Task.FromResult(attachments.Count == 0 && Open(mail));
    }

    public unsafe void BringToFront(string activationToken)
    {
        using var windows = SDL_GetWindows();
        if (windows is not { Count: > 0 })
        {
            return;
        }

        if ((SDL_GetWindowFlags(windows[0]) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
        {
            SDL_RestoreWindow(windows[0]);
        }

        if (activationToken.Length > 0 && SDL_GetCurrentVideoDriver() == "wayland")
        {
            // Pass the token to SDL, and show the window again. On Wayland, only a window that is being shown can use
            // the activation token of another program.
            SDL_setenv_unsafe(SingleInstance.ActivationTokenVariable, activationToken, 1);
            SDL_HideWindow(windows[0]);
            SDL_ShowWindow(windows[0]);
        }
        else
        {
            SDL_RaiseWindow(windows[0]);
        }
    }

    public void Quit() => Window.Push((uint)SDL_EventType.SDL_EVENT_QUIT);

    private static async Task<bool> WaitUntilOpened(nint program)
    {
        int? result = null;
        for (
            var end = Clock.Real + MailFailureTimeout;
            result == null && Clock.Real < end;
            result = ExitCodeOf(program)
        )
        {
            await Frame.Delay(Step, Time.Real);
        }

        // Don't wait any longer: some programs run until the email is written.
        ReleaseProcess(program);
        return result is null or 0;
    }

    /// <summary>Returns the exit code of a program, or null while it is running.</summary>
    private static unsafe int? ExitCodeOf(nint program)
    {
        int result;
        return SDL_WaitProcess((SDL_Process*)program, block: false, &result) ? result : null;
    }

    private static unsafe void ReleaseProcess(nint program) => SDL_DestroyProcess((SDL_Process*)program);

    /// <summary>
    /// Starts a program without a shell and discards its output, which could contain personal data. Returns 0 if there
    /// is no such program.
    /// </summary>
    private static unsafe nint Start(params ReadOnlySpan<string> command)
    {
        var words = stackalloc nint[command.Length + 1];
        for (var i = 0; i < command.Length; i++)
        {
            words[i] = Marshal.StringToCoTaskMemUTF8(command[i]);
        }

        words[command.Length] = 0;
        var properties = SDL_CreateProperties();
        SDL_SetPointerProperty(properties, SDL_PROP_PROCESS_CREATE_ARGS_POINTER, (nint)words);
        SDL_SetNumberProperty(
            properties,
            SDL_PROP_PROCESS_CREATE_STDOUT_NUMBER,
            (long)SDL_ProcessIO.SDL_PROCESS_STDIO_NULL
        );
        SDL_SetNumberProperty(
            properties,
            SDL_PROP_PROCESS_CREATE_STDERR_NUMBER,
            (long)SDL_ProcessIO.SDL_PROCESS_STDIO_NULL
        );
        var program = SDL_CreateProcessWithProperties(properties);
        SDL_DestroyProperties(properties);
        for (var i = 0; i < command.Length; i++)
        {
            Marshal.FreeCoTaskMem(words[i]);
        }

        return (nint)program;
    }
}
