/*
 * Maps each level number to a chunk of fixed size and loads that chunk the first time one of its
 * levels is needed. GetLevelAsync and GetLevelTypeAroundAsync call EnsureChunkLoadedAsync and then
 * read the result from _loadedLevels. Cached and downloaded JSON must pass ReadChunk; if neither
 * source delivers, the chunk is cut from the shipped collection. TryUseShippedLevelsAsync makes
 * the same switch later, for a chunk that turns out to be unplayable. Loading and replacing both
 * hold _loadLock, which also covers changes to the shipped collection and TotalLevels.
 */
using System.Text;

namespace Lexora.Levels;

/// <summary>
/// Loads a level collection in chunks on demand: from the disk cache, the content host, or the levels shipped with the
/// game, in this order. Loaded levels stay in memory.
/// </summary>
public sealed partial class ChunkedLevelCollectionSource : ILevelCollectionSource
{
    private const string LogPrefix = "[LevelCollection]";

    /// <summary>
    /// Number of levels before and after a level for which <see cref="GetLevelTypeAroundAsync"/> returns the type.
    /// </summary>
    private const int NeighborRange = 10;

    private readonly string _collectionWithVariant;
    private readonly string _language;
    private readonly int _chunkSize;
    private readonly long _version;
    private readonly string _parentFolderName;
    /// <summary>
    /// Has a single permit and isn't reentrant: code that holds it must not call
    /// EnsureChunkLoadedAsync or TryUseShippedLevelsAsync and wait for the result, or it would wait
    /// forever.
    /// </summary>
    private readonly SemaphoreSlim _loadLock = new(1);
    /// <summary>
    /// Keys such as "1_50" of chunks that have finished loading. A chunk whose loading throws isn't
    /// added, so the next request tries again.
    /// </summary>
    private readonly HashSet<string> _loadedChunkKeys = [];
    /// <summary>
    /// Chunks that already use shipped levels, or were switched to them. For these,
    /// TryUseShippedLevelsAsync has nothing better to offer and returns false.
    /// </summary>
    private readonly HashSet<string> _shippedChunkKeys = [];
    private readonly Dictionary<int, Level> _loadedLevels = [];
    /// <summary>
    /// The whole shipped collection, null until a chunk first needs it. It is then kept, so that
    /// further chunks are cut from memory.
    /// </summary>
    private List<Level>? _streamingAssetsLevels;

    /// <summary>Creates a source for one collection in one language.</summary>
    /// <param name="collectionWithVariant">Path of the collection on the content host.</param>
    /// <param name="parentFolderName">Folder of the shipped collection and the cache.</param>
    /// <param name="version">Version of the collection. Cached chunks of other versions aren't used.</param>
    public ChunkedLevelCollectionSource(
        string? collectionWithVariant,
        string? language,
        string parentFolderName,
        int totalLevels,
        int chunkSize,
        long version
    )
    {
        _collectionWithVariant = collectionWithVariant ?? "";
        _language = string.IsNullOrWhiteSpace(language) ? "en" : language.Trim();
        _parentFolderName = parentFolderName;
        // At least 1, because GetChunkRange divides by it.
        _chunkSize = Math.Max(1, chunkSize);
        _version = Math.Max(0, version);
        // A negative count becomes 0, and then GetLevelAsync rejects all level numbers.
        TotalLevels = Math.Max(0, totalLevels);
        _cacheBaseRoot = Path.Combine(Files.DataFolder, CacheBaseFolderName, parentFolderName);
        _cacheRoot = Path.Combine(_cacheBaseRoot, $"{_version}");
        _cacheFilePrefix = BuildCacheFilePrefix(_collectionWithVariant);
        Info(
            $"Initialized. language='{_language}', collection='{_collectionWithVariant}', totalLevels='{TotalLevels}', "
                + $"chunkSize='{_chunkSize}', version='{_version}', cacheRoot='{_cacheRoot}', cacheFilePrefix='{_cacheFilePrefix}'."
        );
    }

    /// <summary>Raised when levels have arrived after the timeout. Only new sources use them.</summary>
    public event Action? LateChunkCached;

    /// <summary>
    /// Number of levels. Decreases if the content host is unavailable and the shipped collection is smaller.
    /// </summary>
    public int TotalLevels { get; private set; }

