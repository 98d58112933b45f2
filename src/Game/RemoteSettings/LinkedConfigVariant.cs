namespace Vex.RemoteConfigs.Skyloom;

/// <summary>The variant of a settings record that is used for a player segment, with its version.</summary>
public sealed class LinkedConfigVariant
{
    public string configName = "";
    public string variantName = "";
    public long v;
}
