/*
 * Loads the bonus level collection for the player's current segment and answers which levels come
 * next, leaving consumed ones to the check of consumptionStore. Initialize starts InitializeAsync,
 * which runs Load and then the action that Load returns, so events are raised only after the
 * loading flag is reset. Load resolves the URL, downloads and parses the content, and falls back
 * to the copy on disk if either step fails. The collection and its URL are replaced together,
 * which lets NeedsReloadForCurrentCreativeSegment detect a change by comparing URLs. Subscribe to
 * the events before calling Initialize, as a failure can be reported before it returns.
 */
using System.Security.Cryptography;
using System.Text;

namespace Lexora.BonusLevels.Services;

public interface IBonusLevelsConfigProvider
{
    event Action? OnInitialized;

    event Action? OnFailedToInitialize;

    event Action? OnDownloadStarted;

    /// <summary>
    /// Raised when a collection is available. The argument is true if it comes from the cache because the download
    /// failed.
    /// </summary>
    event Action<bool>? OnDownloadSucceeded;

    event Action<BonusLevelsCollectionDownloadFailure>? OnDownloadFailed;

    bool IsInitialized { get; }

    /// <summary>Whether the player's segment uses a different collection than the loaded one.</summary>
    bool NeedsReloadForCurrentCreativeSegment();

    /// <summary>Starts loading the collection of bonus levels. Events report whether that has succeeded.</summary>
    void Initialize();

    BonusLevelData? GetNextBonusLevel(int mainLevelIndex);

    List<BonusLevelData> GetUpcomingBonusLevels(int mainLevelIndex, int count);
}

/// <summary>
/// SegmentationNotFound arises before any download. The other two are reported only if there is no
/// cached copy to fall back on either.
/// </summary>
public enum BonusLevelsCollectionDownloadFailureReason
{
    SegmentationNotFound,
    NetworkError,
    InvalidContent,
}

public readonly record struct BonusLevelsCollectionDownloadFailure(
    BonusLevelsCollectionDownloadFailureReason Reason,
    string Message
);

