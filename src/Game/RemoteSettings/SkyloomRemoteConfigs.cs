namespace Vex.RemoteConfigs.Skyloom;

/// <summary>
/// Loads the settings of the player's segment. Downloads them from the content host if the backend reports other
/// versions than the cached ones. Also downloads levels.
/// </summary>
public sealed class SkyloomRemoteConfigs : SceneSingleton<SkyloomRemoteConfigs>
{
    private const string LogPrefix = SkyloomDiskCache.LogPrefix;
    private const string DefaultSegmentName = "default";

    /// <summary>Timeout in seconds for requests that the player is waiting for.</summary>
    private const double ResponseTimeout = 5;

    private Configs<BatchFileEntity>? loadedConfigs;
    private string? activeBaseUrl;
    private ISegmentInfo? segmentInfo;
    private Task writing = Task.CompletedTask;
    private Task overdueRequest = Task.CompletedTask;

    /// <summary>Returns a task that completes when the start of the game has timed out.</summary>
    public Func<Task> WhenStartupTimedOut { get; set; } = static () => new TaskCompletionSource().Task;

    private static string environment =>
        DeepLinkController.GetEnvironment() is { Length: > 0 } requested ? requested : "prod";

    private string? segmentName => segmentInfo == null ? DefaultSegmentName : segmentInfo.SegmentName;

    /// <summary>Loads the settings and calls one of the two callbacks.</summary>
    public async Task InitializeAsync(ISegmentInfo segmentInfo, Action OnInitialized, Action<Exception> OnFailed)
    {
        this.segmentInfo = segmentInfo;
        Info($" InitializeAsync start. env='{environment}', segment='{segmentName}'.");
        (string Name, Func<Task<bool>> Run)[] candidates =
        [
            ("skyloom_linked_configs", () =>
                TryInitializeWithSkyloomLinkedConfigsAsync(URLBuilder.BuildBaseUrl(environment))
            ),
            ("disk_cache", TryInitializeFromDiskCacheAsync),
        ];
        var errors = new List<Exception>();
        foreach (var (name, run) in candidates)
        {
            Info($" Trying init candidate '{name}'.");
            try
            {
                if (await run())
                {
                    Info($" Init succeeded via candidate '{name}'.");
                    OnInitialized();
                    return;
                }

                Warn($" Init candidate '{name}' returned false (not initialized).");
            }
            catch (Exception exception) when (!IsDestroyed)
            {
                errors.Add(exception);
                Log.Error($"{LogPrefix} Init candidate '{name}' threw exception.\n{exception}");
            }
        }

        var (error, reason) = errors switch
        {
            [] => (
                new InvalidOperationException($"{LogPrefix} Initialization failed: no candidate succeeded."),
                "all candidates returned false (no exception)"
            ),
            [var single] => (single, "single candidate threw an exception"),
            _ => (
                new AggregateException($"{LogPrefix} Initialization failed for all candidates.", errors),
                $"multiple exceptions across candidates (count={errors.Count})"
            ),
        };
        LogService.LogError(
            $"{LogPrefix} Remote config init FAILED, falling back to local config values. env='{environment}', segment='{segmentName}', "
                + $"networkAvailable='{NetworkManager.IsNetworkAvailable}', reason='{reason}'. Details: {DescribeException(error)}"
        );
        OnFailed(error);
    }

    /// <summary>Returns the loaded remote variant of a settings record; null if there is none.</summary>
    public BatchFileEntity? GetConfig(string configName) =>
        loadedConfigs?.ConfigDescription?.FirstOrDefault(config => config?.config == configName);

    /// <summary>Names of the settings records for which a variant is loaded.</summary>
    public IEnumerable<string?> ConfigNames =>
        loadedConfigs?.ConfigDescription?.Select(static config => config?.config) ?? [];

    /// <summary>Whether the backend reports a different version of a settings record than the loaded one.</summary>
    public bool IsOutdated(string configName) =>
        segmentInfo?.LinkedConfigs?.FirstOrDefault(link => link?.configName == configName) is { } link
        && link.v != GetConfig(configName)?.v;

    /// <summary>
    /// Reloads the remote settings while the game is running. If that fails, the previous ones are kept.
    /// </summary>
    public async Task<bool> Reload()
    {
        try
        {
            return await TryInitializeWithSkyloomLinkedConfigsAsync(URLBuilder.BuildBaseUrl(environment));
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            Warn($" Failed to reload the settings: {DescribeException(exception)}\n{exception}");
            return false;
        }
    }

    public Task<string> GetLevelsData(string collectionWithVariant, int startLevel, int endLevel)
    {
        var url = URLBuilder.BuildLevelCollectionUrl(environment, collectionWithVariant, startLevel, endLevel);
        Info($" GetLevelsData. collection='{collectionWithVariant}', url='{url}'.");
        return ConfigContentLoader.LoadContent(url);
    }

