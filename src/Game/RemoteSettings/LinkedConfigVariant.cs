namespace Vex.RemoteConfigs.Skyloom;

/// <summary>The variant of a settings record that the player's segment has, and its version.</summary>
public sealed class LinkedConfigVariant
{
    public string configName = "";
    public string variantName = "";
    public long v;
}
