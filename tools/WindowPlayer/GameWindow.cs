using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lexora.WindowPlayer;

/// <summary>The real game in a window on its own virtual screen, played with the mouse.</summary>
internal sealed class GameWindow : IDisposable
{
    /// <summary>Consent settings with which new players are always asked for their consent.</summary>
    public const string Consent = """{ "region": "eu" }""";

    private const double LogTimeout = 60;

    private readonly VirtualScreen screen = new();
    private readonly Process game;
    private readonly List<string> log = [];
    private readonly List<string> errors = [];
    private Vector2 mousePosition;
    private bool isPressing;
    private int checkedLines;

    /// <param name="folder">The folder with the player's files, which has a subfolder for each render backend.</param>
    /// <param name="link">The link with which the game is opened, or an empty text.</param>
    public GameWindow(string program, RenderBackend backend, string folder, string consent = Consent, string link = "")
    {
        Name = $"{backend}".ToLowerInvariant();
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

        // Disable the popup for inactive players. On a busy machine it would appear by mistake, and screenshots with
        // its moving hand can't be compared.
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

    /// <summary>The render backend in lower case.</summary>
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

    /// <summary>Moves the mouse to a position in several steps, then presses or releases the button.</summary>
    public void MoveMouse(Vector2 position, bool isDown)
    {
        // A single xdotool process handles the whole movement, because starting one takes longer than the movement.
        const int Steps = 8;
        var (center, scale) = Measure();
        var canvasCenter = new Vector2(Stage.CanvasWidth, Stage.CanvasHeight) / 2;
        var commands = new List<string>();
        for (var step = 1; step <= Steps; step++)
        {
            var canvasPoint = Vector2.Lerp(mousePosition, position, step / (float)Steps);
            var point = center + (canvasPoint - canvasCenter) * scale;
            commands.AddRange(["mousemove", $"{(int)point.X}", $"{(int)point.Y}", "sleep", "0.016"]);
        }

        if (isDown != isPressing)
        {
            commands.AddRange([isDown ? "mousedown" : "mouseup", "1"]);
        }

        mousePosition = position;
        isPressing = isDown;
        screen.Run("xdotool", [.. commands]);
    }

    public void SavePicture(string path) => screen.Run("import", "-window", "root", path);

    public void WaitForLog(string text)
    {
        var watch = Stopwatch.StartNew();
        while (!HasLogged(text))
        {
            if (watch.Elapsed.TotalSeconds > LogTimeout || game.HasExited)
            {
                throw new TimeoutException(
                    $"\"{text}\" is missing in the log of the window ({Name}). The last lines are:\n{LogTail}"
                );
            }

            Thread.Sleep(50);
        }
    }

    /// <summary>All matches in the log, in their order.</summary>
    public List<string> FindInLog(Regex pattern)
    {
        lock (log)
        {
            return [.. log.SelectMany(line => pattern.Matches(line)).Select(static match => match.Value)];
        }
    }

    /// <summary>Throws an exception that lists the errors in the game's log, if there are any.</summary>
    /// <exception cref="TimeoutException">The log contains errors.</exception>
    public void CheckErrors()
    {
        lock (log)
        {
            if (errors.Count > 0)
            {
                throw new TimeoutException($"The game has logged errors:\n{string.Join('\n', errors)}");
            }
        }
    }

    /// <summary>
    /// Copies a player's files to another folder and deletes the previous content of that folder. Skips "open-copy", a
    /// named pipe that remains if the game was killed.
    /// </summary>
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

    /// <summary>
    /// Waits until a text was logged a number of times since the last call. Returns after the timeout without an error,
    /// because a slow game omits some lines.
    /// </summary>
    public void WaitForLines(string text, int count, double timeout)
    {
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < timeout && CountNewLines() < count)
        {
            Thread.Sleep(50);
        }

        lock (log)
        {
            checkedLines = log.Count;
        }

        int CountNewLines()
        {
            lock (log)
            {
                return log.Skip(checkedLines).Count(line => line.Contains(text));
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

    /// <summary>The center of the window in screen pixels, and the scale of the game's canvas.</summary>
    private (Vector2 Center, float Scale) Measure()
    {
        var window = screen
            .Run("xdotool", "search", "--name", "^Lexora$", "getwindowgeometry", "--shell")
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
