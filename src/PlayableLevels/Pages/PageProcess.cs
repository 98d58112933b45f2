using System.Collections.Concurrent;
using System.Diagnostics;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>
/// The game's end of the connection to a page, which runs in a process of its own. The game sends one update at a time
/// and never blocks on the response. The process is killed if a response takes too long or if it uses too much memory.
/// </summary>
internal sealed class PageProcess : IDisposable
{
    private const long MaxMemory = 600 * 1024 * 1024;

    /// <summary>Time between two checks of the process, in milliseconds.</summary>
    private const int CheckInterval = 100;

    /// <summary>
    /// Timeout of an update. It is counted in checks, so that it doesn't expire while the machine is asleep.
    /// </summary>
    private const int UpdateTimeoutChecks = 50;

    /// <summary>
    /// Timeout of the first update, as a number of checks. It is longer because the page still has to load its files.
    /// </summary>
    private const int FirstUpdateTimeoutChecks = 100;

    /// <summary>
    /// Timeout of a process that was started in advance and has no page yet, as a number of checks. Also the maximum
    /// extension of a page's timeout on a busy machine.
    /// </summary>
    private const int MaxTimeoutChecks = 600;

    /// <summary>
    /// Minimum CPU time that a page must have used before it times out, unless it is asleep. On a busy machine, a page
    /// may not have had a chance to respond earlier.
    /// </summary>
    private static readonly TimeSpan MinProcessorTime = TimeSpan.FromSeconds(4);

    /// <summary>A process that was started in advance and has no page yet.</summary>
    private static PageProcess? prepared;

    private readonly BlockingCollection<PageUpdate> updates = [];
    private readonly CancellationTokenSource cancellation = new();
    private readonly Lock processLock = new();
    private readonly Timer checkTimer;
    private PageSounds? sounds;
    private Action<PageResponse, SKImage?>? onResponse;
    private Process? process;
    private int checksLeft = MaxTimeoutChecks;
    private int idleChecks;
    private TimeSpan? initialProcessorTime;
    private TimeSpan lastProcessorTime;
    private bool hasEnded;

    private PageProcess()
    {
        checkTimer = new(_ => CheckProcess(), null, CheckInterval, CheckInterval);
        new Thread(ProcessUpdates) { IsBackground = true, Name = "Page" }.Start();
    }

    /// <summary>Whether an update is running, including the first one, in which the page loads.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>
    /// Whether the response to the last update has arrived. The main thread may not have handled it yet.
    /// </summary>
    public bool HasAnswered { get; private set; }

    public Mixer Mixer => sounds!.Mixer;

    /// <summary>Starts a process in advance. It ends by itself if no page is loaded within a minute.</summary>
    public static void Prepare() => prepared = prepared?.ResetTimeout(MaxTimeoutChecks) == true ? prepared : new();

    /// <param name="onResponse">
    /// Called on the main thread with each response, and with the new picture if the page has changed.
    /// </param>
    public static PageProcess Start(
        PageAddress address,
        int width,
        int height,
        Action<PageResponse, SKImage?> onResponse
    )
    {
        Prepare();
        var page = prepared!;
        prepared = null;
        page.sounds = new(address);
        page.onResponse = onResponse;
        page.Do(new() { StartInfo = new(address, width, height) });
        return page;
    }

    public void Do(PageUpdate update)
    {
        if (ResetTimeout(update.StartInfo != null ? FirstUpdateTimeoutChecks : UpdateTimeoutChecks))
        {
            IsBusy = true;
            HasAnswered = false;
            updates.Add(update with { EndedVoices = sounds!.TakeEndedVoices() });
        }
    }

    public void Dispose()
    {
        End(null);
        sounds?.Dispose();
    }

