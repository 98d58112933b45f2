using System.Collections.Concurrent;
using System.Diagnostics;
using Jint;
using Jint.Runtime;

namespace PlayableLevel.Pages;

/// <summary>The process of a page: the game's own program, started with an argument. It has no window, no sound and nothing of the player's.</summary>
public static class PageWorker
{
    private const string Argument = "--page";
    private const int StackSize = 16 * 1024 * 1024;

    /// <summary>In the answer to one turn.</summary>
    private const int MaxLogLines = 100;

    /// <summary>Of a line, or of the reason of an end. A page can write as much into both as it likes.</summary>
    private const int MaxTextLength = 2000;

    /// <summary>How the game starts it.</summary>
    internal static ProcessStartInfo Start(SharedPicture picture) =>
        new(Desktop.LaunchCommand[0], [.. Desktop.LaunchCommand.Skip(1), Argument, picture.Name])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,

            Environment =
            {
                // The engine of the scripts begins by reading every time zone, which takes longer than all the rest. Pages live by the world's time.
                ["TZDIR"] = "/dev/null",

                // Who is ended leaves behind the files by which a debugger would have found him.
                ["DOTNET_EnableDiagnostics"] = "0",
            },
        };

    /// <summary>Plays a page, and never comes back, if that is what the program was started for.</summary>
    public static void RunIfRequested(string[] arguments)
    {
        // A link can stand behind other words, and comes from anybody.
        if (arguments is not [Argument, var name])
        {
            return;
        }

        Log.WritesToConsole = false;
        try
        {
            var (picture, turns) = (SharedPicture.Open(name), new BlockingCollection<PageTurn>());
            new Thread(() => Play(turns, picture), StackSize).Start();
            for (var game = Console.OpenStandardInput(); ; )
            {
                turns.Add(PageProtocol.Receive(game, PageJsonContext.Default.PageTurn));
            }
        }
        catch (IOException)
        {
            // The game has ended, and so does this at once, whatever the page is doing.
            Process.GetCurrentProcess().Kill();
        }
    }

    private static void Play(BlockingCollection<PageTurn> turns, SharedPicture picture)
    {
        var (game, lines) = (Console.OpenStandardOutput(), new List<PageLogLine>());
        Log.LineWritten += (level, line) => lines.AddRange(lines.Count < MaxLogLines ? [new(level, Cut(line))] : []);
        PageProtocol.WarmUp();
        PageScript.WarmUp();
        PageScript? page = null;
        foreach (var turn in turns.GetConsumingEnumerable())
        {
            PageResponse answer;
            try
            {
                var next = 0.0;
                if (turn.StartInfo is { } beginning)
                {
                    page = new(beginning.Address, beginning.Width, beginning.Height);
                    page.MessageSent += message =>
                        PageProtocol.Send(
                            game,
                            new(0, 0, -1, [message], [], [], null) { IsUnderWay = true },
                            PageJsonContext.Default.PageResponse
                        );
                    page.Load();
                }
                else
                {
                    next = Turn(page!, turn);
                }

                var size = page!.TakePicture() is { } image ? picture.Write(image) : default;
                answer = new(size.Width, size.Height, next, [], page.TakeSounds(), [.. lines], null);
            }
            catch (Exception exception)
            {
                var isItsFault =
                    exception
                    is JavaScriptException
                        or ScriptPreparationException
                        or IOException
                        or System.Xml.XmlException
                        or UnauthorizedAccessException;
                answer = new(
                    0,
                    0,
                    -1,
                    [],
                    [],
                    [.. lines],
                    new(Cut(isItsFault ? exception.Message : exception.WithStackTrace()), IsTerminated: !isItsFault)
                );
            }

            lines.Clear();
            PageProtocol.Send(game, answer, PageJsonContext.Default.PageResponse);
        }
    }

    private static string Cut(string text) => text.Length > MaxTextLength ? text[..MaxTextLength] : text;

    private static double Turn(PageScript page, PageTurn turn)
    {
        page.MarkVoicesEnded(turn.Silent);
        foreach (var script in turn.Scripts)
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

        return page.Turn(turn.Milliseconds, turn.Events);
    }
}
