namespace Lexora.Configs;

/// <summary>The key of the maker's backend.</summary>
public sealed class SkyloomCredentials
{
    /// <summary>The backend on this machine takes any.</summary>
    public string ApiKey = "stand-in";

    /// <summary>For the backends that a debug link can choose.</summary>
    public string DEV_API_KEY = "";
    public string PROD_API_KEY = "";
}
