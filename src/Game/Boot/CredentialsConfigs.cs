namespace Lexora.Configs;

/// <summary>
/// The ids and keys of outside services. The shipped file only has stand-ins; real values come from a local settings
/// file or the environment, and none of them may reach a log.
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

    public CredentialsConfigs() => (_ConfigID, _IsRemote) = ("Android", false);
}