    /// <summary>
    /// Returns the level from memory if its chunk was loaded before. Throws
    /// ArgumentOutOfRangeException for a number outside 1 to TotalLevels, and InvalidDataException
    /// if the loaded chunk lacks the level.
    /// </summary>
    public async Task<Level> GetLevelAsync(int levelNumber, bool forceStreamingAssets)
    {
        Info($"GetLevelAsync requested. level='{levelNumber}'.");
        if (levelNumber < 1 || levelNumber > TotalLevels)
        {
            throw new ArgumentOutOfRangeException(
                nameof(levelNumber),
                $"Level number {levelNumber} is out of range 1..{TotalLevels}"
            );
        }

        if (_loadedLevels.TryGetValue(levelNumber, out var known))
        {
            Info($"GetLevelAsync memory hit. level='{levelNumber}'.");
            return known;
        }

        var (start, end) = GetChunkRange(levelNumber);
        Info($"GetLevelAsync loading chunk. level='{levelNumber}', chunk='{start}_{end}'.");
        await EnsureChunkLoadedAsync(start, end, forceStreamingAssets);
        // The level can still be missing here, because a chunk cut from the shipped levels isn't
        // checked for gaps and may even be empty.
        if (!_loadedLevels.TryGetValue(levelNumber, out var level))
        {
            Warn($"GetLevelAsync failed after chunk load. level='{levelNumber}', chunk='{start}_{end}'.");
            throw new InvalidDataException($"Level {levelNumber} not found after loading chunk [{start}:{end}]");
        }

        Info($"GetLevelAsync resolved after chunk load. level='{levelNumber}', chunk='{start}_{end}'.");
        await Frame.OnWorker(() => Unpack(level));
        return level;
    }

    public async Task<bool> TryUseShippedLevelsAsync(int levelNumber)
    {
        var (start, end) = GetChunkRange(levelNumber);
        await _loadLock.WaitAsync();
        try
        {
            // Add returns false if the key is present, so a chunk is switched at most once and a
            // caller that retries after each success can't loop endlessly.
            if (!_shippedChunkKeys.Add($"{start}_{end}"))
            {
                return false;
            }

            Warn($"Level {levelNumber} is unplayable. Replacing its chunk with shipped levels. chunk='{start}_{end}'.");
            // Without this, a later source of the same version would read the unplayable levels
            // from the disk again.
            await Frame.OnWorker(() =>
                TryDeleteFile(GetChunkCachePath(start, end), "Deleted unplayable", "delete unplayable")
            );
            var shipped = await LoadChunkFromStreamingAssetsAsync(start, end);
            // Runs after the shipped levels have loaded, so that a failed load leaves the old
            // levels in place. All numbers of the chunk are removed first, because the shipped
            // collection may have fewer levels and downloaded ones must not remain among them.
            Enumerable.Range(start, end - start + 1).ToList().ForEach(number => _loadedLevels.Remove(number));
            CacheLevels(shipped);
            return true;
        }
        finally
        {
            _loadLock.Release();
        }
    }

    public async Task<Dictionary<int, string>> GetLevelTypeAroundAsync(
        int currentLevelNumber,
        bool forceStreamingAssets
    )
    {
        // The window is cut off at both ends of the collection: for level 5 of 100 it is 1 to 15.
        var start = Math.Max(1, currentLevelNumber - NeighborRange);
        var end = Math.Min(TotalLevels, currentLevelNumber + NeighborRange);
        var types = new Dictionary<int, string>();
        // Happens if there are no levels, or if the current level is more than NeighborRange past
        // the last one: for level 120 of 100, the window would start at 110.
        if (end < start)
        {
            return types;
        }

        // Loads the chunks at the two ends of the window. With 50 levels per chunk, level 45 has
        // the window 35 to 55 and needs chunks 1 to 50 and 51 to 100; level 20 has both ends in
        // the first chunk, which Distinct reduces to one load.
        foreach (var (first, last) in new[] { GetChunkRange(start), GetChunkRange(end) }.Distinct())
        {
            await EnsureChunkLoadedAsync(first, last, forceStreamingAssets);
        }

        for (var number = start; number <= end; number++)
        {
            // Each number in the window gets an entry: a level that isn't loaded, or has no
            // difficulty, counts as normal. The color type takes precedence over the difficulty.
            var level = _loadedLevels.GetValueOrDefault(number);
            types[number] =
                level?.type == LevelManager.COLOR_TYPE
                    ? LevelManager.COLOR_TYPE
                    : level?.levelDifficulty ?? LevelManager.NORMAL_DIFFICULTY;
        }

        return types;
    }

