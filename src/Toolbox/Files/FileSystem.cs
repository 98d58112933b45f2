namespace Vex.Core.Utils;

/// <summary>Helpers for files and folders.</summary>
public static class FileSystem
{
    private const string MetaSuffix = ".meta";

    public static bool IsDirectoryExists(string folder, string name) => Directory.Exists(Path.Combine(folder, name));

    public static FileSystemCheckAndCreateResponse CheckAndCreateDirectory(string folder, string name)
    {
        var path = Path.Combine(folder, name);
        var exists = Directory.Exists(path);
        Directory.CreateDirectory(path);
        return new(!exists, path);
    }

    public static bool IsFileExists(string folder, string fileName) => File.Exists(Path.Combine(folder, fileName));

    /// <summary>Creates an empty file if it doesn't exist.</summary>
    public static FileSystemCheckAndCreateResponse CheckAndCreateFile(string folder, string fileName)
    {
        var path = Path.Combine(folder, fileName);
        if (File.Exists(path))
        {
            return new(false, path);
        }

        File.Create(path).Dispose();
        return new(true, path);
    }

    /// <summary>Deletes a file and its .meta file.</summary>
    public static void DeleteFile(string path)
    {
        File.Delete(path);
        File.Delete(path + MetaSuffix);
    }

    /// <summary>
    /// Deletes the content of a directory, including read-only files. Links are deleted without following them.
    /// </summary>
    /// <param name="isDeleteFolder">Whether the directory itself is deleted too.</param>
    public static void DeleteDirectory(string path, bool isDeleteFolder)
    {
        foreach (var entry in new DirectoryInfo(path).EnumerateFileSystemInfos().ToList())
        {
            if (entry is DirectoryInfo { LinkTarget: null } folder)
            {
                DeleteDirectory(folder.FullName, isDeleteFolder: true);
                continue;
            }

            if (entry.LinkTarget == null)
            {
                entry.Attributes = FileAttributes.Normal;
            }

            entry.Delete();
        }

        if (isDeleteFolder)
        {
            Directory.Delete(path);
        }

        File.Delete(path.TrimEnd(Path.DirectorySeparatorChar) + MetaSuffix);
    }

    /// <param name="IsCreated">Whether the file or directory didn't exist before.</param>
    public readonly record struct FileSystemCheckAndCreateResponse(bool IsCreated, string Path);
}
