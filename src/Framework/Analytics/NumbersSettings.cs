namespace Vex.Numbers;

/// <summary>Which analytics services run, for whom, and how they know the game.</summary>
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

/// <summary>How the attribution service knows the game. The key stays out of every text.</summary>
public sealed record AppsFlyerData(string DevKey, string AppId)
{
    public override string ToString() => AppId;
}