    /// <summary>
    /// Returns whether the request completes within the timeout. If not, the request continues, and its response is
    /// used at the next start. While one request is overdue, all others return false immediately.
    /// </summary>
    public async Task<bool> WaitForResponse(Task request)
    {
        if (overdueRequest.IsCompleted)
        {
            await Frame.Within(Task.WhenAny(request, WhenStartupTimedOut()), ResponseTimeout, Destruction);
            if (request.IsCompleted)
            {
                await request;
                return true;
            }

            overdueRequest = request;
        }

        Warn(" The content host doesn't respond.");
        return false;
    }

    /// <summary>Loads the settings versions that the backend reports, from the cache or the content host.</summary>
    public async Task<bool> TryInitializeWithSkyloomLinkedConfigsAsync(string baseUrl)
    {
        if (segmentInfo!.LinkedConfigs is not { } linkedConfigs)
        {
            Warn(" The backend hasn't reported the segment. Using the cached settings.");
            return false;
        }

        return await LoadSegment(new() { segmentName = segmentName, linkedConfigs = linkedConfigs }, baseUrl);
    }

    /// <summary>Loads the settings versions that the content host reports. Works without the backend.</summary>
    [Unused]
    public async Task<bool> TryInitializeWithBaseUrlAsync(string baseUrl)
    {
        var url = URLBuilder.BuildSegmentsFileUrl(baseUrl);
        Info($" Downloading segments. url='{url}'.");
        var text = await ConfigContentLoader.LoadContent(url);
        Info($" Segments downloaded. length='{text.Length}'.");
        var segments = ContentSerializer.DeserializeSegmentsFileContent(text) ?? [];
        if (segments.FirstOrDefault(segment => segment?.segmentName == segmentName) is not { } found)
        {
            Warn($" Segment '{segmentName}' not found in segments JSON for baseUrl='{baseUrl}'.");
            return false;
        }

        return await LoadSegment(found, baseUrl);
    }

    /// <summary>Loads the cached settings, even if there are newer ones.</summary>
    public async Task<bool> TryInitializeFromDiskCacheAsync()
    {
        var segment = segmentInfo is { LinkedConfigs: null } ? null : segmentName;
        if (await SkyloomDiskCache.TryLoadConfigsAsync(environment, segment) is not { Length: > 0 } configs)
        {
            Warn(" Disk cache miss (no config files).");
            return false;
        }

        Take(configs, baseUrl: null);
        Info(" Loaded configs from disk cache. activeBaseUrl cleared.");
        return true;
    }

    /// <summary>Loads the settings that are shipped with the game.</summary>
    [Unused]
    public async Task<bool> TryInitializeFromStreamingAssetsAsync()
    {
        if (await SkyloomStreamingAssetsProvider.TryLoadBatchedContentAsync(segmentName) is not { } text)
        {
            Warn(" StreamingAssets baseline miss (no batched content).");
            return false;
        }

        Info($" StreamingAssets baseline hit. batchedLength='{text.Length}'.");
        if (!TryApplyBatchedContent(text))
        {
            Warn(" StreamingAssets batched content failed to deserialize/apply.");
            return false;
        }

        activeBaseUrl = null;
        Info(" Loaded configs from StreamingAssets baseline. activeBaseUrl cleared.");
        return true;
    }

    /// <summary>Applies a document of the content host. Returns false if it contains no settings.</summary>
    public bool TryApplyBatchedContent(string batchedContent)
    {
        var received = ContentSerializer.DeserializeBatchedConfigContent(batchedContent);
        if (received?.ConfigDescription is not { } configs)
        {
            return false;
        }

        loadedConfigs = received;

        var first = string.Join(
            ", ",
            configs.Take(10).Select(static config => config?.config).Where(static name => !string.IsNullOrEmpty(name))
        );
        Info(
            $" Batched deserialized. batchedLength='{batchedContent.Length}', configCount='{configs.Length}', maxV='{GetMaxVersion(configs)}', firstConfigs='{first}'."
        );
        return true;
    }

    /// <summary>Waits until the cache has been written.</summary>
    protected override void OnDestroyed() => writing.Wait();

    private static string DescribeException(Exception? error) =>
        error switch
        {
            null => "null",
            AggregateException several => string.Join(
                " | ",
                several.InnerExceptions.Select(static inner => inner.Message)
            ),
            ConfigsDeserializeException unreadable => unreadable.ErrorMessage,
            _ => error.Message,
        };

    private static long GetMaxVersion(IEnumerable<BatchFileEntity?> configs) =>
        configs.Max(static config => config?.v) ?? 0;

