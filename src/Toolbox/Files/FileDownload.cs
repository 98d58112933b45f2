using System.Security.Cryptography;
using System.Text;

namespace Vex.Core.Utils;

/// <summary>Downloads files and caches them for a given time.</summary>
public static class FileDownload
{
    private const long MaxSize = 64 * 1024 * 1024;
    private const string PartialSuffix = ".part";

    /// <summary>
    /// Returns the cached file if it isn't too old. Otherwise downloads it. If the download fails, the old file is
    /// kept.
    /// </summary>
    /// <exception cref="DirectoryNotFoundException">The folder doesn't exist.</exception>
    public static async Task<FileDownloadResponse> DownloadFile(
        string saveFolder,
        string? url,
        TimeSpan cacheSpan = default
    )
    {
        if (string.IsNullOrEmpty(url))
        {
            return FileDownloadResponse.Failed;
        }

        var path = Files.ResolveInside(saveFolder, FileNameFrom(url))
            ?? throw new ArgumentException("The URL contains no file name.", nameof(url));
        if (File.Exists(path) && IsCacheValid(path, cacheSpan))
        {
            return new(true, path);
        }

        if (!Directory.Exists(saveFolder))
        {
            throw new DirectoryNotFoundException(saveFolder);
        }

        try
        {
            await Download.ToFile(url, path + PartialSuffix, MaxSize);
        }
        catch (Exception exception) when (exception is HttpRequestException or TimeoutException or InvalidDataException)
        {
            return FileDownloadResponse.Failed;
        }

        File.Move(path + PartialSuffix, path, overwrite: true);
        File.SetLastWriteTimeUtc(path, Clock.UtcNow);
        return new(true, path);
    }

    /// <summary>Downloads an image. The requested size is ignored.</summary>
    public static async Task<Texture2DDownloadResponse> DownloadFile(
        string saveFolder,
        string? url,
        int width,
        int height,
        TimeSpan cacheSpan = default
    )
    {
        var file = await DownloadFile(saveFolder, url, cacheSpan);
        if (!file.Result)
        {
            return new(false, null);
        }

        try
        {
            using var picture = PictureFile.Read(await File.ReadAllBytesAsync(file.Path));
            return new(true, SKImage.FromBitmap(picture));
        }
        catch (InvalidDataException)
        {
            return new(false, null);
        }
    }

    /// <summary>Returns the unpacked content of a remote archive. Each version is only downloaded once.</summary>
    /// <param name="url">Address of the archive. The hash file must be next to it.</param>
    /// <param name="cacheSpan">Ignored. Only the version determines whether the cached copy is used.</param>
    public static async Task<AssetBundleDownloadResponse> DownloadAssetBundle(
        string? url,
        uint version,
        TimeSpan cacheSpan = default
    )
    {
        if (string.IsNullOrEmpty(url))
        {
            return new(false, null);
        }

        var address = url.EndsWith(Archive.Extension, StringComparison.Ordinal)
            ? url[..^Archive.Extension.Length]
            : url;
        var name = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)));
        var bundle = new HostedFolder(address, Path.Combine(Files.DataFolder, "bundles", name, $"{version}"));
        try
        {
            return new(true, bundle.LatestLocalCopy ?? await bundle.Get());
        }
        catch (Exception exception)
            when (exception is HttpRequestException or TimeoutException or InvalidDataException or IOException)
        {
            return new(false, null);
        }
    }

    /// <summary>Whether the cached file is recent enough to be used.</summary>
    public static bool IsCacheValid(string path, TimeSpan cacheSpan) =>
        Clock.UtcNow - File.GetLastWriteTimeUtc(path) <= cacheSpan;

    /// <summary>Converts the last part of a URL to a file name that is valid on all systems.</summary>
    private static string FileNameFrom(string url)
    {
        var name = Uri.UnescapeDataString(url.Split('?', '#')[0].Split('/')[^1]);
        return string.Concat(
            name.Select(static character =>
                char.IsControl(character) || @"\/:*?""<>|".Contains(character) ? '_' : character
            )
        );
    }

    /// <param name="Path">Path of the file; empty after a failure.</param>
    public readonly record struct FileDownloadResponse(bool Result, string Path)
    {
        internal static readonly FileDownloadResponse Failed = new(false, "");
    }

    /// <param name="AssetBundle">Folder with the unpacked files; null after a failure.</param>
    public readonly record struct AssetBundleDownloadResponse(bool Result, string? AssetBundle);

    public readonly record struct Texture2DDownloadResponse(bool Result, SKImage? Texture);
}
