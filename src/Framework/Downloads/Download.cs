using System.Text;

namespace Vex.Downloads;

/// <summary>
/// Brings files from a host to this machine, over https or from a host in the game. Nothing that comes grows past what its asker
/// expects, and what breaks off leaves nothing behind.
/// </summary>
public static class Download
{
    /// <summary>Far more than any text that is asked for here, such as a hash.</summary>
    private const int MaxTextSize = 64 * 1024;

    private const int BlockSize = 80 * 1024;

    /// <summary>How long the next piece may take. A large file has all the time that it needs.</summary>
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromSeconds(30);

    /// <summary>A short text, without the white space around it.</summary>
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

    /// <summary>Writes an answer into a file, in place of an earlier one.</summary>
    /// <param name="largest">The most bytes that it may have.</param>
    /// <param name="progress">Is told the part that is there, from 0 to 1, when the host says how much comes.</param>
    public static Task ToFile(
        string address,
        string path,
        long largest,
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
                    await Copy(address, file, largest, progress, token);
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
        long largest,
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
            if (expected > largest)
            {
                throw TooLarge(largest);
            }

            await using var answer = await response.Content.ReadAsStreamAsync(timeout.Token);
            var block = new byte[BlockSize];
            for (
                long sum = 0;
                await Read(answer, block, timeout.Token) is > 0 and var count;
                timeout.CancelAfter(ReadTimeout)
            )
            {
                sum += count;
                if (sum > largest)
                {
                    throw TooLarge(largest);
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
            throw new TimeoutException($"Nothing has come for {ReadTimeout.TotalSeconds} seconds");
        }
    }

    /// <summary>What breaks off is a fault of the way to the host, unlike a disk that can't be written.</summary>
    private static async Task<int> Read(Stream answer, Memory<byte> block, CancellationToken token)
    {
        try
        {
            return await answer.ReadAsync(block, token);
        }
        catch (IOException exception)
        {
            throw new HttpRequestException("The answer has broken off", exception);
        }
    }

    private static Uri ParseHttpsUri(string address)
    {
        var place = new Uri(address);
        return place.Scheme == Uri.UriSchemeHttps
            ? place
            : throw new InvalidDataException($"'{place.Scheme}' is no safe way to a host");
    }

    private static InvalidDataException TooLarge(long largest) => new($"It has more than {largest} bytes");
}
