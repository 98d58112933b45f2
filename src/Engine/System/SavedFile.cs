using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.Win32.SafeHandles;

namespace Lexora.Engine;

/// <summary>
/// Lines of text of which there is a whole copy at any moment. Each write makes a new file at once, so that the end of the
/// process loses nothing; bringing it safely to the disk and into its place takes longer and can happen on a worker.
/// </summary>
internal sealed partial class SavedFile(string path)
{
    private const string PendingSuffix = ".new";
    private const string BackupSuffix = ".old";
    private const string DamagedSuffix = ".damaged";

    /// <summary>Many times what is ever saved. Who tries to read a larger file runs out of memory.</summary>
    private const long MaxSize = 64 * 1024 * 1024;

    private readonly string folder = Path.GetDirectoryName(path)!;
    private readonly ConcurrentQueue<long> written = new();

    /// <summary>The numbers of the whole files that have no place yet, the newest last.</summary>
    private readonly List<long> pending = [];
    private long latest;

    /// <summary>Whether a damaged file lies in the place: it must not push out the whole one before it.</summary>
    private bool isDamaged;

    /// <summary>Whether another program keeps what is newest from being read. What stands in it must not be written over.</summary>
    private bool isLocked;

    /// <summary>Whether the last <see cref="Read"/> had to leave out something newer than what it gave, or gave a damaged copy.</summary>
    public bool HasLostData { get; private set; }

    /// <summary>
    /// The newest whole copy. A copy without a checksum, as old versions and people write it, may be damaged all the same:
    /// then all others follow, newest first, and so they do when none is whole.
    /// </summary>
    public IReadOnlyList<string[]> Read()
    {
        var copies = new List<(State State, string[] Lines)>();
        foreach (var file in PendingFiles().OrderBy(static file => file.Number))
        {
            latest = file.Number;

            // The end of a process may have cut a file that nobody was told of yet.
            var unplaced = Load(file.Path);
            if (unplaced.State is State.Counted or State.Sealed)
            {
                written.Enqueue(file.Number);
            }

            if (unplaced.State != State.Damaged)
            {
                copies.Insert(0, unplaced);
            }
        }

        var inPlace = Load(path);
        isDamaged = inPlace.State == State.Damaged;
        copies.AddRange([inPlace, Load(path + BackupSuffix)]);
        copies.RemoveAll(static copy => copy.State == State.Absent);

        var best = copies.FindIndex(static copy => copy.State is State.Counted or State.Sealed);
        HasLostData = copies.Count > 0 && best != 0;
        isLocked = copies.Take(best >= 0 ? best : copies.Count).Any(static copy => copy.State == State.Held);
        if (HasLostData)
        {
            Log.Error(
                $"[SavedFile] {Path.GetFileName(path)} is {(isLocked ? "held by another program" : "damaged")}{(best > 0 ? ", and the one before it serves" : "")}"
            );
        }

        if (best > 0)
        {
            copies.Insert(0, copies[best]);
            copies.RemoveAt(best + 1);
        }

        return
        [
            .. copies
                .Take(best >= 0 && copies[0].State == State.Sealed ? 1 : copies.Count)
                .Select(static copy => copy.Lines),
        ];
    }

    /// <summary>Writes the lines. They outlive the process from now on, and a power cut after <see cref="Place"/>.</summary>
    public void Write(IReadOnlyCollection<string> lines)
    {
        if (isLocked)
        {
            throw new IOException("Another program held it when it was to be read");
        }

        var text = string.Concat(lines.Select(static line => line + '\n'));
        var end = $"#end {lines.Count} {Checksum(Encoding.UTF8.GetBytes(text))}\n";
        Directory.CreateDirectory(folder);
        using (var file = Open(PendingPath(latest + 1), FileMode.Create, FileAccess.Write))
        {
            RandomAccess.Write(file, Encoding.UTF8.GetBytes(text + end), 0);
        }

        written.Enqueue(++latest);
    }

    /// <summary>Brings what was written last to the disk, and then into its place. On any thread, but one after another.</summary>
    public void Place()
    {
        while (written.TryDequeue(out var number))
        {
            pending.Add(number);
        }

        if (pending.Count == 0)
        {
            return;
        }

        var newest = PendingPath(pending[^1]);
        using (var file = Open(newest, FileMode.Open, FileAccess.Write))
        {
            RandomAccess.FlushToDisk(file);
        }

        // Whatever has no place is taken for newer than what has one, so the older ones go first.
        var previous = pending.Count > 1 ? PendingPath(pending[^2]) : null;
        foreach (var older in PendingFiles().Where(other => other.Number < pending[^1] && other.Path != previous))
        {
            File.Delete(older.Path);
        }

        if (previous != null)
        {
            File.Move(previous, path + BackupSuffix, overwrite: true);
        }

        if (File.Exists(path) && (isDamaged || previous == null))
        {
            File.Replace(newest, path, path + (isDamaged ? DamagedSuffix : BackupSuffix));
        }
        else
        {
            File.Move(newest, path, overwrite: true);
        }

        isDamaged = false;
        pending.Clear();
    }

    private string PendingPath(long number) => path + PendingSuffix + number;

    private static SafeFileHandle Open(string path, FileMode mode, FileAccess access) =>
        File.OpenHandle(path, mode, access, FileShare.ReadWrite | FileShare.Delete);

    private static (State State, string[] Lines) Load(string path)
    {
        byte[] bytes;
        try
        {
            bytes = Files.RetryWhileInUse(() =>
            {
                using var file = Open(path, FileMode.Open, FileAccess.Read);
                var read = new byte[RandomAccess.GetLength(file) is <= MaxSize and var length ? length : 0];
                return read[..RandomAccess.Read(file, read, 0)];
            });
        }
        catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException)
        {
            return (State.Absent, []);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SavedFile] {Path.GetFileName(path)} can't be read: {exception.Message}");
            return (State.Held, []);
        }

        // An editor may have changed the ends of the lines.
        var lines = Encoding.UTF8.GetString(bytes).Replace("\r\n", "\n").Split('\n');
        if (
            lines.Length < 2
            || lines[^1].Length > 0
            || End().Match(lines[^2]) is not { Success: true } end
            || end.Groups[1].Value != $"{lines.Length - 2}"
        )
        {
            return (State.Damaged, lines);
        }

        var lastLine = bytes.AsSpan()[..^1].LastIndexOf((byte)'\n') + 1;
        return (
            end.Groups[2] switch
            {
                { Success: false } => State.Counted,
                { Value: var checksum } when checksum == Checksum(bytes.AsSpan(0, lastLine)) => State.Sealed,
                _ => State.Damaged,
            },
            lines[..^2]
        );
    }

    private static string Checksum(ReadOnlySpan<byte> bytes) =>
        Convert.ToHexStringLower(SHA256.HashData(bytes).AsSpan(0, 8));

    [GeneratedRegex("^#end ([0-9]+)(?: ([0-9a-f]{16}))?$")]
    private static partial Regex End();

    private IEnumerable<(string Path, long Number)> PendingFiles() =>
        from file in Directory.Exists(folder)
            ? Directory.GetFiles(folder, Path.GetFileName(path) + PendingSuffix + "*", new EnumerationOptions())
            : []
        let number = long.TryParse(file.AsSpan(path.Length + PendingSuffix.Length), out var parsed) ? parsed : 0
        where number > 0
        select (file, number);

    private enum State
    {
        Absent,
        Damaged,

        /// <summary>It can't be read, and may be whole.</summary>
        Held,

        /// <summary>Without a checksum, but to its end.</summary>
        Counted,
        Sealed,
    }
}
