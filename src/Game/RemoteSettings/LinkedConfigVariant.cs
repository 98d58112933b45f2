namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Name and version of the variant of a settings record that a segment uses.</summary>
public sealed class LinkedConfigVariant
{
    public string configName = "";
    public string variantName = "";
    public long v;
}
