namespace Lexora.Engine;

/// <summary>Where the game's files are, and how they are written without ever losing the old one.</summary>
public static class Files
{
    private const string Unfinished = ".new";
    private const string Former = ".old";

    /// <summary>The player's own files, in the folder that the platform has for them.</summary>
    public static string DataFolder { get; set; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Lexora");

    /// <summary>What is shipped with the game.</summary>
    public static string ContentFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Writes beside the file and renames both, so that a crash at any moment leaves a whole one for <see cref="Read"/>.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var file = File.Create(path + Unfinished))
        {
            file.Write(bytes);
        }

        if (File.Exists(path))
        {
            File.Move(path, path + Former, overwrite: true);
        }

        File.Move(path + Unfinished, path);
    }

    /// <summary>Reads a file as <paramref name="parse"/> understands it; from the copy before it when that one is damaged.</summary>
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
            }
        }

        return null;
    }

    /// <summary>A path below a folder, from a name that came from outside; none when it would lead out of it.</summary>
    public static string? Below(string folder, string name)
    {
        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) ? path : null;
    }
}
