namespace Lexora.Configs;

/// <summary>API keys of the backend.</summary>
public sealed class SkyloomCredentials
{
    /// <summary>The local backend accepts any key.</summary>
    public string ApiKey = "stand-in";

    /// <summary>Keys of the environments that can be selected with a debug link.</summary>
    public string DEV_API_KEY = "";
    public string PROD_API_KEY = "";
}
