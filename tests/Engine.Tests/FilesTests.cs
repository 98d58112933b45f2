namespace Lexora.Engine.Tests;

public sealed class FilesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("lexora").FullName;

    public FilesTests() => Log.WritesToConsole = false;

    [Theory]
    [InlineData("plain")]
    [InlineData("tab\tline\nreturn\r\\back\0")]
    [InlineData("lone \ud83d surrogate \udc00")]
    [InlineData("عربي हिन्दी 🍎")]
    public void Any_text_comes_back_unit_for_unit(string text)
    {
        var store = new KeyValueStore(Values);
        store.Set("key " + text, text);
        store.Set("n", -7);
        store.Set("f", 0.1f);
        Assert.True(store.Flush());
        store.Finish();

        var read = new KeyValueStore(Values);
        Assert.Equal(text, read.GetText("key " + text));
        Assert.Equal(-7, read.GetInt("n"));
        Assert.Equal(0.1f, read.GetFloat("f"));
        Assert.False(read.Has("other"));
    }

    [Fact]
    public void Any_damage_to_the_newest_file_gives_the_one_before_it()
    {
        Keep(7);
        Keep(8);
        var whole = File.ReadAllBytes(Values);
        var flips = Enumerable
            .Range(0, whole.Length * 8)
            .Select(bit => whole.Select((value, place) => place == bit / 8 ? (byte)(value ^ 1 << bit % 8) : value));
        var cuts = Enumerable.Range(0, whole.Length).Select(length => whole.Take(length));
        foreach (var damaged in flips.Concat(cuts))
        {
            File.WriteAllBytes(Values, [.. damaged]);
            var store = new KeyValueStore(Values);
            Assert.Equal((7, true), (store.GetInt("level"), store.HasLostData));
        }

        // Longer than any memory.
        using (var endless = File.OpenWrite(Values))
        {
            endless.SetLength(3L << 30);
        }

        Assert.Equal(7, new KeyValueStore(Values).GetInt("level"));

        // Nor does the next write put the damaged file in the place of the good one.
        Keep(9);
        File.Delete(Values);
        Assert.Equal(7, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void A_start_finds_what_was_written_and_not_yet_put_in_place()
    {
        Keep(7);
        Keep(8);
        File.Move(Values, Values + ".new5");
        File.Move(Values + ".old", Values);
        File.WriteAllText(Values + ".new6", "level\t9");

        var store = new KeyValueStore(Values);
        Assert.Equal((8, false), (store.GetInt("level"), store.HasLostData));
        Keep(10);
        Assert.Equal(10, new KeyValueStore(Values).GetInt("level"));
        Assert.Equal([Values, Values + ".old"], Directory.GetFiles(folder).Order());
        File.Delete(Values);
        Assert.Equal(8, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void A_file_without_a_checksum_and_the_rest_of_a_broken_one_can_be_read()
    {
        File.WriteAllText(Values, "level\t7\r\nname\tA\\0009B\r\n#end 2\r\n");
        var store = new KeyValueStore(Values);
        Assert.Equal((7, "A\tB", false), (store.GetInt("level"), store.GetText("name"), store.HasLostData));

        File.WriteAllText(Values, "level\t7\nodd line\nname\tA\\00");
        store = new(Values);
        Assert.Equal((7, "A\\00", true), (store.GetInt("level"), store.GetText("name"), store.HasLostData));
    }

    [Fact]
    public void A_file_that_another_program_holds_is_waited_for_and_never_written_over()
    {
        Keep(7);
        Keep(8);

        // Nor can a folder be opened as a file.
        File.Move(Values, Values + ".held");
        File.CreateSymbolicLink(Values, folder);
        var store = new KeyValueStore(Values);
        Assert.Equal((7, true), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 1);
        Assert.False(store.Flush());

        var free = Task.Run(() =>
        {
            Thread.Sleep(300);
            File.Move(Values + ".held", Values, overwrite: true);
        });
        store = new(Values);
        free.Wait();
        Assert.Equal((8, false), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 9);
        Assert.True(store.Flush());
    }

    [Fact]
    public void A_held_file_that_is_not_the_newest_keeps_nobody_from_writing()
    {
        Keep(7);
        File.Move(Values, Values + ".new5");
        File.CreateSymbolicLink(Values, folder);
        var store = new KeyValueStore(Values);
        Assert.Equal((7, false), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 8);
        Assert.True(store.Flush());
        Assert.Equal(8, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void A_whole_file_is_there_at_any_moment()
    {
        Files.Write(Values, new byte[9]);
        var writing = Task.Run(() =>
        {
            for (var i = 0; i < 300; i++)
            {
                Files.Write(Values, new byte[9]);
            }
        });
        while (!writing.IsCompleted)
        {
            Assert.Equal(9, File.ReadAllBytes(Values).Length);
        }

        Assert.True(writing.IsCompletedSuccessfully);
    }

    [Fact]
    public void One_copy_of_the_game_at_a_time_has_the_players_files()
    {
        var defaultValue = Files.DataFolder;
        try
        {
            Files.DataFolder = Path.Combine(folder, "data");
            using (Files.Claim())
            {
                Assert.Null(Files.Claim());
                Assert.True(
                    OperatingSystem.IsWindows()
                        || File.GetUnixFileMode(Files.DataFolder)
                            == (UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute)
                );
            }

            using (var next = Files.Claim())
            {
                Assert.NotNull(next);
            }

            File.WriteAllText(Path.Combine(folder, "blocked"), "");
            Files.DataFolder = Path.Combine(folder, "blocked", "data");
            Assert.NotNull(Files.Claim());
        }
        finally
        {
            Files.DataFolder = defaultValue;
        }
    }

    [Fact]
    public void A_write_that_fails_is_not_taken_for_done()
    {
        File.WriteAllText(Path.Combine(folder, "blocked"), "");
        var store = new KeyValueStore(Path.Combine(folder, "blocked", "values.txt"));
        store.Set("a", 1);
        Assert.False(store.Flush());
        File.Delete(Path.Combine(folder, "blocked"));
        Assert.True(store.Flush());
        store.Finish();
    }

    [Theory]
    [InlineData("levels/en.bin", true)]
    [InlineData("../secret", false)]
    [InlineData("a/../../secret", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("a\0b", false)]
    public void Names_from_outside_stay_below_their_folder(string name, bool stays) =>
        Assert.Equal(stays, Files.ResolveInside(folder, name) != null);

    [Theory]
    [InlineData("https://example.org/help", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("no address", false)]
    public void Only_web_and_mail_addresses_are_opened(string address, bool opens)
    {
        var opened = new List<Uri>();
        Desktop.Current = new FakeDesktop(opened);
        Assert.Equal(opens, Desktop.Open(address));
        Assert.Equal(opens, opened.Count == 1);
    }

    [Fact]
    public void Only_what_is_as_it_was_left_is_compiled_ahead_or_what_came_with_a_newer_build()
    {
        var (path, program) = (
            Path.Combine(folder, JitProfile.Name),
            Directory.CreateDirectory(Path.Combine(folder, "program")).FullName
        );
        new JitProfile(folder, program).Dispose();
        var whole = File.ReadAllBytes(path);
        Assert.True(IsKept());

        File.WriteAllBytes(path, [.. whole[..^1], (byte)(whole[^1] ^ 1)]);
        Assert.False(IsKept());

        File.WriteAllBytes(Path.Combine(program, JitProfile.Name), whole);
        Assert.True(IsKept());

        bool IsKept()
        {
            using var compiled = new JitProfile(folder, program);
            return File.Exists(path) && File.ReadAllBytes(path).SequenceEqual(whole);
        }
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Writes a value as a run of the game does.</summary>
    private void Keep(int level)
    {
        var store = new KeyValueStore(Values);
        store.Set("level", level);
        Assert.True(store.Flush());
        store.Finish();
    }

    private string Values => Path.Combine(folder, "values.txt");

    private sealed class FakeDesktop(List<Uri> opened) : IDesktop
    {
        public void CopyText(string text) { }

        public bool Open(Uri address)
        {
            opened.Add(address);
            return true;
        }

        public void Quit() { }
    }
}
