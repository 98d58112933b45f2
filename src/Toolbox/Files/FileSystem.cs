namespace Vex.Core.Utils;

/// <summary>Files and folders by the folder they lie in and their name.</summary>
public static class FileSystem
{
    private const string MetaSuffix = ".meta";

    public static bool IsDirectoryExists(string folder, string name) => Directory.Exists(Path.Combine(folder, name));

    public static FileSystemCheckAndCreateResponse CheckAndCreateDirectory(string folder, string name)
    {
        var (path, isThere) = (Path.Combine(folder, name), IsDirectoryExists(folder, name));
        Directory.CreateDirectory(path);
        return new(!isThere, path);
    }

    public static bool IsFileExists(string folder, string fileName) => File.Exists(Path.Combine(folder, fileName));

    /// <summary>Makes an empty file where there is none.</summary>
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

    /// <summary>Deletes a file and what was noted beside it.</summary>
    public static void DeleteFile(string path)
    {
        File.Delete(path);
        File.Delete(path + MetaSuffix);
    }

    /// <summary>Empties a directory, read-only files included. Of a link only the link goes, never what it leads to.</summary>
    /// <param name="isDeleteFolder">Whether the directory itself goes too.</param>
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

    /// <param name="IsCreated">Whether it was not there before.</param>
    public readonly record struct FileSystemCheckAndCreateResponse(bool IsCreated, string Path);
}
