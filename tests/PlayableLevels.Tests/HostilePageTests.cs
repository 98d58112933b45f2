using System.Diagnostics;
using PlayableLevel.Pages;

namespace Lexora.PlayableLevels.Tests;

/// <summary>Whatever a page does, the game goes on: no process ends, no frame waits for long, and the memory isn't eaten up.</summary>
public sealed class HostilePageTests : PageTest
{
    private const string Pen =
        """const pen = document.getElementById("game").getContext("2d"); pen.fillRect(0, 0, 9, 9);""";

    public HostilePageTests()
    {
        PageView.IsSynchronous = false;
        Stage.Resize(540, 960);
    }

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
    public void A_page_that_misbehaves_ends_alone(string script, bool isTerminated = true) =>
        PlayToItsEnd(script, isTerminated);

    [Fact]
    public void A_page_whose_process_is_ended_while_it_rests_has_ended()
    {
        Signal("-KILL", Pen);
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "failed True", "Fail"], Told);
        TakeErrors();
    }

    [Fact]
    public void A_page_that_sleeps_is_given_up_as_soon_as_one_that_works_too_long()
    {
        Signal("-STOP", $"{Pen} setInterval(() => 0, 1);");
        var asleep = Stopwatch.StartNew();
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "failed True", "Fail"], Told);
        Assert.InRange(asleep.Elapsed.TotalSeconds, 4, 15);
        TakeErrors();
    }

    [Fact]
    public void A_page_may_break_the_very_reading_of_its_script() =>
        PlayToItsEnd(string.Concat(Enumerable.Repeat("<!--\n", 100_000)) + "while (true) { }", isTerminated: true);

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
    public void A_page_may_be_odd_without_harm(string turn)
    {
        Play(
            $"{Pen} let turns = 0; setInterval(() => {{ {turn} if (++turns === 15) tellGame('playable_level_complete?playable_level_result=success'); }}, 1);"
        );
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "loaded", "Success"], Told);
    }

    [Fact]
    public void The_elements_of_a_page_may_be_nested_without_harm()
    {
        const int Depth = 300_000;
        Play(
            $"{Pen} tellGame('playable_level_complete?playable_level_result=success');",
            string.Concat([.. Enumerable.Repeat("<p>", Depth), .. Enumerable.Repeat("</p>", Depth)])
        );
        Watch(() => Service.IsActive);
        Assert.Equal("Success", Told[^1]);
    }

    [Fact]
    public void An_error_of_any_length_costs_a_few_words()
    {
        Play("throw new Error('a'.repeat(7000000));");
        Watch(() => Service.IsActive);
        Assert.Equal(["started", "failed False", "Fail"], Told);
        Assert.All(TakeErrors(), static error => Assert.InRange(error.Length, 1, 3000));
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NegativeInfinity)]
    public void A_volume_that_is_none_is_silence(float volume)
    {
        WriteSound("tone.wav");
        using var sounds = new PageSounds(new(Path.Combine(Folder, "index.html"), "", ""));
        sounds.ApplyCommands([
            new(1, "tone.wav", volume, true),
            new(2, "tone.wav", 1, true),
            new(2, null, volume, true),
        ]);
        var heard = new float[2 * Mixer.Rate];
        sounds.Mixer.Mix(heard);
        Assert.Equal(0, heard[^1]);
        Assert.All(heard, static value => Assert.InRange(value, -1, 1));
    }

    [Fact]
    public void A_page_that_has_ended_holds_no_sound()
    {
        WriteSound("tone.wav");
        var sounds = new PageSounds(new(Path.Combine(Folder, "index.html"), "", ""));
        sounds.ApplyCommands([new(1, "tone.wav", 1, true)]);
        sounds.Dispose();
        sounds.ApplyCommands([new(2, "tone.wav", 1, true)]);
        sounds.Mixer.Mix(new float[9000]);
        Assert.True(sounds.Mixer.IsSilent);
        if (OperatingSystem.IsLinux())
        {
            Assert.DoesNotContain(Folder, File.ReadAllText("/proc/self/maps"));
        }
    }

    [Fact]
    public void A_page_ends_with_a_game_that_is_killed()
    {
        Play("while (true) { }");
        Service.Close();
        using var picture = SharedPicture.Create();
        using var page = Process.Start(PageWorker.Start(picture))!;
        PageProtocol.Send(
            page.StandardInput.BaseStream,
            new(0, [], [], new(new(Path.Combine(Folder, "index.html"), "", ""), 9, 9)),
            PageJsonContext.Default.PageTurn
        );
        Assert.False(page.WaitForExit(1000));

        // What is left of a killed game is the end of what it has to say.
        page.StandardInput.Close();
        Assert.True(page.WaitForExit(10_000));
        Assert.Throws<FileNotFoundException>(() => SharedPicture.Open(picture.Name));
    }

    [Fact]
    public void No_word_behind_a_link_costs_a_file()
    {
        var file = Path.Combine(Folder, "precious.txt");
        File.WriteAllText(file, "");
        PageWorker.RunIfRequested(["com.orrerygames.lexora://open", "--page", file]);
        Assert.Throws<FileNotFoundException>(() => SharedPicture.Open(file));
        Assert.Throws<FileNotFoundException>(() =>
            SharedPicture.Open("../" + Path.GetFileName(Folder) + "/precious.txt")
        );
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void A_picture_lies_on_the_disk_where_memory_has_no_room_for_it()
    {
        using var picture = SharedPicture.Create(Path.Combine(Folder, "none"));
        using var image = SKImage.Create(new(9, 9));
        using var opened = SharedPicture.Open(picture.Name);
        Assert.Equal(new(9, 9), opened.Write(image));
        Assert.Equal(9, picture.Read(9, 9).Width);
    }

    /// <summary>The processes that this one has started, where the system tells of them.</summary>
    private static IEnumerable<string> Pages() =>
        Directory.Exists("/proc/self/task")
            ? Directory
                .GetDirectories("/proc/self/task")
                .SelectMany(static thread => ChildrenOf(thread).Split(' ', StringSplitOptions.RemoveEmptyEntries))
            : [];

    private static string ChildrenOf(string thread)
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "children"));
        }
        catch (IOException)
        {
            return "";
        }
    }

    /// <summary>Plays a page, and sends its process a signal.</summary>
    private void Signal(string signal, string script)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only here its process is found");
        Play(script);
        Watch(() => Told.Count < 2);

        // Once it is shown it is told where the pointer is.
        var frames = 50;
        Watch(() => frames-- > 0);
        foreach (var page in Pages().ToList())
        {
            Process.Start("kill", [signal, page]).WaitForExit();
        }
    }

    private void PlayToItsEnd(string script, bool isTerminated)
    {
        Play(script);
        Watch(() => Service.IsActive);
        Assert.Equal(["started", $"failed {isTerminated}", "Fail"], Told);
        Assert.True(SpinWait.SpinUntil(static () => !Pages().Any(), TimeSpan.FromSeconds(10)), "Its process goes on");
        TakeErrors();
    }

    /// <summary>Runs frames as a window does.</summary>
    private void Watch(Func<bool> isGoingOn)
    {
        const long Much = 100 * 1024 * 1024;
        var frames = new List<double>();
        var (memory, start) = (Environment.WorkingSet, Stopwatch.StartNew());
        using var picture = new SKBitmap(540, 960);
        while (isGoingOn() && start.Elapsed.TotalSeconds < 120)
        {
            var frame = Stopwatch.StartNew();
            TextLayout.GetOrCreate($"Frame {frames.Count}", new TextStyle(), SKSize.Empty);
            Draw(picture);
            frames.Add(frame.Elapsed.TotalSeconds);
            if (Told is [.., "loaded"])
            {
                Service.Show();
            }

            Assert.InRange(Environment.WorkingSet - memory, long.MinValue, Much);
            Thread.Sleep(5);
        }

        // A busy machine may be late now and then.
        Assert.InRange(frames.OrderDescending().Skip(2).FirstOrDefault(), 0, 1);
    }
}
