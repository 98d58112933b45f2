namespace Lexora.Configs;

/// <summary>
/// The ids and keys of outside services. The shipped file only has stand-ins; real values come from a local settings
/// file or the environment, and none of them may reach a log.
/// </summary>
public sealed class CredentialsConfigs : AbstractConfig
{
    public bool IsTestUser;

    /// <summary>Nobody reads it.</summary>
    public FacebookCredentials Facebook = new();

    public AmplitudeCredentials Amplitude = new();
    public ApplovinCredentials Applovin = new();
    public AmazonCredentials Amazon = new();
    public GoogleAdMobCredentials GoogleAdMob = new();

    /// <summary>Nobody reads it.</summary>
    public OneSignalCredentials OneSignal = new();

    public SkyloomCredentials Skyloom = new();
    public UserCentricCredentials UserCentric = new();
    public AppsFlyerCredentials AppsFlyer = new();
    public IronSourceCredentials IronSource = new();
    public EmberwickCredentials Emberwick = new();

    /// <summary>Nobody reads it.</summary>
    public string FirebaseJson = "";

    public CredentialsConfigs() => (_ConfigID, _IsRemote) = ("Android", false);
}
