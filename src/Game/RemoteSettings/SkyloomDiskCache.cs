/*
 * Keeps the settings records of a player's segment on disk and decides whether they can replace a
 * download. Each record has its own file; the segments file lists records and versions, and the
 * meta file holds the environment and a hash. A caller can check the reported versions with
 * TryGetCachedMaxTimeStampAsync, then fetch the records with TryLoadConfigsAsync, passing one
 * CachedFiles to both so that they judge the same bytes. TryWriteIfNewerAsync deletes segments and
 * meta first and writes segments last, because both readers treat a missing segments file as a
 * miss.
 */
using System.Security.Cryptography;
using System.Text;

namespace Vex.RemoteConfigs.Skyloom;

/// <summary>
/// Disk cache of the remote settings: a file for each settings record, one for the player's segment, and one with
/// metadata. As long as the backend reports the same versions, nothing has to be downloaded.
/// </summary>
public static class SkyloomDiskCache
{
    public const string CacheBaseFolderName = "configs";
    public const string LogPrefix = "[SkyloomRemoteConfigs]";

    public static string GetCacheDirectory() => Path.Combine(Files.DataFolder, CacheBaseFolderName);

    public static string GetSegmentsPath() => Path.Combine(GetCacheDirectory(), "segments.dat");

    public static string GetMetaPath() => Path.Combine(GetCacheDirectory(), "meta.dat");

    /// <summary>
    /// Different pairs can give the same name: "a_b" with "c" and "a" with "b_c" both become
    /// "a_b_c.dat". Readers therefore compare the names stored inside the file, see IsSameVariant.
    /// </summary>
    public static string GetConfigPath(string configName, string variantName) =>
        Path.Combine(GetCacheDirectory(), $"{SanitizeForFilename(configName)}_{SanitizeForFilename(variantName)}.dat");

    /// <summary>Returns the version of the segment's newest settings record; 0 if it has none.</summary>
    public static long ComputeMaxTimeStamp(SegmentDto? segment) =>
        Math.Max(0, segment?.linkedConfigs?.Max(static link => (long?)link?.v) ?? 0);

    /// <summary>
    /// Checks whether the cache contains exactly the versions that the backend reports for the segment. Also returns
    /// the newest version.
    /// </summary>
    /// <param name="files">
    /// Read cache that this method fills. Pass the same instance to later calls, so that each file is read only once.
    /// </param>
    public static Task<(bool Found, long MaxTimeStamp)> TryGetCachedMaxTimeStampAsync(
        string environment,
        SegmentDto? segmentDto,
        CachedFiles? files = null
    ) =>
        Frame.OnWorker(() =>
        {
            // Even without a cache from the caller, the checks below share one, so the hash covers
            // the same bytes that IsCached parsed.
            files ??= new();
            // An empty array of links passes this test; only a null one is rejected.
            if (segmentDto is not { segmentName.Length: > 0, linkedConfigs: { } links })
            {
                Log.Error($"{LogPrefix}Got invalid segmentDto for TryGetCachedMaxTimeStampAsync");
                return (false, 0L);
            }

            // The checks run from cheap to expensive and stop at the first failure. A cache
            // without a hash is a miss here, although LoadConfigs accepts it.
            if (
                !IsForEnvironment(files, environment)
                || !HasLinks(files, segmentDto.segmentName, links)
                || !GetValidLinks(links).All(link => IsCached(files, link))
                || ReadHash(files) is not { Length: > 0 } hash
                || hash != ComputeHash(files, links)
            )
            {
                return (false, 0L);
            }

            // The version comes from the requested segment, not from the metadata. That is enough
            // because HasLinks has matched the versions: for links with versions 3, 7 and 5, the
            // result is 7.
            var newest = ComputeMaxTimeStamp(segmentDto);
            Info(
                $" DiskCache segments hit. segment='{segmentDto.segmentName}', cachedMaxTimeStamp='{newest}', linkedConfigsCount='{links.Length}'."
            );
            // For a segment without links this is (true, 0), so callers must use Found, not the
            // number, to tell a hit from a miss.
            return (true, newest);
        });