    /// <summary>
    /// Parses and hashes the words of a level. Call this on a worker thread, because the first call takes longer than a
    /// frame.
    /// </summary>
    private static void Unpack(Level level)
    {
        level.GetWords();
        LevelsIO.ComputeLevelWordsSHA(level.wordsRaw);
    }

    private static void Info(string line) => Log.Info($"{LogPrefix} {line}");

    private static void Warn(string line) => Log.Warning($"{LogPrefix} {line}");

    /// <summary>
    /// Integer division finds the chunk. With 50 levels per chunk and 120 in total, level 50 gives
    /// 49 / 50 = 0 and the range 1 to 50, level 51 gives 51 to 100, and level 101 gives 101 to 120,
    /// because the last chunk ends at TotalLevels.
    /// </summary>
    private (int Start, int End) GetChunkRange(int levelNumber)
    {
        var start = (levelNumber - 1) / _chunkSize * _chunkSize + 1;
        return (start, Math.Min(TotalLevels, start + _chunkSize - 1));
    }

    /// <summary>
    /// Loads a chunk unless it is loaded. Only one chunk loads at a time, so that concurrent requests share the result.
    /// </summary>
    private async Task EnsureChunkLoadedAsync(int startLevel, int endLevel, bool forceStreamingAssets)
    {
        var key = $"{startLevel}_{endLevel}";
        // Avoids waiting for the lock, which another chunk's download may hold for a while.
        if (_loadedChunkKeys.Contains(key))
        {
            return;
        }

        await _loadLock.WaitAsync();
        try
        {
            // Checked again, because another request may have loaded the chunk while this one
            // waited for the lock.
            if (_loadedChunkKeys.Contains(key))
            {
                return;
            }

            Info(
                (
                    forceStreamingAssets
                        ? "Force loading chunk from StreamingAssets."
                        : "Loading chunk with normal priority."
                ) + $" chunk='{key}', start='{startLevel}', end='{endLevel}'."
            );
            // Null means that a source has nothing usable, and the next one is tried. The force
            // flag skips both the cache and the content host.
            var levels = forceStreamingAssets
                ? null
                : await ReadCachedChunk(startLevel, endLevel) ?? await DownloadChunk(startLevel, endLevel);
            if (levels == null)
            {
                // The last source: an exception here reaches the caller, and the chunk stays
                // unloaded.
                levels = await LoadChunkFromStreamingAssetsAsync(startLevel, endLevel);
                _shippedChunkKeys.Add(key);
                var reason = forceStreamingAssets ? "due to force flag" : "fallback";
                Info($"Loaded chunk from StreamingAssets {reason}. chunk='{key}', levels='{levels.Count}'.");
            }

            _loadedChunkKeys.Add(key);
            CacheLevels(levels);
        }
        finally
        {
            _loadLock.Release();
        }
    }

    /// <summary>
    /// Files each level under its own number, not its position in the list. A level already stored
    /// under that number is replaced.
    /// </summary>
    private void CacheLevels(List<Level> levels) => levels.ForEach(level => _loadedLevels[level.levelNumber] = level);

    /// <summary>
    /// Returns null after any failure, be it a timeout, a network error or invalid levels, so that
    /// the caller falls back to the shipped levels.
    /// </summary>
    private async Task<List<Level>?> DownloadChunk(int startLevel, int endLevel)
    {
        var chunk = $"{startLevel}_{endLevel}";
        try
        {
            Info(
                $"Downloading chunk from remote. chunk='{chunk}', start='{startLevel}', end='{endLevel}', collection='{_collectionWithVariant}'."
            );
            var response = RemoteConfigController.Instance.GetLevelsData(_collectionWithVariant, startLevel, endLevel);
            if (!await SkyloomRemoteConfigs.Instance.WaitForResponse(response))
            {
                // The request is still running after the timeout. It is handed over without being
                // awaited, so that the player gets shipped levels now and the answer is still used
                // for the cache.
                CacheLateChunk(response, startLevel, endLevel).Forget();
                // Caught below, which logs it and returns null like other failures.
                throw new TimeoutException("The content host doesn't respond");
            }

            var levels = await ParseAndCacheChunk(response, startLevel, endLevel);
            Info($"Downloaded chunk from remote. chunk='{chunk}', levels='{levels.Count}'.");
            return levels;
        }
        catch (Exception exception)
        {
            Warn(
                $"Failed to download chunk='{chunk}'. error='{exception.Message}'. Falling back to StreamingAssets.\n{exception}"
            );
            return null;
        }
    }

