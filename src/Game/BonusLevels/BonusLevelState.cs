namespace Lexora.BonusLevels;

/// <summary>The bonus level that the player could play.</summary>
public sealed record BonusLevelState(bool IsAvailable, bool IsPlayable, int UnlockLevel, string BonusLevelId, bool HasReward);
