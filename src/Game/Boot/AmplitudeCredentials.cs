namespace Lexora.Configs;

/// <summary>The key of product analytics.</summary>
public sealed class AmplitudeCredentials
{
    public string ApiKey = "";
}
