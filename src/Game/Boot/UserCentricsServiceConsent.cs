namespace Lexora.Configs;

/// <summary>A service and the template by which the consent platform knows it.</summary>
public sealed class UserCentricsServiceConsent
{
    public string serviceName = "";
    public string templateId = "";
}