    private async Task<bool> LoadSegment(SegmentDto segment, string baseUrl)
    {
        var newest = SkyloomDiskCache.ComputeMaxTimeStamp(segment);
        Info(
            $" Segments computed maxTimeStamp. value='{newest}'. linkedConfigsCount='{segment.linkedConfigs?.Length ?? 0}'."
        );
        var currentEnvironment = environment;
        if (await Frame.OnWorker(() => ReadCachedSegment(segment, currentEnvironment, newest)) is { } cached)
        {
            Take(cached, baseUrl);
            Info($" Loaded configs from disk cache (skip batched download). activeBaseUrl='{baseUrl}'.");
            return true;
        }

        var url = URLBuilder.BuildBatchedConfigsUrl(baseUrl, segment.segmentName);
        Info($" Downloading batched configs. url='{url}'.");
        var request = ConfigContentLoader.LoadContent(url);
        if (!await WaitForResponse(request))
        {
            CacheForNextStart(request, segment).Forget();
            throw new TimeoutException("The content host doesn't respond.");
        }

        var text = await request;
        if (text.Length == 0)
        {
            Warn(" Batched download returned empty content.");
            return false;
        }

        Info($" Batched downloaded. length='{text.Length}'.");
        if (!TryApplyBatchedContent(text))
        {
            return false;
        }

        activeBaseUrl = baseUrl;
        Cache(segment, loadedConfigs!.ConfigDescription!, text.Length);
        return true;
    }

    /// <summary>
    /// Returns the cached settings, or null if they are outdated or damaged. Call this on a worker thread. On the main
    /// thread, each await would only continue in the next frame.
    /// </summary>
    private static async Task<BatchFileEntity[]?> ReadCachedSegment(SegmentDto segment, string environment, long newest)
    {
        var files = new SkyloomDiskCache.CachedFiles();
        var (hasCache, cached) = await SkyloomDiskCache.TryGetCachedMaxTimeStampAsync(environment, segment, files);
        Info($" Cache lookup. hasCache='{hasCache}', cachedMaxTimeStamp='{cached}'.");
        if (!hasCache || cached < newest)
        {
            return null;
        }

        Info(
            " Cache is up-to-date (segmentsMaxTimeStamp <= cachedMaxTimeStamp). Skipping batched download and loading from disk cache."
        );
        var configs = await SkyloomDiskCache.TryLoadConfigsAsync(environment, segment.segmentName, files);
        if (configs == null)
        {
            Warn(" Disk cache was expected to be valid, but failed to load. Falling back to batched download.");
        }

        return configs;
    }

    private void Take(BatchFileEntity[] configs, string? baseUrl)
    {
        loadedConfigs = new() { ConfigDescription = configs };
        activeBaseUrl = baseUrl;
        Info($" Disk cache hit. configCount='{configs.Length}', maxV='{GetMaxVersion(configs)}'.");
    }

    /// <summary>Writes the cache in the background. If that fails, the settings are still used.</summary>
    /// <param name="length">Length of the downloaded document, for the log.</param>
    private void Cache(SegmentDto segment, BatchFileEntity?[] configs, int length)
    {
        Info(
            $" Writing disk cache if newer. newMaxTimeStamp='{GetMaxVersion(configs)}', configCount='{configs.Length}', batchedLength='{length}'."
        );
        var currentEnvironment = environment;

        // Store the downloaded versions. They can differ from those that the backend reports, because a debug link can
        // select another segment.
        var storedSegment = new SegmentDto
        {
            segmentName = segment.segmentName,
            linkedConfigs =
            [
                .. configs
                    .OfType<BatchFileEntity>()
                    .Select(static config => new LinkedConfigVariant
                    {
                        configName = config.config ?? "",
                        variantName = config.variantName ?? "",
                        v = config.v,
                    }),
            ],
        };
        writing = Frame.OnWorker(async () =>
        {
            try
            {
                await SkyloomDiskCache.TryWriteIfNewerAsync(
                    currentEnvironment,
                    storedSegment.segmentName,
                    storedSegment,
                    configs,
                    GetMaxVersion(configs)
                );
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Warn($" Failed to write the disk cache: {exception.Message}");
            }
        });
    }

    private async Task CacheForNextStart(Task<string> request, SegmentDto segment)
    {
        try
        {
            var text = await request;
            if (
                text.Length > 0
                && ContentSerializer.DeserializeBatchedConfigContent(text)?.ConfigDescription is { } configs
            )
            {
                Cache(segment, configs, text.Length);
            }
        }
        catch (Exception exception) when (exception is ConfigsLoadException or ConfigsDeserializeException)
        {
            Warn($" The delayed response is invalid: {exception.GetBaseException().Message}");
        }
    }

    private static void Info(string line) => Log.Info(LogPrefix + line);

    private static void Warn(string line) => Log.Warning(LogPrefix + line);
}
