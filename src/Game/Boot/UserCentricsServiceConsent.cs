namespace Lexora.Configs;

/// <summary>A service and the ID of its template on the consent platform.</summary>
public sealed class UserCentricsServiceConsent
{
    public string serviceName = "";
    public string templateId = "";
}
