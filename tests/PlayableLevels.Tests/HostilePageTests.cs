/*
 * Runs hostile or extreme scripts and markup as mini-game pages and checks that the main game
 * receives the expected events and stays responsive. A typical test calls the inherited Play, then
 * RunWhile, which draws the main game's frames until the service is inactive, and then compares
 * the event names in Received. PlayUntilFailure bundles these steps for scripts that have to fail.
 * Other tests use PageSounds, PageWorker or SharedPicture directly.
 */
using System.Diagnostics;
using PlayableLevel.Pages;

namespace Lexora.PlayableLevels.Tests;

/// <summary>
/// Pages that hang, crash or use too many resources. The game must keep running, without long frames or growing memory.
/// </summary>
public sealed class HostilePageTests : PageTest
{
    /// <summary>
    /// Start of a script that draws something, because a page counts as loaded after its first drawing.
    /// </summary>
    private const string Pen =
        """const pen = document.getElementById("game").getContext("2d"); pen.fillRect(0, 0, 9, 9);""";

    public HostilePageTests()
    {
        PageView.IsSynchronous = false;
        Stage.Resize(540, 960);
    }

    /// <summary>
    /// None of these scripts includes Pen, so the page has to fail before it counts as loaded. Rows
    /// with false expect a failure without termination of the process. In the second row,
    /// `continue` inside `finally` discards an exception thrown in the inner loop, so an exception
    /// alone can't stop that script.
    /// </summary>
    [Theory]
    [InlineData("while (true) { }")]
    [InlineData("setTimeout(() => { while (true) { try { while (true) { } } finally { continue; } } });")]
    [InlineData("(function deeper() { deeper(); })();", false)]
    [InlineData("const all = function* () { yield* all(); }; all().next();", false)]
    [InlineData(
        "let chain = [1].values(); for (let i = 0; i < 200000; i++) chain = chain.map(one => one); chain.next();"
    )]
    [InlineData("const round = [1]; round.push(round, round); round.flat(Infinity);", false)]
    [InlineData("Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);", false)]
    [InlineData("new ShadowRealm();", false)]
    [InlineData("let large = 7n; while (true) large *= large;")]
    [InlineData("new Array(100000).fill('a'.repeat(1000000)).join('');")]
    [InlineData(
        "const hoard = [], more = () => { hoard.push(Array.from({ length: 200000 }, Math.random)); setTimeout(more, 1); }; more();"
    )]
    [InlineData(
        "const hoard = []; while (true) { const canvas = document.createElement('canvas'); canvas.width = 2000; canvas.getContext('2d').fillRect(0, 0, 9, 9); hoard.push(canvas); }"
    )]
    [InlineData("document.createElement('canvas').width = 1e9;")]
    [InlineData("nothing.here();", false)]
    [InlineData("this is no script", false)]
    public void Misbehaving_mini_game_ends_without_affecting_the_main_game(string script, bool isTerminated = true) =>
        PlayUntilFailure(script, isTerminated);