    /// <summary>Returns the cached settings; null if they are missing or damaged.</summary>
    /// <param name="segmentName">The expected segment; null to accept any.</param>
    /// <param name="files">Read cache that this method fills.</param>
    public static Task<BatchFileEntity[]?> TryLoadConfigsAsync(
        string environment,
        string? segmentName,
        CachedFiles? files = null
    ) => Frame.OnWorker(() => LoadConfigs(files ?? new(), segmentName));

    /// <summary>
    /// Replaces the cache. It is marked as invalid until all files are written, so that an interruption never leaves a
    /// mixture of old and new files.
    /// </summary>
    public static Task TryWriteIfNewerAsync(
        string environment,
        string? segmentName,
        SegmentDto? currentSegment,
        IReadOnlyCollection<BatchFileEntity?>? configs,
        long newMaxTimeStamp
    ) =>
        Frame.OnWorker(() =>
        {
            // Checked before anything is deleted, so a call without data leaves the existing cache
            // as it is.
            if (currentSegment == null || configs == null)
            {
                Warn(" DiskCache write skipped: segment/configs null.");
                return;
            }

            // Must come first: File.Delete ignores a missing file but throws if the directory is
            // missing.
            Directory.CreateDirectory(GetCacheDirectory());
            // Uses File.Delete directly instead of the Delete helper, so that a failure reaches
            // the caller before any settings file is replaced. Otherwise an old segments file
            // could end up next to new settings.
            File.Delete(GetSegmentsPath());
            File.Delete(GetMetaPath());
            foreach (var config in configs)
            {
                // Entries without both names are skipped, as GetValidLinks would never look them
                // up. Settings files of variants that are not in this batch stay on disk, but no
                // link leads to them.
                if (config is { config.Length: > 0, variantName.Length: > 0 })
                {
                    var path = GetConfigPath(config.config, config.variantName);
                    Write(path, config);
                    Info(
                        $" DiskCache wrote config file. file='{Path.GetFileName(path)}', length='{config.variantContent?.Length ?? 0}', v='{config.v}'."
                    );
                }
            }

            // Needs the settings files to be complete, because ComputeHash reads them back from
            // disk through a new CachedFiles. The given newMaxTimeStamp is only stored; it isn't
            // compared with the cached one.
            Write(
                GetMetaPath(),
                new SkyloomCacheMeta
                {
                    environment = environment,
                    segmentName = segmentName,
                    maxTimeStamp = newMaxTimeStamp,
                    configCount = configs.Count,
                    hash = ComputeHash(new(), currentSegment.linkedConfigs ?? []),
                }
            );
            Info($" DiskCache wrote meta.json. path='{GetMetaPath()}'.");
            // Must stay the last write. LoadConfigs starts from this file and accepts a missing
            // hash, so an earlier write could make it accept a partly written cache after an
            // interruption.
            Write(GetSegmentsPath(), currentSegment);
            Info($" DiskCache wrote segments.json. path='{GetSegmentsPath()}'.");
            Info(" DiskCache write committed.");
        });

    [Unused]
    public static Task InvalidateCacheAsync() => Frame.OnWorker(Invalidate);

    /// <summary>Returns the newest cached version; -1 if there is no cache.</summary>
    [Unused]
    public static Task<long> TryReadMetaMaxTimeStampAsync() =>
        Frame.OnWorker(static () => new CachedFiles().Read<SkyloomCacheMeta>(GetMetaPath(), out _)?.maxTimeStamp ?? -1);

    /// <summary>
    /// Replaces characters one by one, so path separators can't lead out of the cache folder: "a/b
    /// c" becomes "a_b_c". Null and "" become "empty".
    /// </summary>
    private static string SanitizeForFilename(string? value) =>
        string.IsNullOrEmpty(value)
            ? "empty"
            : string.Concat(
                value.Select(static letter =>
                    char.IsLetterOrDigit(letter) || letter is '-' or '.' or '_' ? letter : '_'
                )
            );

