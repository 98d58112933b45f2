using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Vex.Downloads;

/// <summary>Folders packed into one file, as hosts have them, with the hash beside it.</summary>
public static class Archive
{
    public const string Extension = ".zip";
    public const string HashExtension = ".sha256";

    /// <summary>The day that archives have for each of their files, so that the same files always give the same archive.</summary>
    private static readonly DateTimeOffset FixedTimestamp = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Far more than any folder has that is packed here. Empty files take room too.</summary>
    private const int MaxFiles = 1_000;

    /// <summary>Packs a folder, and writes its hash beside it.</summary>
    /// <param name="name">Of the archive, without extension.</param>
    public static void Pack(string folder, string name)
    {
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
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

        var bytes = packed.ToArray();
        Files.Write(name + Extension, bytes);
        Files.Write(name + HashExtension, Encoding.ASCII.GetBytes(Convert.ToHexStringLower(SHA256.HashData(bytes))));
    }

    /// <summary>The hash of a file, as hosts write it.</summary>
    public static string Hash(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file));
    }

    /// <summary>
    /// Unpacks an archive into a folder, and ends when all of it is on the disk. No file in it can get anywhere else, and all together
    /// have no more than so many bytes.
    /// </summary>
    public static void Unpack(string path, string folder, long largest, CancellationToken token = default)
    {
        Directory.CreateDirectory(folder);
        using var archive = ZipFile.OpenRead(path);
        if (archive.Entries.Count > MaxFiles)
        {
            throw new InvalidDataException("It has too many files");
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

            largest -= entry.Length;
            if (largest < 0)
            {
                throw new InvalidDataException("Unpacked it is too large");
            }

            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            using var file = File.Create(target);
            using var content = entry.Open();
            CopyExactly(content, file, entry.Length);
            file.Flush(flushToDisk: true);
        }
    }

    /// <summary>What an archive says of a file's size need not be true.</summary>
    private static void CopyExactly(Stream content, Stream file, long length)
    {
        var block = new byte[64 * 1024];
        while (content.Read(block) is > 0 and var count)
        {
            length -= count;
            if (length < 0)
            {
                throw new InvalidDataException("A file in it is larger than it says");
            }

            file.Write(block, 0, count);
        }
    }
}
