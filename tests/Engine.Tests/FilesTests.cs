/*
 * Exercises persistence and the operating system helpers against real files: the key-value store
 * with its backup and recovery files, atomic writes, the data folder claim, path and link checks,
 * and the JIT profile. xUnit creates a new instance for each test case, so each case works in its
 * own temporary folder. Files.DataFolder is static, so Dispose restores the value that was
 * captured before the test ran. The store tests usually save with one store and read with a new
 * one, so that values must pass through the file.
 */
namespace Lexora.Engine.Tests;

public sealed class FilesTests : IDisposable
{
    private readonly string defaultDataFolder = Files.DataFolder;
    private readonly string folder = Directory.CreateTempSubdirectory("lexora").FullName;

    public FilesTests() => Log.WritesToConsole = false;

    [Theory]
    [InlineData("plain")]
    [InlineData("tab\tline\nreturn\r\\back\0")]
    [InlineData("lone \ud83d surrogate \udc00")]
    [InlineData("عربي हिन्दी 🍎")]
    public void Key_value_store_restores_any_text_exactly(string text)
    {
        // The text is part of the key as well as the value, so both must survive escaping of tabs,
        // line breaks, null characters and lone surrogates.
        var store = new KeyValueStore(Values);
        store.Set("key " + text, text);
        store.Set("n", -7);
        store.Set("f", 0.1f);
        Assert.True(store.Flush());
        store.Finish();

        var read = new KeyValueStore(Values);
        Assert.Equal(text, read.GetText("key " + text));
        Assert.Equal(-7, read.GetInt("n"));
        // The comparison has no tolerance, so the stored form of a float must convert back to
        // exactly the same number.
        Assert.Equal(0.1f, read.GetFloat("f"));
        Assert.False(read.Has("other"));
    }