    [Fact]
    public void Mini_game_fails_if_its_page_process_is_killed()
    {
        SendSignal("-KILL", Pen);
        RunWhile(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "failed True", "Fail"], Received);
        TakeErrors();
    }

    [Fact]
    public void Mini_game_process_that_does_not_respond_is_killed_after_a_timeout()
    {
        // A stopped process still exists but answers nothing, so no exit reveals the problem and a
        // timeout has to. The interval keeps the script active after loading.
        SendSignal("-STOP", $"{Pen} setInterval(() => 0, 1);");
        var watch = Stopwatch.StartNew();
        RunWhile(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "failed True", "Fail"], Received);
        // The lower limit catches a timeout that is too hasty for a page that is merely slow.
        Assert.InRange(watch.Elapsed.TotalSeconds, 4, 15);
        TakeErrors();
    }

    /// <summary>
    /// A script treats `&lt;!--` as the start of a one-line comment, so a parser that gets through
    /// all 100,000 of them reaches the endless loop, and the page still has to be terminated.
    /// </summary>
    [Fact]
    public void Mini_game_script_that_the_parser_cannot_handle_does_not_affect_the_main_game() =>
        PlayUntilFailure(string.Concat(Enumerable.Repeat("<!--\n", 100_000)) + "while (true) { }", isTerminated: true);

    /// <summary>
    /// Each row is the body of a timer callback. In the flooding row, `turns &lt; 14` holds during
    /// the first 14 runs and fails in the 15th, so at most 14 x 9000 flood messages are sent, and
    /// none in the run that reports success.
    /// </summary>
    [Theory]
    [InlineData("pen.save(); pen.restore();")]
    [InlineData("pen.fillRect(-99, -99, 9, 9);")]
    [InlineData("pen.globalAlpha = 0; pen.fillRect(0, 0, 9, 9);")]
    [InlineData("pen.drawImage(pen.canvas, 0, 5, 1e7, 1e7);")]
    [InlineData("const dropped = document.createElement('canvas'); dropped.width = dropped.height = 3000;")]
    [InlineData("pen.fillText('a'.repeat(9000), 0, 0); pen.measureText('سلام '.repeat(2000));")]
    [InlineData("tellGame('playable_level_complete?' + 'a=b&'.repeat(1000000));")]
    [InlineData(
        "for (let i = 0; i < 9000 && turns < 14; i++) { tellGame('flood?' + 'a=b&'.repeat(400)); console.log('flood'); new Audio('none.flac').play(); }"
    )]
    [InlineData(
        "for (const name of ['a\\0b', '\\ud800', '/etc/passwd']) { new Image().src = name; new Audio(name).play(); tellGame(name); } pen.font = '٧٠٠ ٩px Dosis';"
    )]
    [InlineData(
        "for (const half of ['🎻'.slice(0, 1), '🎻'.slice(1)]) { pen.measureText(half); pen.fillText(half, 9, 9); pen.strokeText(`${half}A`, 9, 9); console.log(half); }"
    )]
    [InlineData(
        "for (const dash of [[5], [1, 2, 3], [0], [NaN, -1], 'none']) { pen.setLineDash(dash); pen.strokeRect(9, 9, 99, 99); }"
    )]
    [InlineData(
        "const five = { valueOf() { pen.canvas.width = 99; return 5; } }; pen.fillText('a', five, five); pen.roundRect(0, 0, 9, 9, [five]); pen.fill();"
    )]
    [InlineData(
        "setTimeout(() => 0, Infinity); setTimeout(() => 0, 1e300); pen.canvas.width = pen.canvas.height = 4000; pen.fillRect(0, 0, 9, 9);"
    )]
    [InlineData(
        "for (const draw of [() => pen.drawImage(), () => pen.fillRect(), () => pen.fillRect.call({})]) try { draw(); tellGame('no error'); } catch (error) { if (!(error instanceof TypeError)) throw error; }"
    )]
    public void Mini_game_keeps_running_after_invalid_or_extreme_API_calls(string turn)
    {
        // A run that throws never reaches `++turns`, so success needs 15 runs without an uncaught
        // exception. Comparing with exactly 15 sends the message once, even if the timer fires
        // again.
        Play(
            $"{Pen} let turns = 0; setInterval(() => {{ {turn} if (++turns === 15) tellGame('playable_level_complete?playable_level_result=success'); }}, 1);"
        );
        RunWhile(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "Success"], Received);
    }

    [Fact]
    public void Mini_game_page_with_deeply_nested_elements_can_be_loaded()
    {
        const int Depth = 300_000;
        Play(
            $"{Pen} tellGame('playable_level_complete?playable_level_result=success');",
            string.Concat([.. Enumerable.Repeat("<p>", Depth), .. Enumerable.Repeat("</p>", Depth)])
        );
        RunWhile(() => Service.IsActive);
        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Long_error_message_of_a_mini_game_script_is_truncated()
    {
        Play("throw new Error('a'.repeat(7000000));");
        RunWhile(() => Service.IsActive);
        Assert.Equal(["started", "failed False", "Fail"], Received);
        Assert.All(TakeErrors(), static error => Assert.InRange(error.Length, 1, 3000));
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NegativeInfinity)]
    public void Sound_with_an_invalid_volume_is_silent(float volume)
    {
        WriteSound("tone.wav");
        using var sounds = new PageSounds(new(Path.Combine(Folder, "index.html"), "", ""));
        // Sound 1 starts with the invalid volume. Sound 2 starts at volume 1 and gets the invalid
        // volume later, in a command without a file name.
        sounds.ApplyCommands([
            new(1, "tone.wav", volume, true),
            new(2, "tone.wav", 1, true),
            new(2, null, volume, true),
        ]);
        var samples = new float[2 * Mixer.Rate];
        sounds.Mixer.Mix(samples);
        Assert.Equal(0, samples[^1]);
        Assert.All(samples, static sample => Assert.InRange(sample, -1, 1));
    }

    [Fact]
    public void Sounds_of_a_mini_game_fade_out_when_the_mini_game_ends()
    {
        WriteSound("tone.wav");
        var sounds = new PageSounds(new(Path.Combine(Folder, "index.html"), "", ""));
        sounds.ApplyCommands([new(1, "tone.wav", 1, true)]);
        var before = Hear(0.1);
        sounds.Dispose();
        sounds.ApplyCommands([new(2, "tone.wav", 1, true)]);
        // Half a second into the fade, the level must be near half: if it was 0.5 before, 0.2 to
        // 0.3 passes. Another 0.6 seconds make 1.1, when the fade must be over.
        Assert.InRange(Hear(0.5), 0.4 * before, 0.6 * before);
        Hear(0.6);
        Assert.True(sounds.Mixer.IsSilent);
        // `/proc/self/maps` lists the files mapped into this process, so the folder's path
        // disappears from it once no sound file is mapped. The release may come some time after
        // the fade.
        if (OperatingSystem.IsLinux())
        {
            Assert.True(
                SpinWait.SpinUntil(
                    () => !File.ReadAllText("/proc/self/maps").Contains(Folder),
                    TimeSpan.FromSeconds(30)
                )
            );
        }

        float Hear(double seconds)
        {
            var samples = new float[2 * (int)(seconds * Mixer.Rate)];
            sounds.Mixer.Mix(samples);
            return samples[^1];
        }
    }

    [Fact]
    public void Mini_game_process_ends_when_the_game_is_killed()
    {
        // Sets up a page with an endless loop in Folder. After closing the service, the test
        // starts its own process for that page, to control the pipe itself.
        Play("while (true) { }");
        Service.Close();
        using var picture = SharedPicture.Create();
        using var page = Process.Start(PageWorker.CreateStartInfo(picture))!;
        PageProtocol.Send(
            page.StandardInput.BaseStream,
            new() { StartInfo = new(new(Path.Combine(Folder, "index.html"), "", ""), 9, 9) },
            PageJsonContext.Default.PageUpdate
        );
        // The process must outlast a second with the pipe open, so that its later exit can be put
        // down to closing the pipe.
        Assert.False(page.WaitForExit(1000));

        // Close the pipe to the page, as the system does when the game is killed.
        page.StandardInput.Close();
        Assert.True(page.WaitForExit(10_000));
        Assert.Throws<FileNotFoundException>(() => SharedPicture.Open(picture.Name));
    }

    [Fact]
    public void Link_passed_to_the_game_cannot_start_a_mini_game_process_or_delete_a_file()
    {
        var file = Path.Combine(Folder, "precious.txt");
        File.WriteAllText(file, "");
        // Here `--page` follows a link instead of coming first. The call has to return without
        // running a page, so that the test continues.
        PageWorker.RunIfRequested(["com.orrerygames.lexora://open", "--page", file]);
        Assert.Throws<FileNotFoundException>(() => SharedPicture.Open(file));
        Assert.Throws<FileNotFoundException>(() =>
            SharedPicture.Open("../" + Path.GetFileName(Folder) + "/precious.txt")
        );
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void Picture_shared_between_processes_uses_a_file_if_shared_memory_is_unavailable()
    {
        // The folder `none` doesn't exist, which forces the fallback. The name alone must then be
        // enough for Open.
        using var picture = SharedPicture.Create(Path.Combine(Folder, "none"));
        using var image = SKImage.Create(new(9, 9));
        using var opened = SharedPicture.Open(picture.Name);
        Assert.Equal(new(9, 9), opened.Write(image));
        Assert.Equal(9, picture.Read(9, 9).Width);
    }

    /// <summary>
    /// Returns the IDs of the page processes, which are child processes of this one. Only available on Linux.
    /// </summary>
    private static IEnumerable<string> GetPageProcesses() =>
        Directory.Exists("/proc/self/task")
            ? Directory
                .GetDirectories("/proc/self/task")
                .SelectMany(static thread => GetChildren(thread).Split(' ', StringSplitOptions.RemoveEmptyEntries))
            : [];

    /// <summary>
    /// Linux lists child processes by the thread that started them, so the caller has to combine
    /// the results of all threads.
    /// </summary>
    private static string GetChildren(string thread)
    {
        // A thread may end between listing and reading. It then counts as having no children.
        try
        {
            return File.ReadAllText(Path.Combine(thread, "children"));
        }
        catch (IOException)
        {
            return "";
        }
    }

    /// <summary>Loads a page and sends a signal to its process.</summary>
    private void SendSignal(string signal, string script)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Page processes can only be found on Linux");
        Play(script);
        RunWhile(() => Received.Count < 2);

        // Wait until the page is idle. After it is shown, it first has to handle the pointer's position.
        var frames = 50;
        // The condition is checked once before each frame, so this draws 50 frames.
        RunWhile(() => frames-- > 0);
        // The list must be complete before the first `kill` starts, because `kill` is itself a
        // child of this process and could otherwise be taken for a page.
        foreach (var page in GetPageProcesses().ToList())
        {
            Process.Start("kill", [signal, page]).WaitForExit();
        }
    }

    private void PlayUntilFailure(string script, bool isTerminated)
    {
        Play(script);
        RunWhile(() => Service.IsActive);
        Assert.Equal(["started", $"failed {isTerminated}", "Fail"], Received);
        // The process may briefly outlive the last event, so this polls. Outside Linux the list is
        // empty and the check passes at once.
        Assert.True(
            SpinWait.SpinUntil(static () => !GetPageProcesses().Any(), TimeSpan.FromSeconds(10)),
            "The page's process is still running after 10 seconds"
        );
        TakeErrors();
    }

    /// <summary>
    /// Runs frames in real time while a condition is true, and checks that they stay short and use little memory.
    /// </summary>
    private void RunWhile(Func<bool> condition)
    {
        const long MaxMemoryGrowth = 100 * 1024 * 1024;
        // Holds the duration of each frame without the pause after it. Of 3, 2, 0.4 and 0.1
        // seconds, the first two are ignored and 0.4 is checked against the limit of 1. With fewer
        // than three frames, the checked value is 0.
        var frameTimes = new List<double>();
        var initialMemory = Environment.WorkingSet;
        var watch = Stopwatch.StartNew();
        using var picture = new SKBitmap(540, 960);
        // After 120 seconds the loop gives up, so that a page that never ends fails the caller's
        // checks instead of blocking the test run.
        while (condition() && watch.Elapsed.TotalSeconds < 120)
        {
            var frame = Stopwatch.StartNew();
            // The text differs in each frame, so the layout of an earlier frame can't be reused.
            TextLayout.GetOrCreate($"Frame {frameTimes.Count}", new TextStyle(), SKSize.Empty);
            Draw(picture);
            frameTimes.Add(frame.Elapsed.TotalSeconds);
            // The page is shown from here once it has loaded. The call repeats in each frame until
            // another event follows.
            if (Received is [.., "loaded"])
            {
                Service.Show();
            }

            Assert.InRange(Environment.WorkingSet - initialMemory, long.MinValue, MaxMemoryGrowth);
            Thread.Sleep(5);
        }

        // Ignore the two longest frames, because the machine may be busy.
        Assert.InRange(frameTimes.OrderDescending().Skip(2).FirstOrDefault(), 0, 1);
    }
}