    private static bool IsForEnvironment(CachedFiles files, string environment)
    {
        var path = GetMetaPath();
        if (!files.Has(path))
        {
            Info($" DiskCache meta missing. path='{path}'.");
            return false;
        }

        // Also reached if the file exists but can't be read or parsed, since Read then returns
        // null. The segment name must only be present here; HasLinks compares the name in the
        // segments file.
        if (files.Read<SkyloomCacheMeta>(path, out _) is not { environment.Length: > 0, segmentName.Length: > 0 } meta)
        {
            Warn($" DiskCache meta invalid. path='{path}'.");
            return false;
        }

        if (meta.environment != environment)
        {
            Warn($" DiskCache environment mismatch. expected='{environment}', got='{meta.environment}'.");
            return false;
        }

        return true;
    }

    private static bool HasLinks(CachedFiles files, string segmentName, LinkedConfigVariant?[] links)
    {
        var path = GetSegmentsPath();
        if (!files.Has(path))
        {
            Info($" DiskCache segments missing. path='{path}'.");
            return false;
        }

        if (files.Read<SegmentDto>(path, out _) is not { segmentName.Length: > 0, linkedConfigs: { } cached } segment)
        {
            Warn($" DiskCache segments invalid. path='{path}'.");
            return false;
        }

        if (segment.segmentName != segmentName)
        {
            Warn($" DiskCache segments segmentName mismatch. expected='{segmentName}', got='{segment.segmentName}'.");
            return false;
        }

        // With equal lengths, the loop below needs to search in one direction only: if all
        // requested links are valid and distinct and each is found, the cache can't hold an
        // additional one. The lengths include entries that GetValidLinks drops.
        if (cached.Length != links.Length)
        {
            Warn(
                $" DiskCache segments linkedConfigs count mismatch. expected='{links.Length}', got='{cached.Length}'."
            );
            return false;
        }

        foreach (var link in GetValidLinks(links))
        {
            // If no cached link has the same names, the left side is null, which differs from a
            // version number and so counts as a mismatch.
            if (
                GetValidLinks(cached)
                    .FirstOrDefault(cachedLink =>
                        cachedLink.configName == link.configName && cachedLink.variantName == link.variantName
                    )
                    ?.v != link.v
            )
            {
                Warn($" DiskCache linkedConfigs mismatch for {link.configName}_{link.variantName}");
                return false;
            }
        }

        return true;
    }

    /// <summary>
    /// Expects a link from GetValidLinks. Unlike LoadConfig, it also compares the version, so an
    /// intact but outdated file fails.
    /// </summary>
    private static bool IsCached(CachedFiles files, LinkedConfigVariant link)
    {
        var path = GetConfigPath(link.configName, link.variantName);
        var file = Path.GetFileName(path);
        if (!files.Has(path))
        {
            Warn($" DiskCache missing config file. file='{file}'.");
            return false;
        }

        var config = files.Read<BatchFileEntity>(path, out var error);
        if (error != null)
        {
            Warn($" DiskCache invalid config file JSON. file='{file}'. Treating cache as missing.\n{error}");
            return false;
        }

        if (!IsSameVariant(config, link) || config!.v != link.v)
        {
            Warn($" DiskCache invalid config file content. file='{file}'. Treating cache as missing.");
            return false;
        }

        return true;
    }

    /// <summary>
    /// Null if the metadata is missing, unreadable or has no hash. Callers decide what that means.
    /// </summary>
    private static string? ReadHash(CachedFiles files) => files.Read<SkyloomCacheMeta>(GetMetaPath(), out _)?.hash;

