namespace Lexora.BonusLevels.Services;

/// <summary>Where the bonus levels are, and whose they are.</summary>
public interface IBonusLevelsConfigBridge
{
    event Action<string>? CreativeSegmentChanged;

    string GetConfigUrl();

    /// <summary>The folder of the archives. It ends with a slash.</summary>
    string GetDlcUrl();

    string GetCreativeSegmentId();
}

/// <summary>How far the player is, and what that means for bonus levels.</summary>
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

/// <summary>The addresses of the environment that the game had when it first asked.</summary>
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

/// <summary>Tells the bonus levels of the player, as save, settings and backend know him.</summary>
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
