namespace Lexora.Configs;

/// <summary>Which outside services run, and how the consent platform names them.</summary>
public sealed class ServiceConfigs : AbstractConfig
{
    public List<UserCentricsServiceConsent> userCentricsServiceConsents = [];

    /// <summary>Nobody reads it.</summary>
    public bool IsFacebookEnabled;

    /// <summary>Nobody reads it.</summary>
    public bool IsFirebaseEnabled;

    /// <summary>Nobody reads it.</summary>
    public bool IsAmplitudeEnabled;

    /// <summary>Nobody reads it.</summary>
    public bool IsAppsFlyerEnabled;

    /// <summary>Nobody reads it.</summary>
    public bool IsApplovinEnabled;

    /// <summary>Nobody reads it.</summary>
    public bool IsOneSignalEnabled;

    public string? GetServiceName(string templateId) =>
        userCentricsServiceConsents.Find(consent => consent.templateId == templateId)?.serviceName;

    public string? GetTemplateId(string serviceName) =>
        userCentricsServiceConsents.Find(consent => consent.serviceName == serviceName)?.templateId;
}