    /// <summary>
    /// Hashes the cached files. Detects damaged files that are still valid JSON, for example with a wrong digit.
    /// </summary>
    private static string ComputeHash(CachedFiles files, IEnumerable<LinkedConfigVariant?> links)
    {
        // Covers the raw bytes of the settings files, not segments or meta. Sorting by ordinal
        // path makes the result independent of the order of links and of the culture. An
        // unreadable file adds no bytes, so it doesn't throw here.
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (
            var path in GetValidLinks(links)
                .Select(static link => GetConfigPath(link.configName, link.variantName))
                .Order(StringComparer.Ordinal)
        )
        {
            hash.AppendData(files.GetBytes(path));
        }

        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }

    /// <summary>
    /// Returns either every linked record, in the order of the links, or null. Versions aren't
    /// compared with the backend, so outdated settings are accepted. The array is empty if the
    /// segment has no valid links.
    /// </summary>
    private static BatchFileEntity[]? LoadConfigs(CachedFiles files, string? segmentName)
    {
        var path = GetSegmentsPath();
        if (!files.Has(path))
        {
            Info($" DiskCache load miss: segments.json missing. path='{path}'.");
            return null;
        }

        var segment = files.Read<SegmentDto>(path, out var error);
        if (error != null)
        {
            Log.Error($"{LogPrefix} DiskCache load failed: segments.json read/parse error.\n{error}");
            return null;
        }

        if (segment?.linkedConfigs is not { } links)
        {
            Warn(" DiskCache load failed: segments.json parsed as null/invalid.");
            return null;
        }

        // The cache isn't invalidated here, since it can be intact and merely belong to another
        // segment.
        if (segmentName != null && segment.segmentName != segmentName)
        {
            Warn(
                $" DiskCache load failed: segmentName mismatch. expected='{segmentName}', got='{segment.segmentName}'."
            );
            return null;
        }

        // Caches written by earlier versions of the game have no hash. Accept them without this check.
        if (ReadHash(files) is { Length: > 0 } hash && hash != ComputeHash(files, links))
        {
            Warn(" DiskCache load failed: a config file is damaged.");
            // Deletes the index files, so that later lookups miss at once until the cache is
            // written again.
            Invalidate();
            return null;
        }

        var configs = new List<BatchFileEntity>();
        foreach (var link in GetValidLinks(links))
        {
            // One unusable record discards the whole cache; otherwise the caller would take an
            // incomplete set for the full settings.
            if (LoadConfig(files, link) is not { } config)
            {
                Invalidate();
                return null;
            }

            configs.Add(config);
        }

        Info($" DiskCache load success. configsCount='{configs.Count}'.");
        return [.. configs];
    }

    private static BatchFileEntity? LoadConfig(CachedFiles files, LinkedConfigVariant link)
    {
        var path = GetConfigPath(link.configName, link.variantName);
        var file = Path.GetFileName(path);
        if (!files.Has(path))
        {
            Warn($" DiskCache load missing config file. file='{file}'.");
            return null;
        }

        var config = files.Read<BatchFileEntity>(path, out var error);
        // The first two branches only log: with an error, Read returns a null record, so the
        // return at the end yields null in both cases. A mismatch has a record and must return
        // null itself.
        if (error != null)
        {
            Log.Error($"{LogPrefix} DiskCache load failed: config file read/parse error. file='{file}'.\n{error}");
        }
        else if (config == null)
        {
            Warn($" DiskCache load failed: entity parsed null. file='{file}'.");
        }
        else if (!IsSameVariant(config, link))
        {
            Warn(
                $" DiskCache load failed: entity identity mismatch. file='{file}', expected='{link.configName}_{link.variantName}', "
                    + $"got='{config.config}_{config.variantName}'."
            );
            return null;
        }

        return config;
    }

    /// <summary>
    /// Accepts a null config and returns false, provided that link.configName isn't null, which
    /// GetValidLinks ensures. IsCached relies on this when it reads the version afterwards.
    /// </summary>
    private static bool IsSameVariant(BatchFileEntity? config, LinkedConfigVariant link) =>
        config?.config == link.configName && config.variantName == link.variantName;

