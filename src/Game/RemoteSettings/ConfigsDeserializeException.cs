namespace Vex.RemoteConfigs.Skyloom;

/// <summary>What the content host has said can't be read.</summary>
public sealed class ConfigsDeserializeException(JsonException cause) : Exception(null, cause)
{
    public string ErrorMessage => cause.Message;
}
