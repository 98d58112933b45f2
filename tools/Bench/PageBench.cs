using PlayableLevel.Pages;

namespace Lexora.Bench;

/// <summary>What a page with three hundred moving pictures costs its own thread and the game's, in a window drawn in memory.</summary>
internal static class PageBench
{
    private const int Frames = 300;

    private const string Script = """
        const canvas = document.getElementById("game"), pen = canvas.getContext("2d");
        const tile = document.createElement("canvas"), ink = tile.getContext("2d");
        canvas.width = innerWidth; canvas.height = innerHeight;
        tile.width = tile.height = 48;
        ink.fillStyle = "#55BFB2"; ink.beginPath(); ink.roundRect(2, 2, 44, 44, 10); ink.fill();
        const draw = now => {
            pen.fillStyle = "#F8F1E4";
            pen.fillRect(0, 0, canvas.width, canvas.height);
            for (let i = 0; i < 300; i++) {
                pen.drawImage(tile, (i * 37 + now / 7) % 492, (i * 61 + now / 5) % 912);
            }
            requestAnimationFrame(draw);
        };
        requestAnimationFrame(draw);
        """;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("lexora-page").FullName;
        File.WriteAllText(Path.Combine(folder, "index.html"), """<html><canvas id="game"></canvas><script src="game.js"></script></html>""");
        File.WriteAllText(Path.Combine(folder, "game.js"), Script);
        using var sounds = new PageSounds();
        var watch = System.Diagnostics.Stopwatch.StartNew();
        using var page = new PageScript(PageAddress.Parse(new Uri(Path.Combine(folder, "index.html")).AbsoluteUri), sounds, 540, 960, default);
        page.Load(540, 960);
        page.Turn(0, []);
        page.TakePicture()?.Dispose();
        Figure.Print("a page's first picture", watch.Elapsed.TotalSeconds, "s", 0.5);

        var (pageTime, gameTime) = (new List<double>(), new List<double>());
        using var window = SKSurface.Create(new SKImageInfo(540, 960, SKColorType.Bgra8888, SKAlphaType.Premul));
        SKImage? shown = null;
        for (var frame = 1; frame <= Frames; frame++)
        {
            watch.Restart();
            page.Turn(frame * 16.7, []);
            var next = page.TakePicture();
            pageTime.Add(watch.Elapsed.TotalMilliseconds);
            shown?.Dispose();
            shown = next;
            watch.Restart();
            window.Canvas.DrawImage(shown, 0, 0, new SKSamplingOptions());
            gameTime.Add(watch.Elapsed.TotalMilliseconds);
        }

        Figure.Print("300 moving pictures, a frame on the page's thread", pageTime.Order().ElementAt(Frames / 2), "ms", 4);
        Figure.Print("and on the game's", gameTime.Order().ElementAt(Frames / 2), "ms", 1);
        Directory.Delete(folder, recursive: true);
    }
}
