using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Lexora.Engine;

/// <summary>
/// A timer in the service manager that Linux runs for each user. It stands in files, so that it outlives the session, and what was missed
/// while the machine was off comes at the next login.
/// </summary>
/// <param name="argument">What the program is started with.</param>
public sealed class SystemdTimer(string argument) : IAlarm
{
    private static readonly TimeSpan FinishTimeout = TimeSpan.FromSeconds(3);

    /// <summary>Where the manager looks for a user's own units.</summary>
    private static readonly string Folder = Path.Combine(
        Environment.GetFolderPath(
            Environment.SpecialFolder.ApplicationData,
            Environment.SpecialFolderOption.DoNotVerify
        ),
        "systemd",
        "user"
    );

    /// <summary>Within it, one wish may follow another, and the game has better things to do when it starts.</summary>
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
            Log.Warning($"[UserTimer] {Timer} can't be set: {exception.Message}");
        }
    }

    private async Task Start(DateTime utc)
    {
        // A program that the player has opened from the reminder goes on without it. One that finds no desktop yet is started again, for some
        // minutes after the login, and one that was deleted never.
        Write(
            Service,
            $"""
            [Unit]
            Description=Lexora reminds its player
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
            Description=When Lexora reminds its player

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

    private static string Quoted(string word) =>
        $"\"{word.Replace(@"\", @"\\").Replace("\"", "\\\"").Replace("%", "%%")}\"";

    /// <summary>Asks the manager for something; false when it refuses, or isn't there.</summary>
    private static async Task<bool> RunSystemctl(params string[] words)
    {
        try
        {
            using var asked = Process.Start(
                new ProcessStartInfo("systemctl", ["--user", .. words]) { RedirectStandardError = true }
            )!;
            var complaint = await asked.StandardError.ReadToEndAsync();
            await asked.WaitForExitAsync();
            if (asked.ExitCode != 0)
            {
                Log.Info($"[UserTimer] {string.Join(' ', words)}: {complaint.Trim()}");
            }

            return asked.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
