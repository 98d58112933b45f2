/*
 * Stores the JSON of each chunk as it was received, in a file named after the collection and the
 * level range, inside a folder for the version. ReadCachedChunk puts the text through the same
 * ReadChunk checks as a download and returns null if the file is absent or bad, which sends the
 * caller on to the content host. The first successful CacheChunk also starts the removal of this
 * collection's files from other version folders. File access that may be slow runs through
 * Frame.OnWorker.
 */
using System.Text;

namespace Lexora.Levels;

/// <content>Disk cache of downloaded chunks, with one folder for each version of the collection.</content>
public sealed partial class ChunkedLevelCollectionSource
{
    private const string CacheBaseFolderName = "configs";

    /// <summary>
    /// Parent of the version folders. Pruning looks through its subfolders.
    /// </summary>
    private readonly string _cacheBaseRoot;
    private readonly string _cacheRoot;
    /// <summary>
    /// Tells apart the files of collections that share a version folder.
    /// </summary>
    private readonly string _cacheFilePrefix;
    private bool _hasPrunedOldVersions;

    /// <summary>
    /// Turns the collection path into one file name part: "levels/en" and "/levels/en/" both give
    /// "levels_en". A path without segments gives "unknown_collection".
    /// </summary>
    private static string BuildCacheFilePrefix(string collectionWithVariant)
    {
        var parts = collectionWithVariant
            .Split(['/', '\\'], StringSplitOptions.RemoveEmptyEntries)
            .Select(SanitizePathSegment);
        return string.Join('_', parts) is { Length: > 0 } prefix ? prefix : "unknown_collection";
    }

    private static string SanitizePathSegment(string segment) =>
        string.IsNullOrWhiteSpace(segment)
            ? "empty"
            : string.Join('_', segment.Trim().Split(Path.GetInvalidFileNameChars()));

    /// <summary>
    /// The pattern in PruneOldVersionDirectories must keep matching this name. The range is part of
    /// it, so files written with another chunk size aren't picked up.
    /// </summary>
    private string GetChunkCachePath(int startLevel, int endLevel) =>
        Path.Combine(_cacheRoot, $"{_cacheFilePrefix}_{startLevel}-{endLevel}.dat");

    private async Task<List<Level>?> ReadCachedChunk(int startLevel, int endLevel)
    {
        var path = GetChunkCachePath(startLevel, endLevel);
        if (!File.Exists(path))
        {
            return null;
        }

        Info($"Loading chunk from disk cache. chunk='{startLevel}_{endLevel}', path='{path}'.");
        try
        {
            var levels = await Frame.OnWorker(() => ReadChunk(File.ReadAllText(path), startLevel, endLevel));
            Info($"Loaded chunk from disk cache. chunk='{startLevel}_{endLevel}', levels='{levels.Count}'.");
            return levels;
        }
        catch (Exception exception)
        {
            Warn(
                $"Corrupt disk cache for chunk='{startLevel}_{endLevel}'. error='{exception.Message}'. "
                    + $"Deleting and falling through to remote.\n{exception}"
            );
            // The file would fail again on the next read, so it is removed and the download can
            // replace it.
            await Frame.OnWorker(() => TryDeleteFile(path, "Deleted corrupt", "delete corrupt"));
            return null;
        }
    }

    /// <summary>
    /// Writes a chunk to the cache. A failure is only logged, because the levels can still be played.
    /// </summary>
    private async Task CacheChunk(int startLevel, int endLevel, string json)
    {
        var path = GetChunkCachePath(startLevel, endLevel);
        try
        {
            await Frame.OnWorker(() => Files.Write(path, Encoding.UTF8.GetBytes(json)));
            Info(
                $"Saved chunk to disk cache. file='{Path.GetFileName(path)}', path='{path}', contentLength='{json.Length}'."
            );
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Warn($"Failed to save chunk to disk cache. path='{path}', error='{exception.Message}'.");
            // Skips pruning, so chunks of other versions are deleted only once a chunk of this
            // version is stored.
            return;
        }

        if (!_hasPrunedOldVersions)
        {
            // Set before the work starts, so that later writes don't start it again. The task
            // isn't awaited, because the level needn't wait for the cleanup.
            _hasPrunedOldVersions = true;
            Frame.OnWorker(PruneOldVersionDirectories).Forget();
        }
    }

    /// <summary>
    /// Deletes this collection's chunks of other versions. Keeps the folders, because other collections share them.
    /// </summary>
    private void PruneOldVersionDirectories()
    {
        foreach (var folder in Directory.GetDirectories(_cacheBaseRoot).Where(folder => folder != _cacheRoot))
        {
            // Handled per folder, so that one unreadable folder doesn't stop the cleanup of the
            // others.
            try
            {
                foreach (var file in Directory.GetFiles(folder, $"{_cacheFilePrefix}_*-*.dat"))
                {
                    TryDeleteFile(file, "Pruned stale", "prune stale");
                }
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Warn($"Failed to enumerate stale cache files. path='{folder}', error='{exception.Message}'.");
            }
        }
    }

    /// <summary>
    /// The two phrases complete the log lines, as in "Deleted corrupt cache file" and "Failed to
    /// delete corrupt cache file". File.Delete accepts a file that doesn't exist, so callers
    /// needn't check first.
    /// </summary>
    private static void TryDeleteFile(string path, string done, string request)
    {
        try
        {
            File.Delete(path);
            Info($"{done} cache file. path='{path}'.");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Warn($"Failed to {request} cache file. path='{path}', error='{exception.Message}'.");
        }
    }
}
