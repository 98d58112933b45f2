namespace Lexora.Configs;

/// <summary>Which outside services run, and how the consent platform names them.</summary>
public sealed class ServiceConfigs : AbstractConfig
{
    public List<UserCentricsServiceConsent> userCentricsServiceConsents = [];
    public bool IsFacebookEnabled;
    public bool IsFirebaseEnabled;
    public bool IsAmplitudeEnabled;
    public bool IsAppsFlyerEnabled;
    public bool IsApplovinEnabled;
    public bool IsOneSignalEnabled;

    public string? GetServiceName(string templateId) =>
        userCentricsServiceConsents.Find(consent => consent.templateId == templateId)?.serviceName;

    public string? GetTemplateId(string serviceName) =>
        userCentricsServiceConsents.Find(consent => consent.serviceName == serviceName)?.templateId;
}
