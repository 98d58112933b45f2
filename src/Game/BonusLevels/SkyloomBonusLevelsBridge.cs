namespace Lexora.BonusLevels.Services;

/// <summary>URLs of the bonus levels, and the player's segment.</summary>
public interface IBonusLevelsConfigBridge
{
    event Action<string>? CreativeSegmentChanged;

    string GetConfigUrl();

    /// <summary>URL of the folder with the levels' archives, with a slash at the end.</summary>
    string GetDlcUrl();

    string GetCreativeSegmentId();
}

/// <summary>The player's progress, and the settings that depend on it.</summary>
public interface IBonusLevelsProgressBridge
{
    int GetCurrentLevel();

    int GetBonusLevelUnlockLevel();

    int GetBonusLevelsPrecacheCount();
}

public interface IUrlProvider
{
    string GetConfigUrl();

    string GetDlcUrl();
}

/// <summary>URLs of the backend environment. Later changes of the environment have no effect.</summary>
public sealed class UrlProvider : IUrlProvider
{
    private const string Production = "prod";

    private string? _configUrl;
    private string? _dlcUrl;

    private static string Environment =>
        DeepLinkController.GetEnvironment() is { Length: > 0 } environment ? environment : Production;

    public string GetConfigUrl() => _configUrl ??= URLBuilder.BuildBaseUrl(Environment);

    public string GetDlcUrl() => _dlcUrl ??= URLBuilder.BuildDlcUrl(Environment);
}

/// <summary>Provides bonus levels with data from the player's save, the settings and the backend.</summary>
public sealed class SkyloomBonusLevelsBridge : IBonusLevelsConfigBridge, IBonusLevelsProgressBridge
{
    private const string BonusLevelPath = "BonusLevels/";
    private const string CreativeSegmentFlag = "creative-segment";
    private const string DefaultSegment = "default";

    private readonly ISegmentInfo? _segmentInfo;
    private readonly IUrlProvider _urlProvider = new UrlProvider();

    public SkyloomBonusLevelsBridge(ISegmentInfo? segmentInfo)
    {
        _segmentInfo = segmentInfo;
        segmentInfo?.FeatureFlagChanged += (flag, value) =>
        {
            if (flag == CreativeSegmentFlag)
            {
                CreativeSegmentChanged?.Invoke(value ?? "");
            }
        };
    }

    public event Action<string>? CreativeSegmentChanged;

    private static GameplaySettings? Settings => ConfigController.Instance.GetConfig<GameplaySettings>();

    public string GetConfigUrl() => _urlProvider.GetConfigUrl();

    public string GetDlcUrl() => _urlProvider.GetDlcUrl() + BonusLevelPath;

    public string GetCreativeSegmentId() => _segmentInfo?.CreativeSegmentName ?? DefaultSegment;

    public int GetCurrentLevel() => SaveManager.CurrentLevel;

    public int GetBonusLevelUnlockLevel() => Settings?.BonusLevelUnlockLevel ?? 0;

    public int GetBonusLevelsPrecacheCount() => Settings?.BonusLevelsPrecacheCount ?? 0;
}
