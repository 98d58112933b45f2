namespace Lexora.BonusLevels.Configs;

/// <summary>For trying bonus levels on one machine.</summary>
public sealed class BonusLevelSettings : AbstractConfig
{
    /// <summary>Pages begin to load and never end.</summary>
    public bool isSilent;

    public BonusLevelSettings() => _IsRemote = false;
}
