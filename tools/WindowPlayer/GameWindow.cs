using System.Diagnostics;
using Lexora.Game.Tests.Scenes;
using Lexora.LevelCompiler.Playing;

namespace Lexora.WindowPlayer;

/// <summary>The real game in its window. A twin without a window plays the same moves and tells where the tiles are.</summary>
internal sealed class GameWindow : IDisposable
{
    private const double Patience = 60;

    private readonly VirtualScreen screen;
    private readonly Process game;
    private readonly List<string> log = [];

    public GameWindow(string program, string dataFolder, VirtualScreen screen)
    {
        this.screen = screen;
        var start = new ProcessStartInfo(program, "--log") { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = screen.Name;
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = dataFolder;
        game = Process.Start(start)!;
        game.OutputDataReceived += (_, line) =>
        {
            lock (log)
            {
                log.Add(line.Data ?? "");
            }
        };
        game.BeginOutputReadLine();
    }

    public void WinFirstLevel(string twinFolder, string pictures)
    {
        WaitForLog("Notified subscribers of LevelStartedEvent");
        Files.DataFolder = twinFolder;
        using var twin = new PlayedGame();
        var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags;
        foreach (var (number, (word, target)) in drags.Index())
        {
            var since = twin.Screen.Time.Seconds;
            Drag(PlayedGame.PlaceOf(word), PlayedGame.PlaceOf(target), number == 0 ? Path.Combine(pictures, "window-drag.png") : null);
            twin.Drag(word, target);
            twin.Rest();

            // The twin has run ahead in its own time; the real game needs as long, and a little more on a busy machine.
            Thread.Sleep(TimeSpan.FromSeconds(1.3 * (twin.Screen.Time.Seconds - since)));
            SavePicture(Path.Combine(pictures, "window.png"));
        }

        WaitForLog("Attempting to load level at index: 2");
    }

    public void Dispose()
    {
        game.Kill();
        game.WaitForExit();
        game.Dispose();
    }

    private void Drag(Vector2 from, Vector2 to, string? picture)
    {
        Move(from);
        screen.Do("xdotool", "mousedown", "1");
        for (var step = 1; step <= 8; step++)
        {
            Move(Vector2.Lerp(from, to, step / 8f));
            Thread.Sleep(16);
            if (step == 6 && picture != null)
            {
                SavePicture(picture);
            }
        }

        screen.Do("xdotool", "mouseup", "1");
    }

    private void Move(Vector2 canvas)
    {
        var window = screen.Do("xdotool", "search", "--name", "^Lexora$", "getwindowgeometry", "--shell").Split('\n')
            .Select(static line => line.Split('=')).Where(static pair => pair.Length == 2).ToDictionary(static pair => pair[0], static pair => pair[1]);
        var (size, corner) = (new Vector2(Number("WIDTH"), Number("HEIGHT")), new Vector2(Number("X"), Number("Y")));
        var reference = new Vector2(Stage.CanvasWidth, Stage.CanvasHeight);
        var scale = Math.Min(size.X / reference.X, size.Y / reference.Y);
        var place = corner + size / 2 + (canvas - reference / 2) * scale;
        screen.Do("xdotool", "mousemove", $"{(int)place.X}", $"{(int)place.Y}");

        int Number(string name) => int.Parse(window[name]);
    }

    private void SavePicture(string path) => screen.Do("import", "-window", "root", path);

    private void WaitForLog(string text)
    {
        for (var end = Stopwatch.StartNew(); !HasLogged(text); Thread.Sleep(50))
        {
            if (end.Elapsed.TotalSeconds > Patience || game.HasExited)
            {
                throw new TimeoutException($"\"{text}\" never came. Its last words:\n{string.Join('\n', log.TakeLast(20))}");
            }
        }
    }

    private bool HasLogged(string text)
    {
        lock (log)
        {
            return log.Exists(line => line.Contains(text));
        }
    }
}
