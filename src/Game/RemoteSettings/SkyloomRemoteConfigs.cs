namespace Vex.RemoteConfigs.Skyloom;

/// <summary>
/// Decides where the settings of the player's segment come from: from the content host, when the backend names other versions than
/// are cached, else from the cache. Also downloads levels.
/// </summary>
public sealed class SkyloomRemoteConfigs : SceneSingleton<SkyloomRemoteConfigs>
{
    private const string LogPrefix = SkyloomDiskCache.LogPrefix;
    private const string DefaultSegmentName = "default";

    /// <summary>Seconds that the player waits for a silent host.</summary>
    private const double ResponseTimeout = 5;

    private Configs<BatchFileEntity>? loadedConfigs;
    private string? activeBaseUrl;
    private ISegmentInfo? segmentInfo;
    private Task writing = Task.CompletedTask;
    private Task overdueRequest = Task.CompletedTask;

    /// <summary>Returns a task that completes when the player has waited long enough for the game to start.</summary>
    public Func<Task> WhenStartupTimedOut { get; set; } = static () => new TaskCompletionSource().Task;

    private static string environment =>
        DeepLinkController.GetEnvironment() is { Length: > 0 } requested ? requested : "prod";

    private string? segmentName => segmentInfo == null ? DefaultSegmentName : segmentInfo.SegmentName;

    /// <summary>Calls one of the two when it is decided.</summary>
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

    /// <summary>The loaded variant for a record's id.</summary>
    public BatchFileEntity? GetConfig(string configName) =>
        loadedConfigs?.ConfigDescription?.FirstOrDefault(config => config?.config == configName);

    /// <summary>The records of which a variant is loaded.</summary>
    public IEnumerable<string?> ConfigNames =>
        loadedConfigs?.ConfigDescription?.Select(static config => config?.config) ?? [];

    /// <summary>Whether the backend names another version of a record than is loaded.</summary>
    public bool IsOutdated(string configName) =>
        segmentInfo?.LinkedConfigs?.FirstOrDefault(link => link?.configName == configName) is { } link
        && link.v != GetConfig(configName)?.v;

    /// <summary>Loads what the backend names by now, while the game runs. As long as that can't be had, what is loaded holds.</summary>
    public async Task<bool> Reload()
    {
        try
        {
            return await TryInitializeWithSkyloomLinkedConfigsAsync(URLBuilder.BuildBaseUrl(environment));
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            Warn($" The settings can't be loaded anew: {DescribeException(exception)}\n{exception}");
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
    /// Whether the host answers while the player still waits. What it has to say later is for the next start. As long as one
    /// request is overdue, nobody waits for another.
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

        Warn(" The content host is silent.");
        return false;
    }

    /// <summary>The versions that the backend names, from the cache or the host.</summary>
    public async Task<bool> TryInitializeWithSkyloomLinkedConfigsAsync(string baseUrl)
    {
        if (segmentInfo!.LinkedConfigs is not { } links)
        {
            Warn(" The backend hasn't told the segment, so the settings of the last one hold.");
            return false;
        }

        return await LoadSegment(new() { segmentName = segmentName, linkedConfigs = links }, baseUrl);
    }

    /// <summary>The versions that the host itself names, for who has no backend to ask.</summary>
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

    /// <summary>The cache as it is, whatever versions there are by now.</summary>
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

    /// <summary>What is shipped with the game, for who wants neither the host nor the cache.</summary>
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

    /// <summary>Takes the text of the content host over. False when it has no variants.</summary>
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

    /// <summary>What is being written still gets to its end.</summary>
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
        var place = environment;
        if (await Frame.OnWorker(() => ReadCachedSegment(segment, place, newest)) is { } cached)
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
            throw new TimeoutException("The content host is silent.");
        }

        var text = await request;
        Info($" Batched downloaded. length='{text.Length}'.");
        if (!TryApplyBatchedContent(text))
        {
            return false;
        }

        activeBaseUrl = baseUrl;
        Cache(segment, loadedConfigs!.ConfigDescription!);
        return true;
    }

    /// <summary>All on one other thread, so that the game waits for it no longer than a frame.</summary>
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
        (loadedConfigs, activeBaseUrl) = (new() { ConfigDescription = configs }, baseUrl);
        Info($" Disk cache hit. configCount='{configs.Length}', maxV='{GetMaxVersion(configs)}'.");
    }

    /// <summary>Nobody waits for it: settings that can't be kept still count.</summary>
    private void Cache(SegmentDto segment, BatchFileEntity?[] configs)
    {
        Info(
            $" Writing disk cache if newer. newMaxTimeStamp='{GetMaxVersion(configs)}', configCount='{configs.Length}'."
        );
        var place = environment;

        // A link can ask for another segment than the one whose versions the backend has told.
        var kept = new SegmentDto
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
                    place,
                    kept.segmentName,
                    kept,
                    configs,
                    GetMaxVersion(configs)
                );
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Warn($" The disk cache can't be written: {exception.Message}");
            }
        });
    }

    private async Task CacheForNextStart(Task<string> request, SegmentDto segment)
    {
        try
        {
            if (ContentSerializer.DeserializeBatchedConfigContent(await request)?.ConfigDescription is { } configs)
            {
                Cache(segment, configs);
            }
        }
        catch (Exception exception) when (exception is ConfigsLoadException or ConfigsDeserializeException)
        {
            Warn($" The late answer is none: {exception.GetBaseException().Message}");
        }
    }

    private static void Info(string line) => Log.Info(LogPrefix + line);

    private static void Warn(string line) => Log.Warning(LogPrefix + line);
}
