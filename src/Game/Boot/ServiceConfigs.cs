/*
 * Holds the consent entries that pair a template ID with a service name, beside a switch for each
 * of several external services, and translates between ID and name by searching the list, with
 * null as the answer for an unknown key.
 */
namespace Lexora.Configs;

/// <summary>Settings of external services, and the IDs of their templates on the consent platform.</summary>
public sealed class ServiceConfigs : AbstractConfig
{
    public List<UserCentricsServiceConsent> userCentricsServiceConsents = [];

    [Unused]
    public bool IsFacebookEnabled;

    [Unused]
    public bool IsFirebaseEnabled;

    [Unused]
    public bool IsAmplitudeEnabled;

    [Unused]
    public bool IsAppsFlyerEnabled;

    [Unused]
    public bool IsApplovinEnabled;

    [Unused]
    public bool IsOneSignalEnabled;

    /// <summary>
    /// If several entries share a template ID, the first in the list wins.
    /// </summary>
    [Unused]
    public string? GetServiceName(string templateId) =>
        userCentricsServiceConsents.Find(consent => consent.templateId == templateId)?.serviceName;

    [Unused]
    public string? GetTemplateId(string serviceName) =>
        userCentricsServiceConsents.Find(consent => consent.serviceName == serviceName)?.templateId;
}
