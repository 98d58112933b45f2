namespace Lexora.Configs;

/// <summary>Credentials of Amplitude.</summary>
public sealed class AmplitudeCredentials
{
    public string ApiKey = "";
}
