using System.Text;

namespace Vex.Downloads;

/// <summary>
/// Downloads files via HTTPS or from a host inside the game. Limits the size of responses. Failed downloads leave no
/// file behind.
/// </summary>
public static class Download
{
    /// <summary>Max size of a downloaded text, such as a hash, in bytes.</summary>
    private const int MaxTextSize = 64 * 1024;

    private const int BlockSize = 80 * 1024;

    /// <summary>Timeout for each chunk, not for the whole download.</summary>
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromSeconds(30);

    /// <summary>Downloads a short text and trims it.</summary>
    public static Task<string> Text(string address, CancellationToken token = default) =>
        Frame.OnWorker(
            async () =>
            {
                using var text = new MemoryStream();
                await Copy(address, text, MaxTextSize, null, token);
                return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length).Trim();
            },
            token
        );

    /// <summary>Downloads a file and replaces an existing one.</summary>
    /// <param name="maxSize">Max size in bytes.</param>
    /// <param name="progress">Receives the progress from 0 to 1, if the host reports the size.</param>
    public static Task ToFile(
        string address,
        string path,
        long maxSize,
        IProgress<float>? progress = null,
        CancellationToken token = default
    ) =>
        Frame.OnWorker(
            async () =>
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                try
                {
                    using var file = File.Create(path);
                    await Copy(address, file, maxSize, progress, token);
                }
                catch
                {
                    File.Delete(path);
                    throw;
                }
            },
            token
        );

    private static async Task Copy(
        string address,
        Stream target,
        long maxSize,
        IProgress<float>? progress,
        CancellationToken token
    )
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            timeout.CancelAfter(ReadTimeout);
            using var response = await Web.Client.GetAsync(
                ParseHttpsUri(address),
                HttpCompletionOption.ResponseHeadersRead,
                timeout.Token
            );
            response.EnsureSuccessStatusCode();
            var expected = response.Content.Headers.ContentLength;
            if (expected > maxSize)
            {
                throw TooLarge(maxSize);
            }

            await using var content = await response.Content.ReadAsStreamAsync(timeout.Token);
            var block = new byte[BlockSize];
            for (
                long sum = 0;
                await Read(content, block, timeout.Token) is > 0 and var count;
                timeout.CancelAfter(ReadTimeout)
            )
            {
                sum += count;
                if (sum > maxSize)
                {
                    throw TooLarge(maxSize);
                }

                target.Write(block, 0, count);
                if (expected > 0)
                {
                    progress?.Report((float)sum / expected.Value);
                }
            }
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested)
        {
            throw new TimeoutException($"No data received for {ReadTimeout.TotalSeconds} seconds");
        }
    }

    /// <summary>
    /// Reads a chunk. Reports an interrupted connection as a network error, to distinguish it from disk errors.
    /// </summary>
    private static async Task<int> Read(Stream content, Memory<byte> block, CancellationToken token)
    {
        try
        {
            return await content.ReadAsync(block, token);
        }
        catch (IOException exception)
        {
            throw new HttpRequestException("The connection was interrupted", exception);
        }
    }

    private static Uri ParseHttpsUri(string address)
    {
        var uri = new Uri(address);
        return uri.Scheme == Uri.UriSchemeHttps
            ? uri
            : throw new InvalidDataException($"Downloads require HTTPS, not '{uri.Scheme}'");
    }

    private static InvalidDataException TooLarge(long maxSize) => new($"The response is larger than {maxSize} bytes");
}
