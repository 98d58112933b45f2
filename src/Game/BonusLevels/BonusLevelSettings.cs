namespace Lexora.BonusLevels.Configs;

/// <summary>Settings for testing bonus levels locally.</summary>
public sealed class BonusLevelSettings : AbstractConfig
{
    /// <summary>Whether to simulate pages that never finish loading.</summary>
    public bool isSilent;

    public BonusLevelSettings() => _IsRemote = false;
}
