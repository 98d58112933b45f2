namespace Lexora.Bridge;

/// <summary>Writes files of which there is a whole copy at any moment, whenever the process ends.</summary>
public static class AtomicFile
{
    /// <summary>Writes a file that only its owner may read, beside the old one and then in its place.</summary>
    /// <param name="previous">Where the old one goes; none when it may be lost.</param>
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