    [Fact]
    public void Damaged_key_value_store_falls_back_to_the_previous_version()
    {
        // Two saves are needed to get a backup: the second one writes 8 and keeps the 7 in the
        // file ending in ".old".
        SaveLevel(7);
        SaveLevel(8);
        var original = File.ReadAllBytes(Values);
        // Each variant differs from the intact file in a single bit. Bit 19, for example, is in
        // byte 19 / 8 = 2, and its mask is 1 << 3 = 8; the shift binds more tightly than the XOR.
        var flips = Enumerable
            .Range(0, original.Length * 8)
            .Select(bit => original.Select((value, place) => place == bit / 8 ? (byte)(value ^ 1 << bit % 8) : value));
        // The lengths run from 0 to one byte less than the whole file, so the empty file is
        // covered and the intact one is not.
        var cuts = Enumerable.Range(0, original.Length).Select(length => original.Take(length));
        foreach (var damaged in flips.Concat(cuts))
        {
            File.WriteAllBytes(Values, [.. damaged]);
            var store = new KeyValueStore(Values);
            Assert.Equal((7, true), (store.GetInt("level"), store.HasLostData));
        }

        // A file that is too large to be read must be handled like a damaged one.
        using (var endless = File.OpenWrite(Values))
        {
            // 3L << 30 is 3 GiB, more than a byte array can hold. The literal must be a long,
            // because the same shift on an int would give a negative length.
            endless.SetLength(3L << 30);
        }

        Assert.Equal(7, new KeyValueStore(Values).GetInt("level"));

        // The next write must not replace the intact backup by the damaged file.
        SaveLevel(9);
        // Without the main file only the backup is left to read, so this fails if the save of 9
        // has moved the damaged file over it.
        File.Delete(Values);
        Assert.Equal(7, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void Key_value_store_recovers_a_new_file_that_was_written_but_not_renamed_yet()
    {
        // Build the state of a save that was interrupted before its rename: the main file holds 7,
        // and the complete new file with 8 is still called ".new5". The ".new6" file has a higher
        // number but no end line, so its 9 must not be used.
        SaveLevel(7);
        SaveLevel(8);
        File.Move(Values, Values + ".new5");
        File.Move(Values + ".old", Values);
        File.WriteAllText(Values + ".new6", "level\t9");

        var store = new KeyValueStore(Values);
        Assert.Equal((8, false), (store.GetInt("level"), store.HasLostData));
        SaveLevel(10);
        Assert.Equal(10, new KeyValueStore(Values).GetInt("level"));
        // A successful save also removes the leftover ".new" files, and the recovered 8 becomes
        // the backup.
        Assert.Equal([Values, Values + ".old"], Directory.GetFiles(folder).Order());
        File.Delete(Values);
        Assert.Equal(8, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void Key_value_store_reads_a_file_with_Windows_line_endings_and_no_checksum()
    {
        // C# turns the double backslash into one, so the file contains the escape \0009, which the
        // store must read as a tab.
        File.WriteAllText(Values, "level\t7\r\nname\tA\\0009B\r\n#end 2\r\n");
        var store = new KeyValueStore(Values);
        Assert.Equal((7, "A\tB", false), (store.GetInt("level"), store.GetText("name"), store.HasLostData));
    }

    [Fact]
    public void Key_value_store_reads_the_valid_lines_of_a_damaged_file()
    {
        // There is no end line, the second line has no tab, and the escape at the end is cut off.
        // The store skips the odd line and keeps the incomplete escape as literal text.
        File.WriteAllText(Values, "level\t7\nodd line\nname\tA\\00");
        var store = new KeyValueStore(Values);
        Assert.Equal((7, "A\\00", true), (store.GetInt("level"), store.GetText("name"), store.HasLostData));
    }

    [Fact]
    public void Key_value_store_does_not_overwrite_its_file_while_another_program_uses_it()
    {
        SaveLevel(7);
        SaveLevel(8);

        // Simulate a file in use by replacing it with a link to a folder, which can't be opened as a file either.
        File.Move(Values, Values + ".held");
        File.CreateSymbolicLink(Values, folder);
        var store = new KeyValueStore(Values);
        Assert.Equal((7, true), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 1);
        // The store only read the backup, so a flush now could replace the newer 8 that it never
        // saw. It must refuse.
        Assert.False(store.Flush());

        var free = Task.Run(() =>
        {
            Thread.Sleep(300);
            File.Move(Values + ".held", Values, overwrite: true);
        });
        // The constructor starts while the path is still blocked and must keep trying until the
        // task restores the file after 300 ms. Getting 7 here would mean that it gave up too
        // early.
        store = new(Values);
        free.Wait();
        Assert.Equal((8, false), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 9);
        Assert.True(store.Flush());
    }

    [Fact]
    public void Key_value_store_can_be_saved_even_if_its_older_file_is_unreadable()
    {
        // A single save leaves no backup, so the ".new5" file is the only readable version. As it
        // is complete, nothing counts as lost, and the unreadable main file must not block the
        // next flush.
        SaveLevel(7);
        File.Move(Values, Values + ".new5");
        File.CreateSymbolicLink(Values, folder);
        var store = new KeyValueStore(Values);
        Assert.Equal((7, false), (store.GetInt("level"), store.HasLostData));
        store.Set("level", 8);
        Assert.True(store.Flush());
        Assert.Equal(8, new KeyValueStore(Values).GetInt("level"));
    }

    [Fact]
    public void Atomic_write_leaves_a_complete_file_at_any_time()
    {
        // The file must exist before the loop below starts, as its first read can come before the
        // first write of the task.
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
            // All versions have 9 bytes, so a shorter result reveals a partly written file, and a
            // moment without a file makes the read throw.
            Assert.Equal(9, File.ReadAllBytes(Values).Length);
        }

        // The loop also ends if the writer fails, for example because a reader blocked the
        // replacement, so check for success separately.
        Assert.True(writing.IsCompletedSuccessfully);
    }

    [Fact]
    public void Only_one_running_game_can_use_a_data_folder()
    {
        Files.DataFolder = Path.Combine(folder, "data");
        using (Files.Claim())
        {
            // Null means that the folder is in use. Disposing the first claim at the end of the
            // block must make the folder available again.
            Assert.Null(Files.Claim());
        }

        using var next = Files.Claim();
        Assert.NotNull(next);
    }

    [Fact]
    public void Data_folder_is_private_to_its_user()
    {
        Files.DataFolder = Path.Combine(folder, "data");
        using var files = Files.Claim();
        // Unix file modes are not supported on Windows, so the first operand must keep the second
        // from being evaluated there.
        Assert.True(
            OperatingSystem.IsWindows()
                || File.GetUnixFileMode(Files.DataFolder)
                    == (UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute)
        );
    }

    [Fact]
    public void Data_folder_that_cannot_be_created_does_not_count_as_in_use()
    {
        // A file in place of the parent folder makes creating the data folder fail. Claim must
        // still return an object, because null would be taken for another running game.
        File.WriteAllText(Path.Combine(folder, "blocked"), "");
        Files.DataFolder = Path.Combine(folder, "blocked", "data");
        Assert.NotNull(Files.Claim());
    }

    [Fact]
    public void Failed_flush_of_a_key_value_store_is_reported_and_can_be_retried()
    {
        File.WriteAllText(Path.Combine(folder, "blocked"), "");
        var store = new KeyValueStore(Path.Combine(folder, "blocked", "values.txt"));
        store.Set("a", 1);
        Assert.False(store.Flush());
        File.Delete(Path.Combine(folder, "blocked"));
        // Set is not called again, so the store must have kept its change after the failed flush.
        // It must also create the folder, whose name is free only now.
        Assert.True(store.Flush());
        store.Finish();
    }

    /// <summary>
    /// In "a/../../secret" the first ".." only cancels "a" and the second one leaves the base
    /// folder, so a check of just the beginning of the path would miss it.
    /// </summary>
    [Theory]
    [InlineData("levels/en.bin", true)]
    [InlineData("../secret", false)]
    [InlineData("a/../../secret", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("a\0b", false)]
    public void Path_that_leads_outside_of_the_base_folder_is_rejected(string name, bool stays) =>
        Assert.Equal(stays, Files.ResolveInside(folder, name) != null);

    [Theory]
    [InlineData("https://example.org/help", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("no address", false)]
    public void Only_web_and_email_links_are_opened_in_other_programs(string address, bool opens)
    {
        var opened = new List<Uri>();
        // The fake records each address and returns true, so a result of false can only come from
        // the check in Desktop.Open.
        Desktop.Current = new FakeDesktop(opened);
        Assert.Equal(opens, Desktop.Open(address));
        Assert.Equal(opens, opened.Count == 1);
    }

    [Fact]
    public void Modified_JIT_profile_is_deleted_and_replaced_by_the_shipped_one()
    {
        var path = Path.Combine(folder, JitProfile.Name);
        var program = Directory.CreateDirectory(Path.Combine(folder, "program")).FullName;
        // With no profile in either folder, creating and disposing an instance writes the file
        // that serves as the reference below.
        new JitProfile(folder, program).Dispose();
        var original = File.ReadAllBytes(path);
        Assert.True(IsKept());

        // Flip the lowest bit of the last byte, so that the length stays the same and only a check
        // of the content can notice the change.
        File.WriteAllBytes(path, [.. original[..^1], (byte)(original[^1] ^ 1)]);
        Assert.False(IsKept());

        File.WriteAllBytes(Path.Combine(program, JitProfile.Name), original);
        Assert.True(IsKept());

        bool IsKept()
        {
            using var compiled = new JitProfile(folder, program);
            // The result is computed before the using declaration disposes the instance, so it
            // shows what the constructor did to the file.
            return File.Exists(path) && File.ReadAllBytes(path).SequenceEqual(original);
        }
    }

    public void Dispose()
    {
        Files.DataFolder = defaultDataFolder;
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Saves a level number with a new store, like a new session of the game.</summary>
    private void SaveLevel(int level)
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
