namespace Vex.RemoteConfigs.Skyloom;

/// <summary>A document of the content host is invalid.</summary>
public sealed class ConfigsDeserializeException(JsonException cause) : Exception(null, cause)
{
    public string ErrorMessage => cause.Message;
}
