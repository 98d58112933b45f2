/*
 * Writes a small canvas page to a temporary folder, runs it in a PageScript and times three steps
 * for each frame. The page draws its picture, which is written to a SharedPicture, then the
 * picture is read back, and at last it is drawn on a surface in main memory. The steps run one
 * after another here, while the printed labels name the process or thread that each stands for.
 */
using PlayableLevel.Pages;

namespace Lexora.Bench;

/// <summary>
/// Measures how long the page's process takes to draw a page with 300 moving pictures, and how long the game takes to
/// show it without a GPU.
/// </summary>
internal static class PageBench
{
    private const int Frames = 300;

    /// <summary>
    /// The moduli are the window size less the 48-pixel tile, 540 - 48 = 492 and 960 - 48 = 912, so
    /// tiles wrap around before they would leave the window. At time 0, tile 20 has x = 740 % 492 =
    /// 248.
    /// </summary>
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
        File.WriteAllText(
            Path.Combine(folder, "index.html"),
            """<html><canvas id="game"></canvas><script src="game.js"></script></html>"""
        );
        File.WriteAllText(Path.Combine(folder, "game.js"), Script);
        // Starts before the page is created, so the first result includes parsing the address,
        // loading and the first update.
        var watch = System.Diagnostics.Stopwatch.StartNew();
        var page = new PageScript(PageAddress.Parse(new Uri(Path.Combine(folder, "index.html")).AbsoluteUri), 540, 960);
        page.Load();
        page.Update(0, []);
        page.TakePicture();
        Benchmark.Print("first picture of a page", watch.Elapsed.TotalSeconds, "s", 0.5);

        var pageTimes = new List<double>();
        var copyTimes = new List<double>();
        var gameTimes = new List<double>();
        using var window = SKSurface.Create(new SKImageInfo(540, 960, SKColorType.Bgra8888, SKAlphaType.Premul));
        using var shared = SharedPicture.Create();
        MemoryCleanup.ConfigureHeap();
        for (var frame = 1; frame <= Frames; frame++)
        {
            watch.Restart();
            // Page time grows by 16.7 ms per frame, as at 60 frames per second, however long the
            // frame really took.
            page.Update(frame * 16.7, []);
            var size = shared.Write(page.TakePicture()!);
            pageTimes.Add(watch.Elapsed.TotalMilliseconds);
            watch.Restart();
            // Reading needs the size that Write returned. The picture lives until the end of this
            // iteration, after it was drawn.
            using var shown = shared.Read(size.Width, size.Height);
            copyTimes.Add(watch.Elapsed.TotalMilliseconds);
            watch.Restart();
            window.Canvas.DrawImage(shown, 0, 0, new SKSamplingOptions());
            gameTimes.Add(watch.Elapsed.TotalMilliseconds);
        }

        Benchmark.Print(
            "page with 300 moving pictures, in its own process",
            pageTimes.Order().ElementAt(Frames / 2),
            "ms per frame",
            4
        );
        Benchmark.Print(
            "that page, on the game's copying thread",
            copyTimes.Order().ElementAt(Frames / 2),
            "ms per frame",
            1
        );
        Benchmark.Print(
            "that page, on the game's main thread",
            gameTimes.Order().ElementAt(Frames / 2),
            "ms per frame",
            1
        );
        Directory.Delete(folder, recursive: true);
    }
}
