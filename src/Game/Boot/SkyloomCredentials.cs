namespace Lexora.Configs;

/// <summary>API keys of the backend.</summary>
public sealed class SkyloomCredentials
{
    /// <summary>API key of the default environment. The local backend accepts any key.</summary>
    public string ApiKey = "stand-in";

    /// <summary>API key of the development environment, which can be selected with a debug link.</summary>
    public string DEV_API_KEY = "";

    /// <summary>API key of the production environment, which can be selected with a debug link.</summary>
    public string PROD_API_KEY = "";
}
