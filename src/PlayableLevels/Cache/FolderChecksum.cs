using System.Security.Cryptography;
using System.Text;

namespace PlayableLevel.Feature.Cache;

/// <summary>
/// Detects missing or damaged files of an installed level by a hash, which is stored in the level's folder.
/// </summary>
public static class FolderChecksum
{
    private const string FileName = ".seal";

    public static void Write(string folder) => Files.Write(Path.Combine(folder, FileName), ComputeHash(folder));

    /// <summary>Whether the folder's files are unchanged. Folders without a stored hash count as valid.</summary>
    public static bool IsValid(string folder)
    {
        try
        {
            var hashFile = Path.Combine(folder, FileName);
            return Directory.Exists(folder)
                && (!File.Exists(hashFile) || ComputeHash(folder).AsSpan().SequenceEqual(File.ReadAllBytes(hashFile)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[PlayableLevel] '{folder}' can't be read: {exception.Message}");
            return false;
        }
    }

    private static byte[] ComputeHash(string folder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var names = Directory
            .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folder, file));
        foreach (var name in names.Where(static name => name != FileName).Order(StringComparer.Ordinal))
        {
            using var file = File.OpenRead(Path.Combine(folder, name));
            hash.AppendData(Encoding.UTF8.GetBytes(name));
            hash.AppendData(SHA256.HashData(file));
        }

        return hash.GetHashAndReset();
    }
}
