namespace Lexora.Bridge;

/// <summary>
/// Writes files so that a complete version exists at any time, even if the process ends during a write.
/// </summary>
public static class AtomicFile
{
    /// <summary>
    /// Writes a new file and then replaces the old file with it. On Linux and macOS, only its owner can read it.
    /// </summary>
    /// <param name="previous">Path to which the old file is moved; null to delete it.</param>
    public static void Write(string path, byte[] bytes, string? previous = null)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var unfinished = path + ".new";
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }

        if (File.Exists(path))
        {
            File.Replace(unfinished, path, previous);
        }
        else
        {
            File.Move(unfinished, path);
        }
    }
}
