namespace PlayableLevel.Feature.Cache;

public interface ICachePaths
{
    string CacheRoot { get; }

    string StagingRoot { get; }

    string RegistryFilePath { get; }

    string PrevDirectorySuffix { get; }

    string LevelDirectory(string levelId);

    string PrevLevelDirectory(string levelId);

    string StagingZipPath(string levelId);

    string StagingExtractPath(string levelId);

    string IndexHtmlPath(string levelId);
}

/// <summary>Paths of the cache's files, in the player's data folder.</summary>
public sealed class CachePaths : ICachePaths
{
    private const string CacheFolderName = "playable_levels";
    private const string StagingFolderName = "_staging";
    private const string RegistryFileName = "registry.json";
    private const string PrevSuffix = "__prev";

    public string CacheRoot => Path.Combine(Files.DataFolder, CacheFolderName);

    public string StagingRoot => Path.Combine(CacheRoot, StagingFolderName);

    public string RegistryFilePath => Path.Combine(CacheRoot, RegistryFileName);

    public string PrevDirectorySuffix => PrevSuffix;

    /// <summary>
    /// Whether the ID is a single folder name, without path separators, and doesn't conflict with the cache's own
    /// files.
    /// </summary>
    public static bool IsValidLevelId(string levelId) =>
        levelId is not ("" or "." or "..")
        && !levelId.Any(static character => character is '/' or '\\' or ':' || char.IsControl(character))
        && !levelId.Equals(StagingFolderName, StringComparison.OrdinalIgnoreCase)
        && !levelId.StartsWith(RegistryFileName, StringComparison.OrdinalIgnoreCase)
        && !levelId.EndsWith(PrevSuffix, StringComparison.OrdinalIgnoreCase);

    public string LevelDirectory(string levelId) => Path.Combine(CacheRoot, levelId);

    public string PrevLevelDirectory(string levelId) => LevelDirectory(levelId) + PrevSuffix;

    public string StagingZipPath(string levelId) => Path.Combine(StagingRoot, levelId + ".zip.part");

    public string StagingExtractPath(string levelId) => Path.Combine(StagingRoot, levelId + ".extracting");

    public string IndexHtmlPath(string levelId) => Path.Combine(LevelDirectory(levelId), "index.html");
}
