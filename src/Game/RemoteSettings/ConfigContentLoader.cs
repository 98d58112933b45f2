/*
 * Fetches a document as text in at most two requests. LoadZippedJsonContent first asks for the
 * given address and, if the host answered with unusable content, asks for the uncompressed
 * variant. Get performs a single request and passes the bytes to the decoder it was given. Callers
 * see failed downloads as ConfigsLoadException.
 */
using System.Text;

namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Downloads documents from the content host, compressed if possible.</summary>
public static class ConfigContentLoader
{
    /// <summary>Timeout of each request in seconds.</summary>
    public const int TIMEOUT = 30;

    private const string GzipExtension = ".gz";
    private const string JsonExtension = ".json";

    /// <exception cref="ConfigsLoadException">The document doesn't exist or the host is unreachable.</exception>
    public static Task<string> LoadContent(string url) => Frame.OnWorker(() => LoadZippedJsonContent(url));

    /// <summary>
    /// Falls back to the uncompressed document if the host responds, but the compressed one is invalid.
    /// </summary>
    public static async Task<string> LoadZippedJsonContent(string url)
    {
        Exception firstError;
        try
        {
            return await Get(url, "Gzip", DecodePossiblyGzipped);
        }
        catch (HttpRequestException error)
        {
            // An answer such as 404 gives "NotFound" and code 404. Without an answer there is no
            // status, so the name of the connection error and code 0 are used.
            var result = error.StatusCode?.ToString() ?? $"{error.HttpRequestError}";
            throw new ConfigsLoadException(url, error.Message, (long?)error.StatusCode ?? 0, result, "Gzip", error);
        }
        catch (OperationCanceledException error)
        {
            throw new ConfigsLoadException(url, error.Message, 0, "Timeout", "Gzip", error);
        }
        catch (Exception error)
        {
            // Damaged gzip data ends up here, and so does the exception that Get throws for an
            // empty response.
            firstError = error;
        }

        try
        {
            // "a/b.gz" becomes "a/b.json".
            var text = await Get(url.Replace(GzipExtension, JsonExtension), "Json", Encoding.UTF8.GetString);
            Log.Info(
                $"[Configurations] Loaded {url[url.LastIndexOf('/')..]}{JsonExtension} as gz loading fallback because of error:\n{firstError.Message}"
            );
            return text;
        }
        catch (Exception error)
        {
            throw new ConfigsLoadException(url, error.Message, -1, "", "Json", error);
        }
    }

    public static string DecodePossiblyGzipped(byte[] bytes)
    {
        // Gzip data starts with the byte 0x1F, so a leading brace or bracket means that the text
        // is already uncompressed.
        if (bytes is [(byte)'{' or (byte)'[', ..])
        {
            return Encoding.UTF8.GetString(bytes);
        }

        using var text = new StreamReader(new MemoryStream(LevelsIO.DecompressGzip(bytes)), Encoding.UTF8);
        return text.ReadToEnd();
    }

    private static async Task<string> Get(string url, string loaderType, Func<byte[], string> decode)
    {
        // One timeout covers both the headers and the body. The fallback gets its own, so a load
        // can take about 60 seconds in total.
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(TIMEOUT));
        using var response = await Web.Client.GetAsync(url, timeout.Token);
        response.EnsureSuccessStatusCode();
        var bytes = await response.Content.ReadAsByteArrayAsync(timeout.Token);
        return bytes.Length > 0
            ? decode(bytes)
            : throw new ConfigsLoadException(
                url,
                "The response is empty",
                (long)response.StatusCode,
                $"{response.StatusCode}",
                loaderType
            );
    }
}
