namespace EmberwickGames.Ads;

/// <summary>IDs of the app at the ad services, from content/adModule.</summary>
public sealed class AdModuleSetupSettings
{
    public string cmpRulesetId = "";
    public string applovinSdkKey = "";
    public PlatformValue<string> adMobAppId = new();
    public PlatformValue<string> ironSourceAppId = new();
    public PlatformValue<AmazonPlatform> amazon = new();

    public static AdModuleSetupSettings Instance => field ??= ContentFile.Read<AdModuleSetupSettings>() ?? new();

    public string CmpRulesetId => cmpRulesetId;

    public string ApplovinSdkKey => applovinSdkKey;

    public string? AdMobAppId => adMobAppId.Current;

    public string? IronSourceAppId => ironSourceAppId.Current;

    public AmazonPlatform? Amazon => amazon.Current;

    public sealed class PlatformValue<T>
    {
        public T? android;
        public T? ios;

        public T? Current => android;
    }

    public sealed class AmazonPlatform
    {
        public string appId = "";
        public string bannerAdId = "";
        public string interstitialAdId = "";
        public string rewardedAdId = "";
    }
}

/// <summary>The module's version, from content/adModule.</summary>
public sealed class PackageInfo
{
    public string version = "";

    public string Version => version;
}

/// <summary>
/// Reads the module's JSON files in content/adModule. Each file is named after the type of its record.
/// </summary>
internal static class ContentFile
{
    /// <summary>Reads the file for this type of record. Returns null if the file doesn't exist.</summary>
    public static T? Read<T>()
        where T : class, new()
    {
        var path = Path.Combine(Files.ContentFolder, "adModule", $"{typeof(T).Name}.json");
        if (!File.Exists(path))
        {
            return null;
        }

        var record = new T();
        JsonRecord.Fill(record, File.ReadAllText(path));
        return record;
    }
}
