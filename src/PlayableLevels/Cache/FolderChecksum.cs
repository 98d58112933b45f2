using System.Security.Cryptography;
using System.Text;

namespace PlayableLevel.Feature.Cache;

/// <summary>Tells whether a level's files are still what was unpacked: their common hash lies in a file beside them.</summary>
public static class FolderChecksum
{
    private const string FileName = ".seal";

    public static void Write(string folder) => Files.Write(Path.Combine(folder, FileName), ComputeHash(folder));

    /// <summary>Whether nothing is missing or damaged. A folder that was never sealed is taken as it is.</summary>
    public static bool IsValid(string folder)
    {
        try
        {
            var seal = Path.Combine(folder, FileName);
            return Directory.Exists(folder)
                && (!File.Exists(seal) || ComputeHash(folder).AsSpan().SequenceEqual(File.ReadAllBytes(seal)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[PlayableLevel] '{folder}' can't be read: {exception.Message}");
            return false;
        }
    }

    private static byte[] ComputeHash(string folder)
    {
        using var all = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var names = Directory
            .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folder, file));
        foreach (var name in names.Where(static name => name != FileName).Order(StringComparer.Ordinal))
        {
            using var file = File.OpenRead(Path.Combine(folder, name));
            all.AppendData(Encoding.UTF8.GetBytes(name));
            all.AppendData(SHA256.HashData(file));
        }

        return all.GetHashAndReset();
    }
}
