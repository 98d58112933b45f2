using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.Win32.SafeHandles;

namespace Lexora.Engine;

/// <summary>
/// A text file of which a complete copy exists at any time. Each write immediately creates a new file, so that no data
/// is lost if the process ends. <see cref="Commit"/> then flushes it to the disk and replaces the previous file, which
/// takes longer and can happen on a worker thread.
/// </summary>
internal sealed partial class SavedFile(string path)
{
    private const string PendingSuffix = ".new";
    private const string BackupSuffix = ".old";
    private const string DamagedSuffix = ".damaged";

    /// <summary>
    /// Maximum size of a file to read, because a huge file would use up the memory. Saved files are many times smaller.
    /// </summary>
    private const long MaxSize = 64 * 1024 * 1024;

    private readonly string folder = Path.GetDirectoryName(path)!;
    private readonly ConcurrentQueue<long> written = new();

    /// <summary>Numbers of the complete files that haven't replaced the main file yet, newest last.</summary>
    private readonly List<long> pending = [];
    private long latest;

    /// <summary>Whether the main file is damaged. It must not replace the intact backup then.</summary>
    private bool isDamaged;

    /// <summary>
    /// Whether another program blocks the newest file. It must not be overwritten, because its content is unknown.
    /// </summary>
    private bool isLocked;

    /// <summary>Whether the last <see cref="Read"/> had to skip newer data, or returned a damaged copy.</summary>
    public bool HasLostData { get; private set; }

    /// <summary>
    /// Returns the newest complete copy if its checksum proves that it is intact. Otherwise returns all copies, so that
    /// the caller can validate their content: first the newest complete one, then the others, newest first. Files from
    /// old versions and files edited by hand have no checksum.
    /// </summary>
    public IReadOnlyList<string[]> Read()
    {
        var copies = new List<(State State, string[] Lines)>();
        foreach (var file in PendingFiles().OrderBy(static file => file.Number))
        {
            latest = file.Number;

            // Ignore a damaged pending file. The process ended while writing it, so the write was never reported as
            // successful.
            var pendingCopy = Load(file.Path);
            if (pendingCopy.State is State.Unverified or State.Verified)
            {
                written.Enqueue(file.Number);
            }

            if (pendingCopy.State != State.Damaged)
            {
                copies.Insert(0, pendingCopy);
            }
        }

        var mainCopy = Load(path);
        isDamaged = mainCopy.State == State.Damaged;
        copies.AddRange([mainCopy, Load(path + BackupSuffix)]);
        copies.RemoveAll(static copy => copy.State == State.Absent);

        var best = copies.FindIndex(static copy => copy.State is State.Unverified or State.Verified);
        HasLostData = copies.Count > 0 && best != 0;
        isLocked = copies.Take(best >= 0 ? best : copies.Count).Any(static copy => copy.State == State.Blocked);
        if (HasLostData)
        {
            Log.Error(
                $"[SavedFile] {Path.GetFileName(path)} is {(isLocked ? "in use by another program" : "damaged")}{(best > 0 ? "; the previous copy is used" : "")}"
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
                .Take(best >= 0 && copies[0].State == State.Verified ? 1 : copies.Count)
                .Select(static copy => copy.Lines),
        ];
    }

    /// <summary>
    /// Writes the lines. After this call, they survive the end of the process. After <see cref="Commit"/>, they also
    /// survive a power failure.
    /// </summary>
    public void Write(IReadOnlyCollection<string> lines)
    {
        if (isLocked)
        {
            throw new IOException("Another program was using the file when it was read", Files.InUseErrorCodes[0]);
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

    /// <summary>
    /// Flushes the latest write to the disk and then replaces the main file. Can run on any thread, but not
    /// concurrently.
    /// </summary>
    public void Commit()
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

        // Delete older pending files before the main file is replaced. Otherwise, the next start would consider them
        // newer than the main file.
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
            return (State.Blocked, []);
        }

        // Normalize the line endings, which an editor may have changed.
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
                { Success: false } => State.Unverified,
                { Value: var checksum } when checksum == Checksum(bytes.AsSpan(0, lastLine)) => State.Verified,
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

        /// <summary>The file exists but can't be opened. Its content may be intact.</summary>
        Blocked,

        /// <summary>Complete, but without a checksum.</summary>
        Unverified,
        Verified,
    }
}
