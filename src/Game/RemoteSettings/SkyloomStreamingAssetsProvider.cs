namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Reads the settings that are shipped with the game, in the format of the content host.</summary>
public static class SkyloomStreamingAssetsProvider
{
    /// <summary>Returns the settings as JSON; null if there are none. All segments use the same settings.</summary>
    public static async Task<string?> TryLoadBatchedContentAsync(string? segmentName)
    {
        var path = Path.Combine(Files.ContentFolder, "configs", "default.json");
        Log.Info($"{SkyloomDiskCache.LogPrefix} StreamingAssets load. path='file://{path.Replace('\\', '/')}'.");
        try
        {
            var text = await Frame.OnWorker(() => File.ReadAllText(path));
            Log.Info($"{SkyloomDiskCache.LogPrefix} StreamingAssets load success. length='{text.Length}'.");
            return text.Length > 0 ? text : null;
        }
        catch (IOException exception)
        {
            Log.Warning(
                $"{SkyloomDiskCache.LogPrefix} StreamingAssets load failed. result='{exception.GetType().Name}', error='{exception.Message}'."
            );
            return null;
        }
    }
}