    /// <summary>
    /// OfType drops null entries, which the element type allows; the filter drops links that lack a
    /// name.
    /// </summary>
    private static IEnumerable<LinkedConfigVariant> GetValidLinks(IEnumerable<LinkedConfigVariant?> links) =>
        links
            .OfType<LinkedConfigVariant>()
            .Where(static link => link is { configName.Length: > 0, variantName.Length: > 0 });

    /// <summary>
    /// Leaves the settings files in place, because without the segments file neither reader gets to
    /// them. Exceptions are logged, not thrown, so LoadConfigs can still return null.
    /// </summary>
    private static void Invalidate()
    {
        try
        {
            Delete(GetSegmentsPath());
            Delete(GetMetaPath());
            Info(" DiskCache invalidated (deleted segments.json/meta.json).");
        }
        catch (Exception exception)
        {
            Warn($" DiskCache invalidate failed.\n{exception}");
        }
    }

    /// <summary>
    /// Handles its own errors, so that a locked segments file doesn't keep Invalidate from deleting
    /// the metadata.
    /// </summary>
    private static void Delete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Warn($" DiskCache delete failed. path='{path}'.\n{exception}");
        }
    }

    /// <summary>
    /// GetBytes adds no byte order mark, so decoding in CachedFiles.Parse gives back the same text.
    /// </summary>
    private static void Write(string path, object record) =>
        Files.Write(path, Encoding.UTF8.GetBytes(JsonRecord.Write(record)));

    /// <summary>
    /// The prefix has no space at its end, so lines start with one.
    /// </summary>
    private static void Info(string line) => Log.Info(LogPrefix + line);

    private static void Warn(string line) => Log.Warning(LogPrefix + line);

    /// <summary>The files of the cache. Each file is read only once.</summary>
    public sealed class CachedFiles
    {
        /// <summary>
        /// Failed reads are kept too: a file that was missing once stays missing for this instance.
        /// After writing, use a new instance. There is no locking, so calls must not overlap.
        /// </summary>
        private readonly Dictionary<string, (byte[] Bytes, Exception? Error)> files = [];
        private readonly Dictionary<string, (object? Record, Exception? Error)> records = [];

        /// <summary>
        /// False only for a missing file or folder. A file that exists but is locked or denied
        /// counts as present, and Read then reports its error.
        /// </summary>
        public bool Has(string path) => Load(path).Error is not (FileNotFoundException or DirectoryNotFoundException);

        /// <summary>Returns the content of a file; empty if it can't be read.</summary>
        public byte[] GetBytes(string path) => Load(path).Bytes;

        /// <summary>
        /// Records are stored by path alone, so a path must be read with the same type each time;
        /// another type would make the cast fail. A null result with a null error means that the
        /// text itself was parsed as null.
        /// </summary>
        public T? Read<T>(string path, out Exception? error)
            where T : class
        {
            if (!records.TryGetValue(path, out var cached))
            {
                records[path] = cached = Parse<T>(path);
            }

            error = cached.Error;
            return (T?)cached.Record;
        }

        /// <summary>
        /// Returns a read error from Load unchanged and turns invalid JSON into an error value, so
        /// callers handle both in the same way.
        /// </summary>
        private (object? Record, Exception? Error) Parse<T>(string path)
        {
            var (bytes, error) = Load(path);
            try
            {
                return error == null ? (JsonRecord.Read<T>(Encoding.UTF8.GetString(bytes)), null) : (null, error);
            }
            catch (JsonException unreadable)
            {
                return (null, unreadable);
            }
        }

        private (byte[] Bytes, Exception? Error) Load(string path)
        {
            if (files.TryGetValue(path, out var cached))
            {
                return cached;
            }

            // Missing files and folders are caught as well, as their exceptions derive from
            // IOException. Has later tells them apart by type. Other exceptions pass through and
            // aren't stored.
            try
            {
                return files[path] = (File.ReadAllBytes(path), null);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                return files[path] = ([], exception);
            }
        }
    }
}
