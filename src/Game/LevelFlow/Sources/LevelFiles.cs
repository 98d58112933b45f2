/*
 * Adds static file methods to LevelsIO, so that callers write
 * LevelsIO.LoadFromStreamingAssetsAsync. Downloads go through Get, which sends the validation
 * headers that Store saved for the same URL and reports an unchanged file as null bytes.
 * FetchWithETagAsync then reads its cached copy; otherwise it replaces the copy first and the
 * headers after it. Errors while loading shipped files or downloading are rethrown as IOException
 * with the path or URL.
 */
using System.Net;

namespace Lexora.Levels;

/// <summary>Reads and downloads level files.</summary>
public static class LevelFiles
{
    /// <summary>
    /// In seconds. Applies to FetchWithETagAsync; DownloadBytesAsync passes no token of its own.
    /// </summary>
    private const double DownloadTimeout = 3;

    extension(LevelsIO)
    {
        /// <summary>Reads a file shipped with the game.</summary>
        public static async Task<byte[]> LoadFromStreamingAssetsAsync(string relativePath)
        {
            try
            {
                // Normalizes the path first: "\a\b" becomes "a/b". A null result is treated as a
                // path that leaves the content folder.
                var path = Files.ResolveInside(Files.ContentFolder, relativePath.Replace('\\', '/').TrimStart('/'))
                    ?? throw new IOException("The path is outside of the content folder");
                return await Frame.OnWorker(() => File.ReadAllBytes(path));
            }
            catch (Exception exception)
            {
                throw new IOException($"StreamingAssets load failed: {relativePath} : {exception.Message}", exception);
            }
        }

        [Unused]
        public static async Task<byte[]> DownloadBytesAsync(string url) =>
            (await Get(url, [], CancellationToken.None)).Bytes!;

        /// <summary>
        /// Downloads a file, or returns the cached copy if the server reports that it hasn't changed.
        /// </summary>
        [Unused]
        public static async Task<byte[]> FetchWithETagAsync(string url, string cachedPath)
        {
            (string Header, string Key)[] conditions = File.Exists(cachedPath)
                ? [("If-None-Match", LevelsIO.EtagKey(url)), ("If-Modified-Since", LevelsIO.LmKey(url))]
                : [];
            using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(DownloadTimeout));
            var (bytes, etag, lastModified) = await Get(url, conditions, timeout.Token);
            // Null bytes require conditions, and those are sent only if the cached file existed,
            // so there is a copy to read.
            if (bytes == null)
            {
                return await Frame.OnWorker(() => File.ReadAllBytes(cachedPath));
            }

            // The file is written before its headers. If the write fails, the old headers still
            // describe the old file; the other way round, the server could confirm content that
            // was never stored.
            await Frame.OnWorker(() => Files.Write(cachedPath, bytes));
            Store(LevelsIO.EtagKey(url), etag);
            Store(LevelsIO.LmKey(url), lastModified);
            KeyValueStore.Current.Flush();
            return bytes;
        }

        public static string EtagKey(string url) => $"levels_manifest_etag::{url}";

        public static string LmKey(string url) => $"levels_manifest_last_modified::{url}";
    }

    /// <summary>Downloads a file with its validation headers. The bytes are null if the file hasn't changed.</summary>
    private static async Task<(byte[]? Bytes, string? Etag, string? LastModified)> Get(
        string url,
        (string Header, string Key)[] conditions,
        CancellationToken token
    )
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, url);
            foreach (var (header, key) in conditions)
            {
                // A header that was never stored is left out. Without any, the request is a plain
                // download.
                if (KeyValueStore.Current.GetText(key) is { Length: > 0 } value)
                {
                    request.Headers.TryAddWithoutValidation(header, value);
                }
            }

            using var response = await Web.Client.SendAsync(request, token);
            // Without conditions, this status falls through to EnsureSuccessStatusCode and throws,
            // so DownloadBytesAsync never gets null bytes.
            if (response.StatusCode == HttpStatusCode.NotModified && conditions.Length > 0)
            {
                return default;
            }

            response.EnsureSuccessStatusCode();
            // Both headers are kept in the form in which they are sent back: the ETag with its
            // quotes, and the date in the HTTP format that "R" produces.
            return (
                await response.Content.ReadAsByteArrayAsync(token),
                response.Headers.ETag?.ToString(),
                response.Content.Headers.LastModified?.ToString("R")
            );
        }
        catch (Exception exception)
        {
            throw new IOException($"Failed to download file from {url}: {exception.Message}", exception);
        }
    }

    /// <summary>Stores a validation header, or deletes the previous one if the server sent none.</summary>
    private static void Store(string key, string? value)
    {
        if (value == null)
        {
            // An old value would describe earlier content, and the next request would compare
            // against the wrong version.
            KeyValueStore.Current.Delete(key);
        }
        else
        {
            KeyValueStore.Current.Set(key, value);
        }
    }
}
