namespace Lexora.Configs;

/// <summary>The key of the maker's backend.</summary>
public sealed class SkyloomCredentials
{
    public string ApiKey = "";

    /// <summary>For the backends that a debug link can choose.</summary>
    public string DEV_API_KEY = "";
    public string PROD_API_KEY = "";
}
