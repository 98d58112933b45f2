namespace Lexora.Configs;

/// <summary>The player's segment, which selects their remote settings.</summary>
public sealed class PlayerData
{
    public string SegmentName = "";
}
