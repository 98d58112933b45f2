namespace PlayableLevel.Infrastructure.Cache;

/// <summary>Downloads mini-games and keeps them on disk, each unpacked into its own folder.</summary>
public interface IPlayableLevelCache
{
    event Action<string?>? PrepareStarted;

    event Action<CachePrepareOutcome>? PrepareSucceeded;

    event Action<CachePrepareOutcome>? PrepareFailed;

    /// <summary>
    /// Makes sure that the latest version of a level is installed. If the host can't be reached, the installed version
    /// is used.
    /// </summary>
    /// <param name="progress">Receives the downloaded part of the archive, from 0 to 1.</param>
    Task<CacheResult> PrepareLevelAsync(
        CacheRequest? request,
        IProgress<float>? progress = null,
        CancellationToken cancellationToken = default
    );

    bool TryGetLocalIndexPath(
        string levelId,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out string? absoluteIndexHtmlPath
    );

    /// <summary>Deletes all levels that aren't pinned.</summary>
    void Clear();

    /// <summary>Marks a level as just used, so that less recently used levels are deleted first.</summary>
    void Touch(string levelId);

    /// <summary>Protects a level from being deleted.</summary>
    void Pin(string levelId);

    void Unpin(string levelId);
}

public interface ICacheSettings
{
    int MaxCachedLevels { get; }
}

public interface IPlayableLevelCacheServiceFactory
{
    IPlayableLevelCache Create(ICacheSettings settings);
}

/// <param name="Path">URL of the folder that contains the level's archive and hash, with a slash at the end.</param>
public sealed record CacheRequest(string? LevelId, string? Path);

public enum CacheResultStatus
{
    Success,
    NetworkError,
    ChecksumMismatch,
    ExtractionFailed,
    DiskFull,
    Cancelled,
    InvalidRequest,
}

/// <summary>The result of preparing a level.</summary>
public sealed class CacheResult
{
    private CacheResult() { }

    public CacheResultStatus Status { get; private init; }

    public string? LocalIndexHtmlPath { get; private init; }

    public string? ErrorMessage { get; private init; }

    public Exception? Exception { get; private init; }

    public static CacheResult Ok(string localIndexHtmlPath) => new() { LocalIndexHtmlPath = localIndexHtmlPath };

    public static CacheResult Failure(CacheResultStatus status, string message, Exception? exception = null) =>
        new()
        {
            Status = status,
            ErrorMessage = message,
            Exception = exception,
        };
}

/// <param name="WasAlreadyCached">Whether the installed copy could be used without waiting for a download.</param>
public readonly record struct CachePrepareOutcome(string? LevelId, bool WasAlreadyCached, CacheResult Result);

/// <summary>A file couldn't be downloaded.</summary>
public sealed class CacheDownloadException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>A downloaded file doesn't match its hash.</summary>
public sealed class ChecksumMismatchException(string expectedSha256, string actualSha256)
    : Exception($"Checksum mismatch. Expected '{expectedSha256}', got '{actualSha256}'.")
{
    public string ExpectedSha256 => expectedSha256;

    public string ActualSha256 => actualSha256;
}

/// <summary>An archive couldn't be unpacked.</summary>
public sealed class ExtractionException(string message, Exception? inner = null) : Exception(message, inner);
