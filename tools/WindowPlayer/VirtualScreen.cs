using System.Diagnostics;

namespace Lexora.WindowPlayer;

/// <summary>A screen without a monitor, with a mouse that programs can move.</summary>
internal sealed class VirtualScreen : IDisposable
{
    private readonly Process server;

    public VirtualScreen()
    {
        // The server picks a free number itself and writes it down.
        server = Process.Start(
            new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x1100x24")
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        Name = ":" + server.StandardOutput.ReadLine();
    }

    public string Name { get; }

    /// <summary>Runs a program of the screen and gives what it says.</summary>
    public string Do(string program, params ReadOnlySpan<string> arguments)
    {
        var start = new ProcessStartInfo(program, [.. arguments]) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = Name;
        using var done = Process.Start(start)!;
        var said = done.StandardOutput.ReadToEnd();
        done.WaitForExit();
        return said;
    }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
