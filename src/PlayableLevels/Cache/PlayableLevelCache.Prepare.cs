namespace PlayableLevel.Feature.Cache;

/// <content>Downloads and installs levels.</content>
public sealed partial class PlayableLevelCache
{
    public async Task<CacheResult> PrepareLevelAsync(
        CacheRequest? request,
        IProgress<float>? progress = null,
        CancellationToken cancellationToken = default
    )
    {
        PrepareStarted?.Invoke(request?.LevelId);
        var (result, wasAlreadyCached) = await Prepare(request, progress, cancellationToken);
        var outcome = new CachePrepareOutcome(request?.LevelId, wasAlreadyCached, result);
        (result.Status == CacheResultStatus.Success ? PrepareSucceeded : PrepareFailed)?.Invoke(outcome);
        return result;
    }

    private async Task<(CacheResult Result, bool WasAlreadyCached)> Prepare(
        CacheRequest? request,
        IProgress<float>? progress,
        CancellationToken token
    )
    {
        _ = Registry;
        if (request is not { LevelId: { } level, Path.Length: > 0 } || !CachePaths.IsValidLevelId(level))
        {
            return (CacheResult.Failure(CacheResultStatus.InvalidRequest, "Level id and path are required."), false);
        }

        try
        {
            await RemoveIfDamaged(level);
            var (expected, failure) = await FetchChecksum($"{request.Path}{level}.sha256", token);
            if (await FindUpToDate(level, expected) is { } cached)
            {
                return (cached, true);
            }

            // Without a checksum, the archive can't be verified. So don't download it, and don't delete other levels to
            // make room.
            if (string.IsNullOrEmpty(expected))
            {
                return (
                    CacheResult.Failure(
                        CacheResultStatus.NetworkError,
                        failure?.Message ?? "The level has no checksum.",
                        failure
                    ),
                    false
                );
            }

            await _downloadGate.WaitAsync(token);
            try
            {
                return (
                    await FindUpToDate(level, expected)
                        ?? await DownloadAndCache(level, $"{request.Path}{level}.zip", expected, progress, token),
                    false
                );
            }
            finally
            {
                _downloadGate.Release();
            }
        }
        catch (OperationCanceledException)
        {
            return (CacheResult.Failure(CacheResultStatus.Cancelled, "Prepare cancelled."), false);
        }
    }

    /// <summary>
    /// Uninstalls a level whose files are missing or damaged, so that it is downloaded again. Pinned levels are kept.
    /// </summary>
    private async Task RemoveIfDamaged(string level)
    {
        if (
            Find(level) is { } entry
            && !await EnqueueDiskWork(() => FolderChecksum.IsValid(_paths.LevelDirectory(level)))
            && !_pinnedLevelIds.Contains(level)
        )
        {
            Log.Warning($"[PlayableLevel] '{level}' is damaged and will be downloaded again.");
            await Remove([entry]);
        }
    }

    private async Task<(string? Checksum, Exception? Failure)> FetchChecksum(string url, CancellationToken token)
    {
        try
        {
            var checksum = await _downloader.DownloadTextAsync(url, token);
            return checksum.Length == 64 && checksum.All(char.IsAsciiHexDigit)
                ? (checksum, null)
                : throw new CacheDownloadException("The response isn't a SHA-256 checksum");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Warning(
                $"[PlayableLevel] Failed to fetch remote sha256 '{url}': {exception.Message}. Falling back to any cached copy.\n{exception}"
            );
            return (null, exception);
        }
    }

    /// <summary>
    /// Returns the installed copy if it matches the checksum on the host, or if that checksum is unknown.
    /// </summary>
    private async Task<CacheResult?> FindUpToDate(string level, string? expected)
    {
        if (
            Find(level) is not { } entry
            || (!string.IsNullOrEmpty(expected) && !expected.Equals(entry.Sha256, StringComparison.OrdinalIgnoreCase))
        )
        {
            return null;
        }

        entry.LastUsedAtUtcTicks = Now;
        await Save();
        return CacheResult.Ok(_paths.IndexHtmlPath(level));
    }

