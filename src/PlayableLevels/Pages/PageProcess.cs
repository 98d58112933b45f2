using System.Collections.Concurrent;
using Jint;
using Jint.Runtime;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>
/// A page on a thread of its own. The game gives it one turn after the other and never waits for it. A page that doesn't come back in
/// time, or hoards memory, is given up.
/// </summary>
internal sealed class PageProcess : IDisposable
{
    private const int StackSize = 2 * 1024 * 1024;
    private const long MostMemory = 256 * 1024 * 1024;

    /// <summary>What it may take with its pictures, paths and shaped texts, which lie elsewhere.</summary>
    private const long MostOfAll = 600 * 1024 * 1024;

    /// <summary>How long a turn may take. The scripts' own limit is shorter, but not everything heeds it. A busy machine is no fault of the page.</summary>
    private const int Patience = 5_000;

    /// <summary>The first turn makes the engine and reads the files too.</summary>
    private const int FirstPatience = 20_000;
    private const int WatchStep = 100;

    private readonly BlockingCollection<PageTurn> turns = [];
    private readonly CancellationTokenSource end = new();
    private readonly Action<PageAnswer> answer;
    private readonly Timer watch;
    private readonly Lock looking = new();
    private readonly long memoryBefore = LiveMemory;
    private readonly long allBefore = Environment.WorkingSet;
    private long dueBy = long.MaxValue;

    /// <param name="answer">Gets what comes of each turn, on the main thread.</param>
    public PageProcess(PageAddress address, int width, int height, Action<PageAnswer> answer)
    {
        this.answer = answer;
        dueBy = Environment.TickCount64 + FirstPatience;
        new Thread(() => Work(address, width, height), StackSize) { IsBackground = true, Name = "Page" }.Start();
        watch = new(_ => LookAfter(), null, WatchStep, WatchStep);
    }

    /// <summary>Whether an answer is still to come; at first that of the page's loading.</summary>
    public bool IsBusy { get; private set; } = true;

    /// <summary>Whether the answer lies ready for the main thread.</summary>
    public bool HasAnswered { get; private set; }

    public PageSounds Sounds { get; } = new();

    /// <summary>What is left after memory was last cleared.</summary>
    private static long LiveMemory => GC.GetGCMemoryInfo().HeapSizeBytes;

    public void Do(PageTurn turn)
    {
        (IsBusy, HasAnswered) = (true, false);
        turns.Add(turn);
    }

    public void Dispose()
    {
        watch.Dispose();
        end.Cancel();
        Sounds.Dispose();
    }

    private void Work(PageAddress address, int width, int height)
    {
        PageScript? page = null;
        try
        {
            page = new(address, Sounds, width, height, end.Token);
            page.Load(width, height);
            Answer(page, 0);
            foreach (var turn in turns.GetConsumingEnumerable(end.Token))
            {
                Volatile.Write(ref dueBy, Environment.TickCount64 + Patience);
                foreach (var script in turn.Scripts)
                {
                    Evaluate(page, script);
                }

                Answer(page, page.Turn(turn.Milliseconds, turn.Events));
            }
        }
        catch (Exception) when (end.IsCancellationRequested)
        {
            // The page was closed or given up.
        }
        catch (Exception exception)
        {
            var isItsFault = exception is JavaScriptException or ScriptPreparationException or IOException or System.Xml.XmlException or UnauthorizedAccessException;
            Post(new(null, -1, [], new(exception.Message, IsTerminated: !isItsFault)));
        }
        finally
        {
            page?.Dispose();
        }
    }

    private static void Evaluate(PageScript page, string script)
    {
        try
        {
            page.Evaluate(script);
        }
        catch (JavaScriptException exception)
        {
            Log.Warning($"[PlayableLevel] Could not push the playable settings: {exception.Message}");
        }
    }

    private void Answer(PageScript page, double next)
    {
        Volatile.Write(ref dueBy, long.MaxValue);
        Post(new(page.TakePicture(), next, page.TakeMessages(), null));
    }

    private void Post(PageAnswer given)
    {
        if (end.IsCancellationRequested || Stage.Current == null)
        {
            given.Picture?.Dispose();
            return;
        }

        Frame.Post(() =>
        {
            IsBusy = false;
            answer(given);
        });
        HasAnswered = true;
    }

    private void LookAfter()
    {
        if (!looking.TryEnter())
        {
            return;
        }

        try
        {
            var reason = Environment.TickCount64 > Volatile.Read(ref dueBy) ? "The page doesn't come back"
                : IsHoarding() ? "The page takes too much memory"
                : null;
            if (reason != null && !end.IsCancellationRequested)
            {
                watch.Dispose();
                Post(new(null, -1, [], new(reason, IsTerminated: true)));
                end.Cancel();
            }
        }
        finally
        {
            looking.Exit();
        }
    }

    private bool IsHoarding()
    {
        if (!IsTooMuch())
        {
            return false;
        }

        // What the page has dropped may still lie about.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        return IsTooMuch();

        bool IsTooMuch() => LiveMemory - memoryBefore > MostMemory || Environment.WorkingSet - allBefore > MostOfAll;
    }
}

/// <summary>One turn of a page.</summary>
/// <param name="Milliseconds">The page's own time.</param>
/// <param name="Scripts">What the game wants to have run first.</param>
internal sealed record PageTurn(double Milliseconds, IReadOnlyList<PageEvent> Events, IReadOnlyList<string> Scripts);

/// <summary>What came of a turn.</summary>
/// <param name="Picture">None when the page looks as before.</param>
/// <param name="Next">Milliseconds until the page wants its next turn: 0 for the next frame, -1 while nothing happens.</param>
internal sealed record PageAnswer(SKImage? Picture, double Next, string[] Messages, PageEnd? End);

/// <param name="IsTerminated">Whether the player ended it, and not an error in the page.</param>
internal sealed record PageEnd(string Message, bool IsTerminated);
