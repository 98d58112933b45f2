namespace Lexora.Configs;

/// <summary>Remote settings of an update popup: the announced version, the platforms and the message.</summary>
public sealed class UpdatePopupMetadata
{
    public string version = "";
    public UpdatePlatform platforms;
    public string message = "";
}