    private void ProcessUpdates()
    {
        try
        {
            using var picture = SharedPicture.Create();
            var started = Process.Start(PageWorker.CreateStartInfo(picture))!;
            using var output = started.StandardInput.BaseStream;
            using var input = started.StandardOutput.BaseStream;

            // Ignore the error stream. It only contains the runtime's message about a crash, and pages report errors in
            // their responses.
            started.StandardError.Close();
            lock (processLock)
            {
                process = started;
                if (hasEnded)
                {
                    Kill();
                }
            }

            PageProtocol.WarmUp();
            foreach (var update in updates.GetConsumingEnumerable(cancellation.Token))
            {
                PageProtocol.Send(output, update, PageJsonContext.Default.PageUpdate);
                var response = PageProtocol.Receive(input, PageJsonContext.Default.PageResponse);
                while (response.IsInterim)
                {
                    Post(response, null);
                    response = PageProtocol.Receive(input, PageJsonContext.Default.PageResponse);
                }

                HandleResponse(response, picture);
            }
        }
        catch (Exception exception)
        {
            End(exception.WithStackTrace());
        }
    }

    private void HandleResponse(PageResponse response, SharedPicture picture)
    {
        lock (processLock)
        {
            checksLeft = int.MaxValue;
        }

        foreach (var (level, line) in response.Lines)
        {
            if (level == LogLevel.Info)
            {
                Log.Info(line);
            }
            else
            {
                Log.Warning(line);
            }
        }

        sounds!.ApplyCommands(response.Sounds);
        Post(response, response.Width == 0 ? null : picture.Read(response.Width, response.Height));
    }

    private void Post(PageResponse response, SKImage? picture)
    {
        if (Stage.Current == null)
        {
            picture?.Dispose();
            return;
        }

        Frame.Post(() =>
        {
            IsBusy &= response.IsInterim;
            onResponse?.Invoke(response, picture);
        });
        HasAnswered = !response.IsInterim;
    }

    /// <returns>Whether the process is still running.</returns>
    private bool ResetTimeout(int checks)
    {
        lock (processLock)
        {
            checksLeft = checks;
            idleChecks = 0;
            initialProcessorTime = null;
            return !hasEnded;
        }
    }

    private void CheckProcess()
    {
        lock (processLock)
        {
            if (hasEnded)
            {
                return;
            }

            var (memory, processorTime, isAsleep) = Measure();
            initialProcessorTime ??= processorTime;
            idleChecks += isAsleep && processorTime == lastProcessorTime ? 1 : 0;
            lastProcessorTime = processorTime;
            if (
                --checksLeft < 0
                && (
                    onResponse == null
                    || processorTime - initialProcessorTime >= MinProcessorTime
                    || idleChecks >= UpdateTimeoutChecks
                    || checksLeft < -MaxTimeoutChecks
                )
            )
            {
                End("The page doesn't respond");
            }
            else if (memory > MaxMemory)
            {
                End("The page uses too much memory");
            }
            else if ((onResponse == null || checksLeft > MaxTimeoutChecks) && process?.HasExited == true)
            {
                // Handle the exit here only if no update is running. During an update, ProcessUpdates detects the exit
                // after it has read the page's last messages.
                End("The page's process has exited");
            }
        }
    }

    /// <summary>
    /// Returns the memory use and CPU time of the process, and whether all its threads are asleep. Threads that wait
    /// for a processor on a busy machine don't count as asleep.
    /// </summary>
    private (long Memory, TimeSpan ProcessorTime, bool IsAsleep) Measure()
    {
        try
        {
            process?.Refresh();
            return process == null
                ? default
                : (
                    process.WorkingSet64,
                    process.TotalProcessorTime,
                    !process
                        .Threads.Cast<ProcessThread>()
                        .Any(static thread =>
                            thread.ThreadState
                                is System.Diagnostics.ThreadState.Running
                                    or System.Diagnostics.ThreadState.Ready
                        )
                );
        }
        catch (Exception exception)
            when (exception is InvalidOperationException or IOException or System.ComponentModel.Win32Exception)
        {
            // The process has just exited. ProcessUpdates or the next check handles that.
            return default;
        }
    }

    /// <param name="reason">The error to report to the game, or null if the game itself ends the page.</param>
    private void End(string? reason)
    {
        lock (processLock)
        {
            if (hasEnded)
            {
                return;
            }

            hasEnded = true;
            checkTimer.Dispose();
            cancellation.Cancel();
            Kill();
        }

        if (reason != null)
        {
            Post(new() { Failure = new(reason, IsTerminated: true) }, null);
        }
    }

    private void Kill()
    {
        process?.Kill();
        process?.Dispose();
    }
}
