using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Vex.Downloads;

/// <summary>
/// Packs folders into archives with a hash file next to them, the format used by hosts, and unpacks such archives.
/// </summary>
public static class Archive
{
    public const string Extension = ".zip";
    public const string HashExtension = ".sha256";

    /// <summary>
    /// Timestamp of all files in an archive, so that the same files always result in the same archive.
    /// </summary>
    private static readonly DateTimeOffset FixedTimestamp = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Max number of files. Protects against archives with a huge number of empty files.</summary>
    private const int MaxFiles = 1_000;

    /// <summary>Packs a folder and writes the hash file next to the archive.</summary>
    /// <param name="name">Path of the archive, without extension.</param>
    public static void Pack(string folder, string name)
    {
        using var stream = new MemoryStream();
        using (var archive = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            var files = Directory
                .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(file =>
                    (File: file, Name: Path.GetRelativePath(folder, file).Replace(Path.DirectorySeparatorChar, '/'))
                );
            foreach (var (file, entryName) in files.OrderBy(static file => file.Name, StringComparer.Ordinal))
            {
                var entry = archive.CreateEntry(entryName, CompressionLevel.SmallestSize);
                entry.LastWriteTime = FixedTimestamp;
                entry.ExternalAttributes = 0;
                using var content = entry.Open();
                using var source = File.OpenRead(file);
                source.CopyTo(content);
            }
        }

        var bytes = stream.ToArray();
        Files.Write(name + Extension, bytes);
        Files.Write(name + HashExtension, Encoding.ASCII.GetBytes(Convert.ToHexStringLower(SHA256.HashData(bytes))));
    }

    /// <summary>Returns the SHA-256 hash of a file in the format of hash files.</summary>
    public static string Hash(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file));
    }

    /// <summary>
    /// Unpacks an archive and returns once all files are on disk. Throws if a file would be written outside of the
    /// folder, or if the files are larger than <paramref name="maxSize"/> bytes in total.
    /// </summary>
    public static void Unpack(string path, string folder, long maxSize, CancellationToken token = default)
    {
        Directory.CreateDirectory(folder);
        using var archive = ZipFile.OpenRead(path);
        if (archive.Entries.Count > MaxFiles)
        {
            throw new InvalidDataException("The archive contains too many files");
        }

        foreach (var entry in archive.Entries)
        {
            token.ThrowIfCancellationRequested();
            var target = Files.ResolveInside(folder, entry.FullName)
                ?? throw new InvalidDataException($"Zip entry '{entry.FullName}' escapes destination directory.");
            if (entry.Name.Length == 0)
            {
                Directory.CreateDirectory(target);
                continue;
            }

            maxSize -= entry.Length;
            if (maxSize < 0)
            {
                throw new InvalidDataException("The unpacked archive is too large");
            }

            try
            {
                Extract(entry, target);
            }
            catch (Exception exception)
            {
                throw new IOException(
                    $"Failed to extract '{entry.FullName}' from '{path}': {exception.Message}",
                    exception
                );
            }
        }
    }

    private static void Extract(ZipArchiveEntry entry, string target)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        using var file = File.Create(target);
        using var content = entry.Open();
        CopyExactly(content, file, entry.Length);
        file.Flush(flushToDisk: true);
    }

    /// <summary>
    /// Copies an entry's content. Throws if it is longer than the size that the archive declares for it.
    /// </summary>
    private static void CopyExactly(Stream content, Stream file, long length)
    {
        var block = new byte[64 * 1024];
        while (content.Read(block) is > 0 and var count)
        {
            length -= count;
            if (length < 0)
            {
                throw new InvalidDataException("A file in the archive is larger than declared");
            }

            file.Write(block, 0, count);
        }
    }
}