    /// <summary>Caches levels that arrive after the timeout, so that they are available next time.</summary>
    private async Task CacheLateChunk(Task<string> response, int startLevel, int endLevel)
    {
        try
        {
            // The parsed levels are dropped, because this source goes on with the shipped ones and
            // shouldn't change levels during play.
            await ParseAndCacheChunk(response, startLevel, endLevel);
            // Raised after the write, so that a source created by a handler can find the chunk on
            // the disk.
            LateChunkCached?.Invoke();
        }
        catch (Exception exception)
        {
            // Nobody awaits this task, so a failure has to be logged here or it would go
            // unnoticed.
            Warn(
                $"Invalid late response for chunk='{startLevel}_{endLevel}'. error='{exception.Message}'.\n{exception}"
            );
        }
    }

    private async Task<List<Level>> ParseAndCacheChunk(Task<string> response, int startLevel, int endLevel)
    {
        var json = await response;
        // Must come before CacheChunk: ReadChunk throws for an incomplete or unplayable chunk,
        // which keeps it off the disk.
        var levels = await Frame.OnWorker(() => ReadChunk(json, startLevel, endLevel));
        await CacheChunk(startLevel, endLevel, json);
        return levels;
    }

    /// <summary>Parses the levels of a chunk.</summary>
    /// <exception cref="InvalidDataException">
    /// A level is missing or unplayable. The chunk must not be cached.
    /// </exception>
    private static List<Level> ReadChunk(string json, int startLevel, int endLevel)
    {
        var levels = LevelsPayload.DeserializeLevels(json);
        levels.ForEach(BoardRequirements.Check);
        // Subtracts the delivered numbers from the expected ones and reports the first that is
        // left. For the range 1 to 50 with levels 1 to 48, it throws for level 49.
        return
            Enumerable
                .Range(startLevel, endLevel - startLevel + 1)
                .Except(levels.Select(static level => level.levelNumber))
                .ToList()
                is [var missing, ..]
            ? throw new InvalidDataException($"Level {missing} is missing")
            : levels;
    }

    /// <summary>
    /// Call this with _loadLock held, because it sets _streamingAssetsLevels and TotalLevels. The
    /// result may be shorter than the range, or empty.
    /// </summary>
    private async Task<List<Level>> LoadChunkFromStreamingAssetsAsync(int startLevel, int endLevel)
    {
        if (_streamingAssetsLevels == null)
        {
            var path = $"{_parentFolderName}/{_language}/levels.bin";
            Info($"Loading full baseline from StreamingAssets. path='{path}'.");
            var packed = await LevelsIO.LoadFromStreamingAssetsAsync(path);
            _streamingAssetsLevels = await Frame.OnWorker(() =>
                LevelsPayload.DeserializeLevels(Encoding.UTF8.GetString(LevelsIO.DecompressGzip(packed)))
            );
            Info($"Loaded full baseline from StreamingAssets. path='{path}', levels='{_streamingAssetsLevels.Count}'.");
        }

        // Return only this chunk, because the host may still deliver the others.
        var slice = _streamingAssetsLevels.FindAll(level =>
            level.levelNumber >= startLevel && level.levelNumber <= endLevel
        );
        // Clamps only when this chunk reaches past the shipped levels. With 500 levels in total
        // and 100 shipped, chunk 1 to 50 changes nothing, so later chunks can still be downloaded;
        // chunk 101 to 150 comes back empty and lowers TotalLevels to 100.
        if (_streamingAssetsLevels.Count < endLevel)
        {
            Warn(
                $"StreamingAssets has fewer levels than expected. expected='{TotalLevels}', "
                    + $"actual='{_streamingAssetsLevels.Count}'. Clamping TotalLevels."
            );
            TotalLevels = Math.Min(TotalLevels, _streamingAssetsLevels.Count);
        }

        Info($"Sliced StreamingAssets baseline. start='{startLevel}', end='{endLevel}', levels='{slice.Count}'.");
        return slice;
    }
}
