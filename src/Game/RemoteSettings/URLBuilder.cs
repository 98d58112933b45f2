/*
 * Composes the content host's addresses for settings, segments, level ranges and downloadable
 * content. The environment name picks the domain and path, and the configured app id completes the
 * base URL. BuildBatchedConfigsUrl and BuildSegmentsFileUrl append to a base URL that the caller
 * has already built, while the level and DLC builders start from the environment. Settings are
 * looked up on each access, so a URL reflects the config in force when it is built.
 */
namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Builds the URLs of the content host.</summary>
public static class URLBuilder
{
    public const string ConfigsPath = "configs";
    public const string DlcPath = "dlc";

    private const string Production = "prod";

    public static string BaseUrlProd => $"https://{Settings.host}/v1";

    public static string BaseUrlDev => $"https://{Settings.devHost}/v1";

    public static string appId => Settings.appId;

    private static ContentHostSettings Settings => ConfigController.Instance.GetConfig<ContentHostSettings>();

    public static string BuildDomain(string environment) => environment == Production ? BaseUrlProd : BaseUrlDev;

    /// <summary>
    /// Only the exact, case-sensitive name "prod" gets the plain folder. For example, "dev" gives
    /// "configs-dev".
    /// </summary>
    public static string BuildConfigsPath(string environment) =>
        environment == Production ? ConfigsPath : $"{ConfigsPath}-{Escape(environment)}";

    public static string BuildBaseUrl(string environment) =>
        LogUrl(
            nameof(BuildBaseUrl),
            $"{BuildDomain(environment)}/{BuildConfigsPath(environment)}/{Escape(appId)}/{Escape(environment)}"
        );

    /// <summary>URL of the document that contains all settings of a segment.</summary>
    public static string BuildBatchedConfigsUrl(string baseUrl, string? segmentName) =>
        $"{baseUrl}/batched/{Escape(segmentName)}.gz";

    public static string BuildSegmentsFileUrl(string baseUrl) => $"{baseUrl}/segments.gz";

    /// <summary>URL of a range of levels in a collection.</summary>
    public static string BuildLevelCollectionUrl(string environment, string collection, int startLevel, int endLevel)
    {
        // Escapes the parts one by one so that the slashes stay separators: "a b/c" becomes
        // "a%20b/c".
        var path = string.Join('/', collection.Split('/').Select(Escape));
        // The escaped query reads [start:end], with the start lowered by one and kept at 0 or
        // above: levels 1 to 50 give [0:50].
        return LogUrl(
            nameof(BuildLevelCollectionUrl),
            $"{BuildBaseUrl(environment)}/{path}.gz?q=%5B{Math.Max(0, startLevel - 1)}%3A{endLevel}%5D"
        );
    }

    public static string BuildDlcPath(string environment) => $"{DlcPath}-{Escape(environment)}";

    /// <summary>URL of the folder with downloadable content. Ends with a slash.</summary>
    public static string BuildDlcUrl(string environment) =>
        LogUrl(nameof(BuildDlcUrl), $"{BuildDomain(environment)}/{BuildDlcPath(environment)}/{Escape(appId)}/");

    /// <summary>
    /// EscapeDataString throws on null, so a missing name is treated as empty text.
    /// </summary>
    private static string Escape(string? part) => Uri.EscapeDataString(part ?? "");

    private static string LogUrl(string name, string url)
    {
        Log.Info($"{SkyloomDiskCache.LogPrefix} {name}: {url}");
        return url;
    }
}
