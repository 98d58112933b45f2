using System.Collections.Concurrent;
using System.Diagnostics;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>
/// A page as the game has it: a process of its own, which gets one turn after the other. The game never waits for it, decides alone what
/// becomes of its answers, and ends it when one doesn't come in time or when it takes too much memory.
/// </summary>
internal sealed class PageProcess : IDisposable
{
    private const long MaxMemory = 600 * 1024 * 1024;

    /// <summary>Milliseconds between two looks at it.</summary>
    private const int CheckInterval = 100;

    /// <summary>So many looks may be taken during a turn: a machine that sleeps meanwhile is no fault of the page.</summary>
    private const int TurnTimeoutChecks = 50;

    /// <summary>The same for its first turn, which reads the files too.</summary>
    private const int FirstTurnTimeoutChecks = 100;

    /// <summary>The same for a process that has no page yet, and so many more for a page that works and that a busy machine hardly lets work.</summary>
    private const int MaxTimeoutChecks = 600;

    /// <summary>The processor time that a page has had in any case before it is given up.</summary>
    private static readonly TimeSpan MinProcessorTime = TimeSpan.FromSeconds(4);

    private static PageProcess? ready;

    private readonly BlockingCollection<PageTurn> turns = [];
    private readonly CancellationTokenSource end = new();
    private readonly Lock processLock = new();
    private readonly Timer watch;
    private PageSounds? sounds;
    private Action<PageResponse, SKImage?>? onResponse;
    private Process? program;
    private int checksLeft = MaxTimeoutChecks;
    private int idleChecks;
    private TimeSpan? initialProcessorTime;
    private TimeSpan lastProcessorTime;
    private bool hasEnded;

    private PageProcess()
    {
        watch = new(_ => CheckProcess(), null, CheckInterval, CheckInterval);
        new Thread(ProcessTurns) { IsBackground = true, Name = "Page" }.Start();
    }

    /// <summary>Whether an answer is still to come; at first that of the page's loading.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>Whether the answer lies ready for the main thread.</summary>
    public bool HasAnswered { get; private set; }

    public Mixer Mixer => sounds!.Mixer;

    /// <summary>A page is wanted soon: its process starts, and ends by itself if none comes.</summary>
    public static void Prepare() => ready = ready?.ResetTimeout(MaxTimeoutChecks) == true ? ready : new();

    /// <param name="answer">Gets what comes of each turn, with the new picture if there is one, on the main thread.</param>
    public static PageProcess Start(PageAddress address, int width, int height, Action<PageResponse, SKImage?> answer)
    {
        Prepare();
        var page = ready!;
        ready = null;
        (page.sounds, page.onResponse) = (new(address), answer);
        page.Do(new(0, [], [], new(address, width, height)));
        return page;
    }

    public void Do(PageTurn turn)
    {
        if (ResetTimeout(turn.StartInfo != null ? FirstTurnTimeoutChecks : TurnTimeoutChecks))
        {
            (IsBusy, HasAnswered) = (true, false);
            turns.Add(turn with { Silent = sounds!.TakeEndedVoices() });
        }
    }

    public void Dispose()
    {
        End(null);
        sounds?.Dispose();
    }

    private void ProcessTurns()
    {
        try
        {
            using var picture = SharedPicture.Create();
            var started = Process.Start(PageWorker.Start(picture))!;
            using var to = started.StandardInput.BaseStream;
            using var from = started.StandardOutput.BaseStream;

            // What it says there when it dies is of no use to anybody.
            started.StandardError.Close();
            lock (processLock)
            {
                program = started;
                if (hasEnded)
                {
                    Kill();
                }
            }

            PageProtocol.WarmUp();
            foreach (var turn in turns.GetConsumingEnumerable(end.Token))
            {
                PageProtocol.Send(to, turn, PageJsonContext.Default.PageTurn);
                var given = PageProtocol.Receive(from, PageJsonContext.Default.PageResponse);
                for (; given.IsUnderWay; given = PageProtocol.Receive(from, PageJsonContext.Default.PageResponse))
                {
                    Post(given, null);
                }

                Take(given, picture);
            }
        }
        catch (Exception exception)
        {
            End(exception.WithStackTrace());
        }
    }

    private void Take(PageResponse given, SharedPicture picture)
    {
        lock (processLock)
        {
            checksLeft = int.MaxValue;
        }

        foreach (var (level, line) in given.Lines)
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

        sounds!.ApplyCommands(given.Sounds);
        Post(given, given.Width == 0 ? null : picture.Read(given.Width, given.Height));
    }

    private void Post(PageResponse given, SKImage? picture)
    {
        if (Stage.Current == null)
        {
            picture?.Dispose();
            return;
        }

        Frame.Post(() =>
        {
            IsBusy &= given.IsUnderWay;
            onResponse?.Invoke(given, picture);
        });
        HasAnswered = !given.IsUnderWay;
    }

    /// <returns>Whether it is still there to use the time.</returns>
    private bool ResetTimeout(int timeout)
    {
        lock (processLock)
        {
            (checksLeft, idleChecks, initialProcessorTime) = (timeout, 0, null);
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

            var (memory, work, isAsleep) = Measure();
            initialProcessorTime ??= work;
            idleChecks += isAsleep && work == lastProcessorTime ? 1 : 0;
            lastProcessorTime = work;
            if (
                --checksLeft < 0
                && (
                    onResponse == null
                    || work - initialProcessorTime >= MinProcessorTime
                    || idleChecks >= TurnTimeoutChecks
                    || checksLeft < -MaxTimeoutChecks
                )
            )
            {
                End("The page doesn't come back");
            }
            else if (memory > MaxMemory)
            {
                End("The page takes too much memory");
            }
            else if ((onResponse == null || checksLeft > MaxTimeoutChecks) && program?.HasExited == true)
            {
                // Who waits for an answer hears of it by himself, after all that the page has still said.
                End("The page's process has ended");
            }
        }
    }

    /// <summary>Who waits for a processor on a busy machine doesn't sleep: the system calls him running, or ready.</summary>
    private (long Memory, TimeSpan Work, bool IsAsleep) Measure()
    {
        try
        {
            program?.Refresh();
            return program == null
                ? default
                : (
                    program.WorkingSet64,
                    program.TotalProcessorTime,
                    !program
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
            // It has just ended, of which its thread hears.
            return default;
        }
    }

    /// <param name="reason">None when the game itself wants it to end.</param>
    private void End(string? reason)
    {
        lock (processLock)
        {
            if (hasEnded)
            {
                return;
            }

            hasEnded = true;
            watch.Dispose();
            end.Cancel();
            Kill();
        }

        if (reason != null)
        {
            Post(new(0, 0, -1, [], [], [], new(reason, IsTerminated: true)), null);
        }
    }

    private void Kill()
    {
        program?.Kill();
        program?.Dispose();
    }
}
