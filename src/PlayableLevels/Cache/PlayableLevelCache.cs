using System.Diagnostics.CodeAnalysis;

namespace PlayableLevel.Feature.Cache;

/// <summary>
/// Keeps a limited number of levels on disk. After <see cref="Initialize"/>, it must be used on the main thread. Files
/// are read and written on worker threads, and one level is downloaded at a time.
/// </summary>
public sealed partial class PlayableLevelCache(
    ICacheSettings settings,
    ICachePaths paths,
    ICacheRegistryStore registryStore,
    IDownloader downloader,
    IChecksumCalculator checksumCalculator,
    IZipExtractor zipExtractor,
    IEvictionPolicy evictionPolicy
) : IPlayableLevelCache
{
    private readonly ICacheSettings _settings = settings;
    private readonly ICachePaths _paths = paths;
    private readonly ICacheRegistryStore _registryStore = registryStore;
    private readonly IDownloader _downloader = downloader;
    private readonly IChecksumCalculator _checksumCalculator = checksumCalculator;
    private readonly IZipExtractor _zipExtractor = zipExtractor;
    private readonly IEvictionPolicy _evictionPolicy = evictionPolicy;
    private readonly HashSet<string> _pinnedLevelIds = [];
    private readonly SemaphoreSlim _downloadGate = new(1, 1);
    private CacheRegistryDocument? _registry;
    private Task lastDiskWork = Task.CompletedTask;

    public event Action<string?>? PrepareStarted;

    public event Action<CachePrepareOutcome>? PrepareSucceeded;

    public event Action<CachePrepareOutcome>? PrepareFailed;

    /// <summary>
    /// The current time in ticks, but always later than any previous use, even if the clock was set back in between.
    /// </summary>
    private long Now =>
        Math.Max(
            Clock.UtcNow.Ticks,
            Registry.Entries.Select(static entry => entry.LastUsedAtUtcTicks).DefaultIfEmpty().Max() + 1
        );

    private CacheRegistryDocument Registry =>
        _registry
        ?? throw new InvalidOperationException(
            "PlayableLevelCacheService must be initialized (call Initialize()) before use."
        );

    /// <summary>
    /// Loads the list of levels and updates it to match the folders on disk. This is slow, so call it on a worker
    /// thread.
    /// </summary>
    public void Initialize()
    {
        Directory.CreateDirectory(_paths.CacheRoot);
        _registry = _registryStore.Load(_paths.RegistryFilePath);
        DeleteDirectory(_paths.StagingRoot);
        Directory.CreateDirectory(_paths.StagingRoot);
        RestoreInterruptedSwaps();

        var folders = Directory
            .EnumerateDirectories(_paths.CacheRoot)
            .Select(static folder => Path.GetFileName(folder))
            .Where(name =>
                name != Path.GetFileName(_paths.StagingRoot)
                && !name.EndsWith(_paths.PrevDirectorySuffix, StringComparison.Ordinal)
            )
            .ToList();
        _registry.Entries.RemoveAll(entry => entry.LevelId == null || !folders.Contains(entry.LevelId));
        var now = Now;
        foreach (var found in folders.Where(name => Find(name) == null))
        {
            _registry.Entries.Add(
                new()
                {
                    LevelId = found,
                    Sha256 = "",
                    CreatedAtUtcTicks = now,
                    LastUsedAtUtcTicks = now,
                }
            );
        }

        Write(_registry);
    }

    public bool TryGetLocalIndexPath(string levelId, [NotNullWhen(true)] out string? absoluteIndexHtmlPath)
    {
        absoluteIndexHtmlPath =
            Registry.Entries.Exists(entry => entry.LevelId == levelId)
            && Directory.Exists(_paths.LevelDirectory(levelId))
                ? _paths.IndexHtmlPath(levelId)
                : null;
        return absoluteIndexHtmlPath != null;
    }

    public void Touch(string levelId)
    {
        if (Find(levelId) is { } entry)
        {
            entry.LastUsedAtUtcTicks = Now;
            Save().Forget();
        }
    }

    public void Pin(string levelId) => _pinnedLevelIds.Add(levelId);

    public void Unpin(string levelId) => _pinnedLevelIds.Remove(levelId);

    public void Clear()
    {
        var cleared = Registry.Entries.Where(entry => !_pinnedLevelIds.Contains(entry.LevelId!)).ToList();
        if (cleared.Count > 0)
        {
            Remove(cleared).Forget();
            Log.Info($"[PlayableLevel] Cleared {cleared.Count} cached level(s).");
        }
    }

    private static void DeleteDirectory(string path)
    {
        try
        {
            if (Directory.Exists(path))
            {
                Directory.Delete(path, recursive: true);
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[PlayableLevel] Failed to delete directory '{path}'. Error: {exception.Message}");
        }
    }

    private static void DeleteFile(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[PlayableLevel] Failed to delete '{path}'. Error: {exception.Message}");
        }
    }

    /// <summary>Restores the previous copy of a level if the game ended while it was being replaced.</summary>
    private void RestoreInterruptedSwaps()
    {
        foreach (var previous in Directory.GetDirectories(_paths.CacheRoot, "*" + _paths.PrevDirectorySuffix))
        {
            var level = previous[..^_paths.PrevDirectorySuffix.Length];
            if (Directory.Exists(level))
            {
                DeleteDirectory(previous);
                continue;
            }

            try
            {
                Directory.Move(previous, level);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[PlayableLevel] Failed to restore '{previous}' to '{level}'. Error: {exception.Message}");
            }
        }
    }

    private CacheEntry? Find(string levelId) => Registry.Entries.Find(entry => entry.LevelId == levelId);

    /// <summary>Runs disk operations on a worker thread, one after the other.</summary>
    private Task<T> EnqueueDiskWork<T>(Func<T> work)
    {
        var previous = lastDiskWork;
        var task = Frame.OnWorker(async () =>
        {
            await previous.ConfigureAwait(
                ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing
            );
            return work();
        });
        lastDiskWork = task;
        return task;
    }

    private Task EnqueueDiskWork(Action work) =>
        EnqueueDiskWork(() =>
        {
            work();
            return true;
        });

    private Task Remove(IReadOnlyList<CacheEntry> removed)
    {
        Registry.Entries.RemoveAll(removed.Contains);
        EnqueueDiskWork(() =>
            {
                foreach (var entry in removed)
                {
                    DeleteDirectory(_paths.LevelDirectory(entry.LevelId!));
                }
            })
            .Forget();
        return Save();
    }

    /// <summary>
    /// Writes a copy of the level list on a worker thread, so that the list itself can change in the meantime.
    /// </summary>
    private Task Save()
    {
        var document = new CacheRegistryDocument
        {
            SchemaVersion = Registry.SchemaVersion,
            Entries = [.. Registry.Entries.Select(static entry => entry with { })],
        };
        return EnqueueDiskWork(() => Write(document));
    }

    /// <summary>
    /// Writes the level list. An error is only logged, because the next start finds the levels by their folders.
    /// </summary>
    private void Write(CacheRegistryDocument document)
    {
        try
        {
            _registryStore.Save(_paths.RegistryFilePath, document);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[PlayableLevel] Failed to write '{_paths.RegistryFilePath}'. Error: {exception.Message}");
        }
    }
}
