namespace Lexora.Configs;

/// <summary>The group of players that this one belongs to.</summary>
public sealed class PlayerData
{
    public string SegmentName = "";
}
