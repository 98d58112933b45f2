namespace Vex.Numbers;

/// <summary>Settings of the analytics services.</summary>
public sealed class NumbersSettings
{
    public bool IsAmplitudeEnabled { get; set; }

    public bool IsAppsFlyerEnabled { get; set; }

    public bool IsFirebaseEnabled { get; set; }

    public string UserId { get; set; } = "";

    public bool IsTestUser { get; set; }

    public string AmplitudeApiKey { get; set; } = "";

    public AppsFlyerData AppsFlyerData { get; set; } = new("", "");
}

/// <summary>Credentials for the attribution service. The key isn't part of the string representation.</summary>
public sealed record AppsFlyerData(string DevKey, string AppId)
{
    public override string ToString() => AppId;
}