    private async Task<CacheResult> DownloadAndCache(
        string level,
        string url,
        string expected,
        IProgress<float>? progress,
        CancellationToken token
    )
    {
        var archive = _paths.StagingZipPath(level);
        var unpacked = _paths.StagingExtractPath(level);
        var room = Find(level) == null ? 1 : 0;
        await Evict(level, room);
        await CleanStaging(level);
        try
        {
            await RetryIfDiskIsFull(level, room, () => _downloader.DownloadToFileAsync(url, archive, progress, token));
            var actual = await ComputeChecksum(archive, token);
            if (!expected.Equals(actual, StringComparison.OrdinalIgnoreCase))
            {
                throw new ChecksumMismatchException(expected, actual);
            }

            await RetryIfDiskIsFull(level, room, () => _zipExtractor.ExtractAsync(archive, unpacked, token));
            await EnqueueDiskWork(() => Publish(level, unpacked));
            await Upsert(level, actual);
            return CacheResult.Ok(_paths.IndexHtmlPath(level));
        }
        catch (OperationCanceledException)
        {
            return CacheResult.Failure(CacheResultStatus.Cancelled, "Download cancelled.");
        }
        catch (Exception exception)
        {
            var status =
                IsDiskFull(exception) ? CacheResultStatus.DiskFull
                : exception is ChecksumMismatchException ? CacheResultStatus.ChecksumMismatch
                : exception is CacheDownloadException ? CacheResultStatus.NetworkError
                : CacheResultStatus.ExtractionFailed;
            return CacheResult.Failure(status, exception.Message, exception);
        }
        finally
        {
            await CleanStaging(level);
        }
    }

    /// <summary>
    /// Writes files. If the disk is full, deletes the least recently used level and retries once, even if the cache
    /// hasn't reached its maximum number of levels.
    /// </summary>
    private async Task RetryIfDiskIsFull(string level, int room, Func<Task> write)
    {
        try
        {
            await write();
        }
        catch (Exception exception) when (IsDiskFull(exception))
        {
            await Evict(level, Math.Max(room, _settings.MaxCachedLevels - Registry.Entries.Count) + 1);
            await write();
        }
    }

    private async Task<string> ComputeChecksum(string archive, CancellationToken token)
    {
        try
        {
            return await _checksumCalculator.ComputeSha256HexAsync(archive, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new ExtractionException($"Failed to checksum downloaded file: {exception.Message}", exception);
        }
    }

    private static bool IsDiskFull(Exception exception) => Files.IsDiskFull(exception.InnerException ?? exception);

    private void Publish(string level, string unpacked)
    {
        if (!File.Exists(Path.Combine(unpacked, Path.GetFileName(_paths.IndexHtmlPath(level)))))
        {
            throw new ExtractionException("The archive has no index.html in its root folder.");
        }

        FolderChecksum.Write(unpacked);
        var folder = _paths.LevelDirectory(level);
        var previous = _paths.PrevLevelDirectory(level);
        DeleteDirectory(previous);
        if (Directory.Exists(folder))
        {
            Files.MoveFolder(folder, previous);
        }

        Files.MoveFolder(unpacked, folder);
        DeleteDirectory(previous);
    }

    private Task Upsert(string level, string hash)
    {
        if (Find(level) is not { } entry)
        {
            Registry.Entries.Add(entry = new() { LevelId = level, CreatedAtUtcTicks = Now });
        }

        entry.Sha256 = hash;
        entry.LastUsedAtUtcTicks = Now;
        return Save();
    }

    private Task Evict(string level, int room)
    {
        var evicted = _evictionPolicy.SelectEntriesToEvict(
            Registry.Entries,
            new HashSet<string>(_pinnedLevelIds) { level },
            _settings.MaxCachedLevels,
            room
        );
        return evicted.Count > 0 ? Remove(evicted) : Task.CompletedTask;
    }

    private Task CleanStaging(string level) =>
        EnqueueDiskWork(() =>
        {
            DeleteFile(_paths.StagingZipPath(level));
            DeleteDirectory(_paths.StagingExtractPath(level));
        });
}
