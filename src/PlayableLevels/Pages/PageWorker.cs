using System.Collections.Concurrent;
using System.Diagnostics;
using Jint;
using Jint.Runtime;

namespace PlayableLevel.Pages;

/// <summary>
/// The process that runs a mini-game's page. It is the game's own program, started with a special argument, without a
/// window or sound.
/// </summary>
public static class PageWorker
{
    private const string Argument = "--page";
    private const int StackSize = 16 * 1024 * 1024;

    /// <summary>Max log lines per response.</summary>
    private const int MaxLogLines = 100;

    /// <summary>Max length of a log line or error message. Pages could make both as long as they like.</summary>
    private const int MaxTextLength = 2000;

    internal static ProcessStartInfo CreateStartInfo(SharedPicture picture) =>
        new(Desktop.LaunchCommand[0], [.. Desktop.LaunchCommand.Skip(1), Argument, picture.Name])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,

            Environment =
            {
                // Hide the system's time zones, because pages only use UTC. The script engine would read all of them,
                // which takes most of its startup time.
                ["TZDIR"] = "/dev/null",

                // Disable diagnostics. Otherwise a killed process leaves behind the files through which debuggers
                // connect.
                ["DOTNET_EnableDiagnostics"] = "0",
            },
        };

    /// <summary>If the program was started to run a page, runs it and doesn't return. Otherwise does nothing.</summary>
    public static void RunIfRequested(string[] arguments)
    {
        // Accept exactly these two arguments. Other programs can start the game with a link, and a link must not start
        // a page.
        if (arguments is not [Argument, var name])
        {
            return;
        }

        Log.WritesToConsole = false;
        try
        {
            var picture = SharedPicture.Open(name);
            var updates = new BlockingCollection<PageUpdate>();
            new Thread(() => ProcessUpdates(updates, picture), StackSize).Start();
            var input = Console.OpenStandardInput();
            while (true)
            {
                updates.Add(PageProtocol.Receive(input, PageJsonContext.Default.PageUpdate));
            }
        }
        catch (IOException)
        {
            // The game has ended. End this process immediately, whatever the page is doing.
            Process.GetCurrentProcess().Kill();
        }
    }

    private static void ProcessUpdates(BlockingCollection<PageUpdate> updates, SharedPicture picture)
    {
        var output = Console.OpenStandardOutput();
        var lines = new List<PageLogLine>();
        Log.LineWritten += (level, line) =>
            lines.AddRange(lines.Count < MaxLogLines ? [new(level, line.Truncate(MaxTextLength))] : []);
        PageProtocol.WarmUp();
        PageScript.WarmUp();
        PageScript? page = null;
        foreach (var update in updates.GetConsumingEnumerable())
        {
            PageResponse response;
            try
            {
                var next = 0.0;
                if (update.StartInfo is { } start)
                {
                    page = new(start.Address, start.Width, start.Height);
                    page.MessageSent += message =>
                        PageProtocol.Send(
                            output,
                            new() { Messages = [message], IsInterim = true },
                            PageJsonContext.Default.PageResponse
                        );
                    page.Load();
                }
                else
                {
                    next = Update(page!, update);
                }

                var size = page!.TakePicture() is { } image ? picture.Write(image) : default;
                response = new()
                {
                    Width = size.Width,
                    Height = size.Height,
                    Next = next,
                    Sounds = page.TakeSounds(),
                    Lines = [.. lines],
                    HandlesEscape = page.HandlesEscape,
                };
            }
            catch (Exception exception)
            {
                var isPageError =
                    exception
                    is JavaScriptException
                        or ScriptPreparationException
                        or IOException
                        or System.Xml.XmlException
                        or UnauthorizedAccessException;
                var message = isPageError ? exception.Message : exception.WithStackTrace();
                response = new()
                {
                    Lines = [.. lines],
                    Failure = new(message.Truncate(MaxTextLength), IsTerminated: !isPageError),
                };
            }

            lines.Clear();
            PageProtocol.Send(output, response, PageJsonContext.Default.PageResponse);
        }
    }

    private static double Update(PageScript page, PageUpdate update)
    {
        page.MarkVoicesEnded(update.EndedVoices);
        foreach (var script in update.Scripts)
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

        return page.Update(update.Milliseconds, update.Events);
    }
}
