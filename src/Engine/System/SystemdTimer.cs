using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Lexora.Engine;

/// <summary>
/// A timer of the service manager (systemd) that Linux runs for each user. It is stored in files, so it survives the
/// session. If the machine is off at that time, the program is started at the next login.
/// </summary>
/// <param name="argument">Command line argument with which the program is started.</param>
public sealed class SystemdTimer(string argument) : IAlarm
{
    private static readonly TimeSpan FinishTimeout = TimeSpan.FromSeconds(3);

    /// <summary>Folder of the user's own systemd units.</summary>
    private static readonly string Folder = Path.Combine(
        Environment.GetFolderPath(
            Environment.SpecialFolder.ApplicationData,
            Environment.SpecialFolderOption.DoNotVerify
        ),
        "systemd",
        "user"
    );

    /// <summary>
    /// Delay before a new alarm time is written, so that several changes in a row are written only once, and not while
    /// the game is busy starting.
    /// </summary>
    private static readonly TimeSpan ApplyDelay = TimeSpan.FromSeconds(5);

    private readonly CancellationTokenSource finishing = new();
    private Task work = Task.CompletedTask;
    private int latestRequest;

    private static string Timer => $"{Files.InstanceName}.timer";

    private static string Service => $"{Files.InstanceName}.service";

    public Task<bool> IsAvailable() => RunSystemctl("is-active", "--quiet", "timers.target");

    public void Set(DateTime? utc)
    {
        var request = Interlocked.Increment(ref latestRequest);
        work = work.ContinueWith(_ => Apply(request, utc), TaskScheduler.Default).Unwrap();
    }

    public void Finish()
    {
        finishing.Cancel();
        work.Wait(FinishTimeout);
    }

    private async Task Apply(int request, DateTime? utc)
    {
        await Task.Delay(ApplyDelay, finishing.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
        if (request != latestRequest)
        {
            return;
        }

        try
        {
            await (utc is { } time ? Start(time) : Remove());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[SystemdTimer] {Timer} can't be set: {exception.Message}");
        }
    }

    private async Task Start(DateTime utc)
    {
        // KillMode: if the player opened the game from the reminder, it keeps running when the reminder is stopped.
        // Restart: if there is no desktop yet after the login, try again for some minutes. ConditionPathExists: start
        // nothing if the game was deleted.
        Write(
            Service,
            $"""
            [Unit]
            Description=Lexora reminder
            ConditionPathExists={Desktop.LaunchCommand[^1].Replace("%", "%%")}
            StartLimitIntervalSec=1h
            StartLimitBurst=20

            [Service]
            Environment={Quoted($"XDG_DATA_HOME={Path.GetDirectoryName(Files.DataFolder)}")}
            ExecStart=:{string.Join(' ', Desktop.LaunchCommand.Append(argument).Select(Quoted))}
            KillMode=process
            Restart=on-failure
            RestartSec=15
            """
        );
        Write(
            Timer,
            $"""
            [Unit]
            Description=Time of the Lexora reminder

            [Timer]
            OnCalendar={utc.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)} UTC
            AccuracySec=1s
            Persistent=true

            [Install]
            WantedBy=timers.target
            """
        );
        await RunSystemctl("daemon-reload");
        await RunSystemctl("enable", "--quiet", Timer);
        await RunSystemctl("restart", Timer);
        await RunSystemctl("stop", Service);
    }

    private static async Task Remove()
    {
        if (File.Exists(Path.Combine(Folder, Timer)))
        {
            await RunSystemctl("disable", "--quiet", "--now", Timer);
            await RunSystemctl("stop", Service);
            File.Delete(Path.Combine(Folder, Timer));
            File.Delete(Path.Combine(Folder, Service));
            await RunSystemctl("daemon-reload");
        }
    }

    private static void Write(string unit, string text) =>
        Files.Write(Path.Combine(Folder, unit), Encoding.UTF8.GetBytes(text + "\n"));

    private static string Quoted(string argument) =>
        $"\"{argument.Replace(@"\", @"\\").Replace("\"", "\\\"").Replace("%", "%%")}\"";

    /// <summary>
    /// Runs a systemctl command for the current user. Returns false if it failed or systemctl doesn't exist.
    /// </summary>
    private static async Task<bool> RunSystemctl(params string[] arguments)
    {
        try
        {
            using var process = Process.Start(
                new ProcessStartInfo("systemctl", ["--user", .. arguments]) { RedirectStandardError = true }
            )!;
            var error = await process.StandardError.ReadToEndAsync();
            await process.WaitForExitAsync();
            if (process.ExitCode != 0)
            {
                Log.Info($"[SystemdTimer] {string.Join(' ', arguments)}: {error.Trim()}");
            }

            return process.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