/// <summary>
/// Downloads the collection of bonus levels that the settings assign to the player's creative segment, a feature flag
/// of the backend. The last valid download is cached and used if a new one fails or is invalid.
/// </summary>
public sealed class BonusLevelsConfigProvider(
    IBonusLevelsConfigBridge configBridge,
    IBonusLevelConsumptionStore consumptionStore
) : IBonusLevelsConfigProvider
{
    private const string LogPrefix = "[BonusLevelsConfigProvider]";
    private const string CacheFolderName = "bonus_levels_collection_cache";

    /// <summary>
    /// Kept while another load runs and when a download fails. It is reset to null only when the
    /// segment has no collection.
    /// </summary>
    private BonusLevelsCollection? _bonusLevels;
    /// <summary>
    /// The URL that _bonusLevels belongs to, or null while there is no collection.
    /// </summary>
    private string? _collectionUrl;
    private bool _isLoading;

    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    [Unused]
    public event Action? OnDownloadStarted;

    [Unused]
    public event Action<bool>? OnDownloadSucceeded;

    [Unused]
    public event Action<BonusLevelsCollectionDownloadFailure>? OnDownloadFailed;

    public bool IsInitialized => _bonusLevels != null;

    /// <summary>
    /// Resolves the URL anew on each call. Two segments with the same collection give equal URLs
    /// and need no reload, and neither does a segment without a collection once the old one is
    /// dropped, as null equals null.
    /// </summary>
    public bool NeedsReloadForCurrentCreativeSegment() => ResolveCollectionUrl() != _collectionUrl;

    public void Initialize() => InitializeAsync().Forget();

    public BonusLevelData? GetNextBonusLevel(int mainLevelIndex) =>
        _bonusLevels?.GetNextBonusLevel(mainLevelIndex, consumptionStore.IsConsumed);

    /// <summary>
    /// Returns an empty list, not null, before a collection is loaded.
    /// </summary>
    public List<BonusLevelData> GetUpcomingBonusLevels(int mainLevelIndex, int count) =>
        _bonusLevels?.GetUpcomingBonusLevels(mainLevelIndex, count, consumptionStore.IsConsumed) ?? [];

    /// <summary>
    /// The hash turns the URL into a file name of fixed length without path separators. As each URL
    /// has its own name, the fallback can't pick up another segment's collection.
    /// </summary>
    private static string GetCachePath(string url) =>
        Path.Combine(
            Files.DataFolder,
            CacheFolderName,
            Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(url))) + ".content"
        );

    private async Task InitializeAsync()
    {
        // An ignored request raises no events of its own. Its caller hears the result of the load
        // that is already running.
        if (_isLoading)
        {
            Log.Info($"{LogPrefix} Load already in progress - ignoring the request.");
            return;
        }

        _isLoading = true;
        Action notify;
        try
        {
            notify = await Load();
        }
        catch (Exception exception)
        {
            // An unexpected exception becomes an ordinary failure, so that observers still get an
            // answer. Without a failure value, OnDownloadFailed isn't raised.
            notify = () => Fail($"Failed to initialize: {exception.WithStackTrace()}");
        }

        // Reset this first, because a handler may start the next load.
        _isLoading = false;
        try
        {
            notify();
        }
        catch (Exception exception)
        {
            Log.Warning($"{LogPrefix} Failed to initialize: {exception.WithStackTrace()}");
            // Reached when a handler throws, so this event can follow a successful load.
            // IsInitialized tells whether there is a collection.
            OnFailedToInitialize?.Invoke();
        }
    }

    /// <returns>An action that raises the events that report the result.</returns>
    private async Task<Action> Load()
    {
        var segmentId = configBridge.GetCreativeSegmentId();
        if (ResolveCollectionUrl() is not { } url)
        {
            var message = $"No bonus level segmentation found for creative segment '{segmentId}'.";
            // Drops the previous collection, unlike a failed download, because it belongs to a
            // segment that the player is no longer in.
            _bonusLevels = null;
            _collectionUrl = null;
            return () => Fail(message, new(BonusLevelsCollectionDownloadFailureReason.SegmentationNotFound, message));
        }

        Log.Info($"{LogPrefix} Fetching bonus level collection. url='{url}'.");
        OnDownloadStarted?.Invoke();
        string content;
        List<BonusLevelData> levels;
        var servedFromStaleCache = false;
        try
        {
            // Parsing is inside the try block too, so that invalid content leads to the cached
            // copy just as a network error does.
            content = await ConfigContentLoader.LoadContent(url);
            levels = Parse(content);
        }
        catch (Exception exception)
        {
            content = "";
            if (
                await Frame.OnWorker(() =>
                    Files.Read(GetCachePath(url), static bytes => Parse(Encoding.UTF8.GetString(bytes)))
                )
                is not { } cached
            )
            {
                // A JsonException means that the content arrived but couldn't be parsed; anything
                // else counts as a network error. Returning here leaves _bonusLevels and
                // _collectionUrl as they were.
                var (action, reason) =
                    exception is JsonException
                        ? ("parse", BonusLevelsCollectionDownloadFailureReason.InvalidContent)
                        : ("fetch", BonusLevelsCollectionDownloadFailureReason.NetworkError);
                return () =>
                    Fail(
                        $"Failed to {action} bonus level collection: {exception.WithStackTrace()}",
                        new(reason, exception.Message)
                    );
            }

            Log.Warning(
                $"{LogPrefix} Failed to fetch '{url}': {exception.Message}. Falling back to cached copy.\n{exception}"
            );
            levels = cached;
            servedFromStaleCache = true;
        }

        // Only content that Parse has accepted gets here, so an invalid download can't overwrite
        // the last valid copy.
        if (!servedFromStaleCache)
        {
            await Frame.OnWorker(() => CacheCollection(url, content));
        }

        // Both fields are set without an await in between and before the events, so handlers see a
        // matching pair. If the segment has changed during the download, the URL is still the one
        // loaded, and the next comparison shows the difference.
        _bonusLevels = new(levels);
        _collectionUrl = url;
        Log.Info(
            $"{LogPrefix} Initialized. bonusLevelsCount='{_bonusLevels.Count}', servedFromStaleCache='{servedFromStaleCache}'."
        );
        return () =>
        {
            OnDownloadSucceeded?.Invoke(servedFromStaleCache);
            OnInitialized?.Invoke();
        };
    }

    /// <exception cref="JsonException">The content is invalid or truncated.</exception>
    private static List<BonusLevelData> Parse(string content) =>
        [
            .. (
                JsonRecord.Read<BonusLevelData?[]>(content)
                ?? throw new JsonException("Deserialized bonus levels content was null.")
            ).OfType<BonusLevelData>(),
        ];

    /// <summary>Caches a collection and deletes older ones. A write error is only logged.</summary>
    private static void CacheCollection(string url, string content)
    {
        try
        {
            var path = GetCachePath(url);
            // Written before the others are deleted, so that a failed write leaves the older
            // copies alone. Afterwards one collection remains: once B is cached, A has no fallback
            // until it is downloaded again.
            Files.Write(path, Encoding.UTF8.GetBytes(content));
            Array.ForEach(Directory.GetFiles(Path.GetDirectoryName(path)!), file =>
            {
                if (file != path)
                {
                    DeleteStale(file);
                }
            });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{LogPrefix} The collection can't be cached: {exception.Message}");
        }
    }

    /// <summary>
    /// Catches errors for each file, so that one that can't be deleted doesn't keep the rest from
    /// being removed.
    /// </summary>
    private static void DeleteStale(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{LogPrefix} Failed to delete stale cached collection '{file}': {exception.Message}");
        }
    }

    /// <summary>
    /// Raises OnDownloadFailed first if details are given, and OnFailedToInitialize in either case.
    /// </summary>
    private void Fail(string message, BonusLevelsCollectionDownloadFailure? failure = null)
    {
        Log.Warning($"{LogPrefix} {message}");
        if (failure != null)
        {
            OnDownloadFailed?.Invoke(failure.Value);
        }

        OnFailedToInitialize?.Invoke();
    }

    /// <summary>
    /// A base URL "base" and a collection path "sets/a" give "base/sets/a.gz". The result is null
    /// if the settings aren't available or don't list the segment.
    /// </summary>
    private string? ResolveCollectionUrl() =>
        ConfigController
            .Instance.GetConfig<CreativeSegmentsCollection>()
            ?.GetBonusLevelSegmentation(configBridge.GetCreativeSegmentId())
            is { } segmentation
            ? $"{configBridge.GetConfigUrl()}/{segmentation.BonusLevelCollectionUrl}.gz"
            : null;
}
