using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lexora.WindowPlayer;

/// <summary>The real game in a window on a screen of its own, played with the mouse.</summary>
internal sealed class GameWindow : IDisposable
{
    /// <summary>A new player is asked what the game may do with data, wherever this machine stands.</summary>
    public const string Consent = """{ "region": "eu" }""";

    private const double LogTimeout = 60;

    private readonly VirtualScreen screen = new();
    private readonly Process game;
    private readonly List<string> log = [];
    private readonly List<string> errors = [];
    private Vector2 mousePosition;
    private bool isPressing;
    private int heard;

    /// <param name="folder">Holds the player's files, in a folder for each way of drawing.</param>
    /// <param name="link">What the game is opened with, if anything.</param>
    public GameWindow(string program, RenderBackend drawnBy, string folder, string consent = Consent, string link = "")
    {
        Name = $"{drawnBy}".ToLowerInvariant();
        var start = new ProcessStartInfo(program, ["--log", "--draw", Name, link])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = screen.Name;
        start.Environment.TryAdd("XDG_RUNTIME_DIR", folder);
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = Path.Combine(folder, Name);
        start.Environment[$"LEXORA_{nameof(ConsentSettings)}"] = consent;

        // On a busy machine the hand seems to wait, and is not to be helped by one that never rests.
        start.Environment.TryAdd(
            $"LEXORA_{nameof(GameplaySettings)}",
            $$"""{ "{{nameof(GameplaySettings.delayFTUEContinueLevel)}}": 3600 }"""
        );
        game = Process.Start(start)!;
        game.OutputDataReceived += (_, line) =>
        {
            lock (log)
            {
                log.Add(line.Data ?? "");
            }
        };
        game.ErrorDataReceived += (_, line) =>
        {
            lock (log)
            {
                errors.AddRange(line.Data is { Length: > 0 } error ? [error] : []);
            }
        };
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
    }

    public string Name { get; }

    public string LogTail
    {
        get
        {
            lock (log)
            {
                return string.Join('\n', log.TakeLast(40));
            }
        }
    }

    /// <summary>Leads the mouse to a place, as a hand does, and presses its button there, or lets go.</summary>
    public void MoveMouse(Vector2 place, bool isDown)
    {
        // One program does it all: each start of one costs more than the whole way of the hand.
        var (middle, scale) = Measure();
        var way = new List<string>();
        for (var step = 1; step <= 8; step++)
        {
            var point =
                middle
                + (
                    Vector2.Lerp(mousePosition, place, step / 8f)
                    - new Vector2(Stage.CanvasWidth, Stage.CanvasHeight) / 2
                ) * scale;
            way.AddRange(["mousemove", $"{(int)point.X}", $"{(int)point.Y}", "sleep", "0.016"]);
        }

        if (isDown != isPressing)
        {
            way.AddRange([isDown ? "mousedown" : "mouseup", "1"]);
        }

        (mousePosition, isPressing) = (place, isDown);
        screen.Do("xdotool", [.. way]);
    }

    public void SavePicture(string path) => screen.Do("import", "-window", "root", path);

    public void WaitForLog(string text)
    {
        for (var end = Stopwatch.StartNew(); !HasLogged(text); Thread.Sleep(50))
        {
            if (end.Elapsed.TotalSeconds > LogTimeout || game.HasExited)
            {
                throw new TimeoutException(
                    $"\"{text}\" never came in the window drawn by {Name}. Its last words:\n{LogTail}"
                );
            }
        }
    }

    /// <summary>All that was written of a kind, in its order.</summary>
    public List<string> FindInLog(Regex kind)
    {
        lock (log)
        {
            return [.. log.SelectMany(line => kind.Matches(line)).Select(static found => found.Value)];
        }
    }

    /// <summary>Fails when the game has told of an error so far.</summary>
    public void CheckErrors()
    {
        lock (log)
        {
            if (errors.Count > 0)
            {
                throw new TimeoutException($"The game tells of errors:\n{string.Join('\n', errors)}");
            }
        }
    }

    /// <summary>Gives a window the files of another player. The way to a game that was killed is no file, and stays behind.</summary>
    public static void Copy(string from, string to)
    {
        if (Directory.Exists(to))
        {
            Directory.Delete(to, recursive: true);
        }

        foreach (
            var file in Directory
                .GetFiles(from, "*", SearchOption.AllDirectories)
                .Where(static file => Path.GetFileName(file) != "open-copy")
        )
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>Waits until a line has come so many times since this was last asked, but not for ever: a slow game leaves some out.</summary>
    public void WaitForLines(string text, int times, double timeout)
    {
        for (var end = Stopwatch.StartNew(); end.Elapsed.TotalSeconds < timeout && Count() < times; Thread.Sleep(50))
        { }

        lock (log)
        {
            heard = log.Count;
        }

        int Count()
        {
            lock (log)
            {
                return log.Skip(heard).Count(line => line.Contains(text));
            }
        }
    }

    public void Dispose()
    {
        game.Kill();
        game.WaitForExit();
        game.Dispose();
        screen.Dispose();
    }

    /// <summary>Where the middle of the window is, and how large it shows the canvas.</summary>
    private (Vector2 Middle, float Scale) Measure()
    {
        var window = screen
            .Do("xdotool", "search", "--name", "^Lexora$", "getwindowgeometry", "--shell")
            .Split('\n')
            .Select(static line => line.Split('='))
            .Where(static pair => pair.Length == 2)
            .ToDictionary(static pair => pair[0], static pair => int.Parse(pair[1]));
        var size = new Vector2(window["WIDTH"], window["HEIGHT"]);
        return (
            new Vector2(window["X"], window["Y"]) + size / 2,
            Math.Min(size.X / Stage.CanvasWidth, size.Y / Stage.CanvasHeight)
        );
    }

    private bool HasLogged(string text)
    {
        lock (log)
        {
            return log.Exists(line => line.Contains(text));
        }
    }
}
