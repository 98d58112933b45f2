namespace Lexora.Configs;

/// <summary>The key of the maker's backend.</summary>
public sealed class SkyloomCredentials
{
    public string ApiKey = "";
}
