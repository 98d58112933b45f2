namespace Lexora.Configs;

/// <summary>The version that an update popup announces, and where.</summary>
public sealed class UpdatePopupMetadata
{
    public string version = "";
    public UpdatePlatform platforms;
    public string message = "";
}
