namespace PlayableLevel.Feature.Cache;

public interface IDownloader
{
    Task DownloadToFileAsync(
        string url,
        string destinationPath,
        IProgress<float>? progress,
        CancellationToken cancellationToken
    );

    Task<string> DownloadTextAsync(string url, CancellationToken cancellationToken);
}

public interface IChecksumCalculator
{
    Task<string> ComputeSha256HexAsync(string filePath, CancellationToken cancellationToken);
}

public interface IZipExtractor
{
    Task ExtractAsync(string zipPath, string destinationDirectory, CancellationToken cancellationToken);
}

/// <summary>Downloads files and includes the URL in every error.</summary>
public sealed class Downloader : IDownloader
{
    /// <summary>Max size of a level's archive, both packed and unpacked.</summary>
    public const long MaxArchiveBytes = 64 * 1024 * 1024;

    public async Task DownloadToFileAsync(
        string url,
        string destinationPath,
        IProgress<float>? progress,
        CancellationToken cancellationToken
    ) => await WrapErrors(url, async () =>
        {
            await Download.ToFile(url, destinationPath, MaxArchiveBytes, progress, cancellationToken);
            return "";
        });

    public Task<string> DownloadTextAsync(string url, CancellationToken cancellationToken) =>
        WrapErrors(url, () => Download.Text(url, cancellationToken));

    private static async Task<string> WrapErrors(string url, Func<Task<string>> download)
    {
        try
        {
            return await download();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new CacheDownloadException($"Failed to download '{url}': {exception.Message}", exception);
        }
    }
}

public sealed class Sha256ChecksumCalculator : IChecksumCalculator
{
    public Task<string> ComputeSha256HexAsync(string filePath, CancellationToken cancellationToken) =>
        Frame.OnWorker(() => Archive.Hash(filePath), cancellationToken);
}

public sealed class ZipExtractor : IZipExtractor
{
    public Task ExtractAsync(string zipPath, string destinationDirectory, CancellationToken cancellationToken) =>
        Frame.OnWorker(
            () =>
            {
                try
                {
                    Archive.Unpack(zipPath, destinationDirectory, Downloader.MaxArchiveBytes, cancellationToken);
                }
                catch (Exception exception) when (exception is not OperationCanceledException)
                {
                    throw new ExtractionException(exception.Message, exception.InnerException ?? exception);
                }
            },
            cancellationToken
        );
}
