namespace Lexora.BonusLevels;

/// <summary>Tells whether a bonus level comes next.</summary>
public interface IBonusLevelService
{
    event Action<BonusLevelState>? OnStateChanged;

    BonusLevelState? GetState();

    void NotifyShownToPlayer();
}
