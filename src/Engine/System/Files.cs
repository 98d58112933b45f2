namespace Lexora.Engine;

/// <summary>Where the game's files are, and how they are written without ever losing the old one.</summary>
public static class Files
{
    private const string Unfinished = ".new";
    private const string Former = ".old";
    private const string Damaged = ".damaged";

    /// <summary>How Linux, macOS and Windows say that somebody else holds a file.</summary>
    private static readonly int[] InUse = [11, 35, unchecked((int)0x80070020)];

    /// <summary>The player's own files, in the folder that the platform has for them.</summary>
    public static string DataFolder { get; set; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Lexora");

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
            return new FileStream(Path.Combine(DataFolder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException exception) when (InUse.Contains(exception.HResult))
        {
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Files] The folder of the player's files can't be written: {exception.Message}");
            return Stream.Null;
        }
    }

    /// <summary>
    /// Writes beside the file and then puts the new one in its place, so that there is a whole one at any moment. The
    /// one before stays for <see cref="Read"/>.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var file = File.OpenHandle(path + Unfinished, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
        try
        {
            RandomAccess.Write(file, bytes, 0);
            if (File.Exists(path))
            {
                File.Replace(path + Unfinished, path, path + Former);
            }
            else
            {
                File.Move(path + Unfinished, path);
            }
        }
        catch
        {
            file.Dispose();
            throw;
        }

        // A power cut must not find both files in memory only, and no frame waits for the disk.
        Frame.OnWorker(() =>
        {
            using (file)
            {
                RandomAccess.FlushToDisk(file);
            }
        }).Forget();
    }

    /// <summary>
    /// Reads a file as <paramref name="parse"/> understands it; from the copy before it when that one is damaged. What can't
    /// be read is put aside: the next write must neither lose it nor keep it in the place of that copy.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T> parse) where T : class
    {
        foreach (var candidate in (ReadOnlySpan<string>)[path, path + Former])
        {
            if (!File.Exists(candidate))
            {
                continue;
            }

            try
            {
                return parse(File.ReadAllBytes(candidate));
            }
            catch (Exception exception)
            {
                Log.Error($"[Files] {Path.GetFileName(candidate)} can't be read: {exception.Message}");
                PutAside(candidate);
            }
        }

        return null;
    }

    private static void PutAside(string path)
    {
        try
        {
            File.Move(path, path + Damaged, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Files] {Path.GetFileName(path)} can't be put aside: {exception.Message}");
        }
    }

    /// <summary>A path below a folder, from a name that came from outside; none when it would lead out of it.</summary>
    public static string? Below(string folder, string name)
    {
        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) ? path : null;
    }
}
