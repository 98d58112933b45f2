using System.Diagnostics;
using PlayableLevel.Pages;

namespace Lexora.PlayableLevels.Tests;

/// <summary>Whatever a page does, the game goes on: no process ends, no frame waits for long, and the memory isn't eaten up.</summary>
public sealed class HostilePageTests : PageTest
{
    private const string Pen = """const pen = document.getElementById("game").getContext("2d"); pen.fillRect(0, 0, 9, 9);""";

    public HostilePageTests()
    {
        PageView.IsInStep = false;
        Stage.Resize(540, 960);
    }

    [Theory]
    [InlineData("while (true) { }")]
    [InlineData("while (true) { try { while (true) { } } finally { continue; } }")]
    [InlineData("Array.prototype.every.call({ length: 2 ** 53 - 1 }, () => true);")]
    [InlineData("(function deeper() { deeper(); })();")]
    [InlineData("let deep = []; for (let i = 0; i < 100000; i++) deep = [deep]; JSON.stringify(deep);", false)]
    [InlineData("let chain = [1].values(); for (let i = 0; i < 20000; i++) chain = chain.map(one => one); chain.next();", false)]
    [InlineData("const all = function* () { yield* all(); }; all().next();", false)]
    [InlineData("new Array(100000).fill('a'.repeat(1000000)).join('');")]
    [InlineData("'a'.repeat(5e8);", false)]
    [InlineData("'\\uFDFA'.repeat(4000000).normalize('NFKD');", false)]
    [InlineData("'a'.repeat(1000000).replace(/(a+)/, '$1'.repeat(900));")]
    [InlineData("const long = 'a'.repeat(1000000); long.replaceAll('a', () => long);")]
    [InlineData("let large = 7n; while (true) large *= large;")]
    [InlineData("const hoard = []; while (true) hoard.push(new Array(1000).fill(1));")]
    [InlineData("const hoard = [], more = () => { hoard.push(Array.from({ length: 200000 }, Math.random)); setTimeout(more, 1); }; more();")]
    [InlineData("document.createElement('canvas').width = 1e9;")]
    [InlineData("const hoard = []; while (true) hoard.push(document.createElement('canvas'));")]
    [InlineData("nothing.here();", false)]
    [InlineData("this is no script", false)]
    public void A_page_that_misbehaves_ends_alone(string script, bool isTerminated = true)
    {
        Play(script);
        Watch(() => Service.IsActive);
        Assert.Equal(["started", $"failed {isTerminated}", "Fail"], Told);
        Assert.True(SpinWait.SpinUntil(static () => !IsPageAlive(), TimeSpan.FromSeconds(10)), "Its thread goes on");
        TakeErrors();
    }

    /// <summary>The engine looks after a page only between two statements.</summary>
    [Theory]
    [InlineData("`${text}${text}${text}`")]
    [InlineData("text.toUpperCase()")]
    [InlineData("text?.toUpperCase()")]
    [InlineData("(() => { ; }, new Array(500000).fill(text))")]
    [InlineData("pen.drawImage(pen.canvas, 0, 0, 10000, 10000)")]
    public void No_expression_is_too_long_to_end(string part)
    {
        Play($"{Pen} const text = 'a'.repeat(4000000), all = [{string.Concat(Enumerable.Repeat($"{part}, ", 5000))}];");
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "failed True", "Fail"], Told);
        Assert.True(SpinWait.SpinUntil(static () => !IsPageAlive(), TimeSpan.FromSeconds(10)), "Its thread goes on");
        TakeErrors();
    }

    [Theory]
    [InlineData("pen.save(); pen.restore();")]
    [InlineData("pen.fillRect(-99, -99, 9, 9);")]
    [InlineData("pen.globalAlpha = 0; pen.fillRect(0, 0, 9, 9);")]
    [InlineData("pen.drawImage(pen.canvas, 0, 5, 1e7, 1e7);")]
    [InlineData("const dropped = document.createElement('canvas'); dropped.width = dropped.height = 3000;")]
    [InlineData("pen.fillText('a'.repeat(3000000), 0, 0); pen.measureText('سلام '.repeat(600000));")]
    [InlineData("tellGame('playable_level_complete?' + 'a=b&'.repeat(1000000));")]
    [InlineData("for (const draw of [() => pen.drawImage(), () => pen.fillRect(), () => pen.fillRect.call({})]) try { draw(); tellGame('no error'); } catch (error) { if (!(error instanceof TypeError)) throw error; }")]
    public void A_page_may_be_odd_without_harm(string turn)
    {
        Play($"{Pen} let turns = 0; setInterval(() => {{ {turn} if (++turns === 15) tellGame('playable_level_complete?playable_level_result=success'); }}, 1);");
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "Success"], Told);
    }

    [Fact]
    public void The_elements_of_a_page_may_be_nested_without_harm()
    {
        const int Depth = 300_000;
        Play($"{Pen} tellGame('playable_level_complete?playable_level_result=success');", string.Concat([.. Enumerable.Repeat("<p>", Depth), .. Enumerable.Repeat("</p>", Depth)]));
        Watch(() => Service.IsActive);
        Assert.Equal("Success", Told[^1]);
    }

    /// <summary>Where the system tells the names of threads.</summary>
    private static bool IsPageAlive() =>
        Directory.Exists("/proc/self/task") && Directory.GetDirectories("/proc/self/task").Any(static thread => NameOf(thread) == "Page\n");

    private static string NameOf(string thread)
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "comm"));
        }
        catch (IOException)
        {
            return "";
        }
    }

    /// <summary>Runs frames as a window does.</summary>
    private void Watch(Func<bool> isGoingOn)
    {
        const long Gigabyte = 1 << 30;
        var frames = new List<double>();
        var (memory, start) = (Environment.WorkingSet, Stopwatch.StartNew());
        using var picture = new SKBitmap(540, 960);
        while (isGoingOn() && start.Elapsed.TotalSeconds < 40)
        {
            var frame = Stopwatch.StartNew();
            TextLayout.Of($"Frame {frames.Count}", new TextStyle(), SKSize.Empty);
            Draw(picture);
            frames.Add(frame.Elapsed.TotalSeconds);
            if (Told is [.., "loaded"])
            {
                Service.Show();
            }

            Assert.InRange(Environment.WorkingSet - memory, long.MinValue, Gigabyte);
            Thread.Sleep(5);
        }

        // A busy machine may be late now and then.
        Assert.InRange(frames.OrderDescending().Skip(2).FirstOrDefault(), 0, 1);
    }
}
