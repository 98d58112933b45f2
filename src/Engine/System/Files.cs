using System.Security.Cryptography;
using System.Text;

namespace Lexora.Engine;

/// <summary>Where the game's files are, and how they are written without ever losing the old one.</summary>
public static class Files
{
    private const string TempSuffix = ".new";

    /// <summary>Long enough for a scanner to look through a folder.</summary>
    private static readonly TimeSpan RetryTimeout = TimeSpan.FromSeconds(1);

    private static readonly Lock QueueLock = new();
    private static Task last = Task.CompletedTask;

    /// <summary>How Linux, macOS and Windows say that somebody else holds a file.</summary>
    private static readonly int[] InUseErrorCodes = [11, 35, unchecked((int)0x80070020)];

    /// <summary>The folder that the platform has for the player's files.</summary>
    public static string DefaultDataFolder { get; } =
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "Lexora"
        );

    /// <summary>The player's own files.</summary>
    public static string DataFolder { get; set; } = DefaultDataFolder;

    /// <summary>A name that nothing else on this machine has but what belongs to <see cref="DataFolder"/>.</summary>
    public static string InstanceName =>
        $"lexora-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(DataFolder))).AsSpan(0, 8))}";

    /// <summary>What is shipped with the game.</summary>
    public static string ContentFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>
    /// Keeps other copies of the game out of the player's files until it is disposed; none when another copy has them.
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
        catch (IOException exception) when (InUseErrorCodes.Contains(exception.HResult))
        {
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Files] The folder of the player's files can't be written: {exception.Message}");
            return Stream.Null;
        }
    }

    /// <summary>Nobody else on this machine reads or changes what belongs to the player. Windows sees to it by the folder's place.</summary>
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
            Log.Warning($"[Files] Others may read the player's files: {exception.Message}");
        }
    }

    /// <summary>Told before somebody waits for the disk, on the thread that does. Tests make it slow here.</summary>
    public static event Action? Waiting;

    /// <summary>Writes, moves or deletes beside the frames, in the order in which it is asked for.</summary>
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

    /// <summary>Waits until all of that is done: the program ends.</summary>
    public static void Flush() => Task.WaitAny(last);

    /// <summary>
    /// Writes beside the file, waits for the disk, and then puts the new one in its place, so that there is a whole one at
    /// any moment. It takes its time: no frame should wait for it.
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

    /// <summary>Moves a folder that was just written. No frame should wait for it.</summary>
    public static void MoveFolder(string from, string to) =>
        RetryWhileInUse(() =>
        {
            Waiting?.Invoke();
            Directory.Move(from, to);
            return to;
        });

    /// <summary>
    /// Works with a file or a folder that another program may hold. Where a scanner looks through every new file, the first tries can
    /// fail, until it is done.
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

    /// <summary>Reads a file as <paramref name="parse"/> understands it; none when it isn't there or can't be understood.</summary>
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

    /// <summary>A path below a folder, from a name that came from outside; none when it would lead out of it, or nowhere.</summary>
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
