using System.Security.Cryptography;
using System.Text;

namespace Vex.Core.Utils;

/// <summary>Files from the web that are kept for a while.</summary>
public static class FileDownload
{
    private const long MaxSize = 64 * 1024 * 1024;
    private const string PartialSuffix = ".part";

    /// <summary>Gives the file from the folder while it is young enough, else downloads it. A failure leaves an older one as it was.</summary>
    /// <exception cref="DirectoryNotFoundException">The folder is not there.</exception>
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
            ?? throw new ArgumentException("The address names no file.", nameof(url));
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

    /// <summary>Downloads a picture. It keeps its own size, whatever is asked for.</summary>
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

    /// <summary>Gives a packed folder of a host, which is downloaded once for each version.</summary>
    /// <param name="url">The archive, beside which its hash lies.</param>
    /// <param name="cacheSpan">Changes nothing: the version alone tells whether the copy still serves.</param>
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
        catch (Exception exception) when (exception is HttpRequestException or TimeoutException or InvalidDataException)
        {
            return new(false, null);
        }
    }

    /// <summary>Whether a file is at most this old.</summary>
    public static bool IsCacheValid(string path, TimeSpan cacheSpan) =>
        Clock.UtcNow - File.GetLastWriteTimeUtc(path) <= cacheSpan;

    /// <summary>The last part of an address as one plain file name on every system.</summary>
    private static string FileNameFrom(string url)
    {
        var name = Uri.UnescapeDataString(url.Split('?', '#')[0].Split('/')[^1]);
        return string.Concat(
            name.Select(static sign => char.IsControl(sign) || @"\/:*?""<>|".Contains(sign) ? '_' : sign)
        );
    }

    /// <param name="Path">The file, or nothing after a failure.</param>
    public readonly record struct FileDownloadResponse(bool Result, string Path)
    {
        internal static readonly FileDownloadResponse Failed = new(false, "");
    }

    /// <param name="AssetBundle">The folder with its files.</param>
    public readonly record struct AssetBundleDownloadResponse(bool Result, string? AssetBundle);

    public readonly record struct Texture2DDownloadResponse(bool Result, SKImage? Texture);
}
