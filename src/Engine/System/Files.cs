using System.Security.Cryptography;
using System.Text;

namespace Lexora.Engine;

/// <summary>The game's folders, and methods that write files without ever losing the previous version.</summary>
public static class Files
{
    private const string TempSuffix = ".new";

    /// <summary>
    /// Timeout for operations on a file or folder in use. It is long enough for a virus scanner to check a folder.
    /// </summary>
    private static readonly TimeSpan RetryTimeout = TimeSpan.FromSeconds(1);

    private static readonly Lock QueueLock = new();
    private static Task last = Task.CompletedTask;

    /// <summary>Error codes of Linux, macOS and Windows for a file that another program uses.</summary>
    internal static readonly int[] InUseErrorCodes = [11, 35, unchecked((int)0x80070020)];

    /// <summary>Error codes for a full disk or an exceeded quota on Linux, macOS and Windows.</summary>
    private static readonly int[] DiskFullErrorCodes =
    [
        28,
        122,
        69,
        unchecked((int)0x80070070),
        unchecked((int)0x80070027),
    ];

    /// <summary>Error codes for a disk that can only be read.</summary>
    private static readonly int[] ReadOnlyErrorCodes = [30, unchecked((int)0x80070013)];

    /// <summary>The platform's folder for the player's files.</summary>
    public static string DefaultDataFolder { get; } =
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "Lexora"
        );

    /// <summary>Folder of the player's files.</summary>
    public static string DataFolder { get; set; } = DefaultDataFolder;

    /// <summary>A name that is unique on this machine for each <see cref="DataFolder"/>.</summary>
    public static string InstanceName =>
        $"lexora-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(DataFolder))).AsSpan(0, 8))}";

    /// <summary>Folder of the files that are shipped with the game.</summary>
    public static string ContentFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>
    /// Replaces the player's home folder by "~", because its path can contain their name. Call this for each text that
    /// may contain a path and that is sent or attached to a report.
    /// </summary>
    public static string HideHomeFolder(string text)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return home.Length > 1 ? text.Replace(home, "~", StringComparison.Ordinal) : text;
    }

    /// <summary>
    /// Locks the player's files against other copies of the game until the result is disposed. Returns null if another
    /// copy uses them.
    /// </summary>
    public static Stream? Claim()
    {
        try
        {
            Directory.CreateDirectory(DataFolder);
            RestrictAccess();
            return new FileStream(
                Path.Combine(DataFolder, "in-use"),
                FileMode.OpenOrCreate,
                FileAccess.ReadWrite,
                FileShare.None
            );
        }
        catch (IOException exception) when (IsInUse(exception))
        {
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Files] The data folder isn't writable: {exception.Message}");
            return Stream.Null;
        }
    }

    /// <summary>
    /// Denies other users of the computer access to the player's files. On Windows, the data folder is private by
    /// default.
    /// </summary>
    private static void RestrictAccess()
    {
        try
        {
            if (!OperatingSystem.IsWindows())
            {
                File.SetUnixFileMode(
                    DataFolder,
                    UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute
                );
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Files] Other users may be able to read the data folder: {exception.Message}");
        }
    }

    /// <summary>
    /// Raised before a thread waits for the disk, on that thread. Tests use it to simulate a slow disk.
    /// </summary>
    public static event Action? Waiting;

    /// <summary>Runs file operations on worker threads, one after another in the order of the calls.</summary>
    public static Task Enqueue(Action work)
    {
        lock (QueueLock)
        {
            var previous = last;
            return last = Frame.OnWorker(async () =>
            {
                await Task.WhenAny(previous);
                Waiting?.Invoke();
                work();
            });
        }
    }

    /// <summary>Waits until all queued file operations are done, so that the program can end.</summary>
    public static void Flush() => Task.WaitAny(last);

    /// <summary>
    /// Writes a file atomically: writes to a temporary file, waits for the disk, and then replaces the old file. This
    /// is slow, so don't call it on the main thread.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Waiting?.Invoke();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var file = File.OpenHandle(path + TempSuffix, FileMode.Create, FileAccess.Write))
        {
            RandomAccess.Write(file, bytes, 0);
            RandomAccess.FlushToDisk(file);
        }

        File.Move(path + TempSuffix, path, overwrite: true);
    }

    /// <summary>Whether an operation failed because the disk is full or the user has reached a quota.</summary>
    public static bool IsDiskFull(Exception exception) =>
        exception is IOException && DiskFullErrorCodes.Contains(exception.HResult);

    /// <summary>Whether a write failed because the file, its folder or the disk can only be read.</summary>
    public static bool IsReadOnly(Exception exception) =>
        exception is UnauthorizedAccessException
        || (exception is IOException && ReadOnlyErrorCodes.Contains(exception.HResult));

    /// <summary>Whether an operation failed because another program uses the file.</summary>
    public static bool IsInUse(Exception exception) =>
        exception is IOException && InUseErrorCodes.Contains(exception.HResult);

    /// <summary>Moves a folder that was just written. This can be slow, so don't call it on the main thread.</summary>
    public static void MoveFolder(string from, string to) =>
        RetryWhileInUse(() =>
        {
            Waiting?.Invoke();
            Directory.Move(from, to);
            return to;
        });

    /// <summary>
    /// Retries an operation on a file or folder while another program uses it. A virus scanner, for example, may block
    /// new files until it has checked them.
    /// </summary>
    internal static T RetryWhileInUse<T>(Func<T> work)
    {
        const int Step = 50;
        for (var left = RetryTimeout; ; left -= TimeSpan.FromMilliseconds(Step))
        {
            try
            {
                return work();
            }
            catch (Exception exception)
                when (left > TimeSpan.Zero
                    && exception
                        is (IOException or UnauthorizedAccessException)
                            and not (FileNotFoundException or DirectoryNotFoundException)
                )
            {
                Thread.Sleep(Step);
            }
        }
    }

    /// <summary>Reads and parses a file. Returns null if it doesn't exist or is invalid.</summary>
    public static T? Read<T>(string path, Func<byte[], T> parse)
        where T : class
    {
        try
        {
            return File.Exists(path) ? parse(File.ReadAllBytes(path)) : null;
        }
        catch (Exception exception)
        {
            Log.Error($"[Files] {Path.GetFileName(path)} can't be read: {exception.WithStackTrace()}");
            return null;
        }
    }

    /// <summary>
    /// Returns the path of a file in a folder, for a name from an untrusted source. Null if the path would be invalid
    /// or outside of the folder.
    /// </summary>
    public static string? ResolveInside(string folder, string name)
    {
        if (name.Contains('\0'))
        {
            return null;
        }

        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) ? path : null;
    }
}
