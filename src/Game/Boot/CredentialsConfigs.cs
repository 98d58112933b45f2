namespace Lexora.Configs;

/// <summary>
/// IDs and keys of external services. The shipped file only contains placeholders. The real values come from a local
/// settings file or the environment, and must never be logged.
/// </summary>
public sealed class CredentialsConfigs : AbstractConfig
{
    public bool IsTestUser;

    [Unused]
    public FacebookCredentials Facebook = new();

    public AmplitudeCredentials Amplitude = new();
    public ApplovinCredentials Applovin = new();
    public AmazonCredentials Amazon = new();
    public GoogleAdMobCredentials GoogleAdMob = new();

    [Unused]
    public OneSignalCredentials OneSignal = new();

    public SkyloomCredentials Skyloom = new();
    public UserCentricCredentials UserCentric = new();
    public AppsFlyerCredentials AppsFlyer = new();
    public IronSourceCredentials IronSource = new();
    public EmberwickCredentials Emberwick = new();

    [Unused]
    public string FirebaseJson = "";

    public CredentialsConfigs()
    {
        _ConfigID = "Android";
        _IsRemote = false;
    }
}
