namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>Swaps the words of two cells and completes whatever that completes. Empty when refused.</summary>
    public BoardDelta TrySwap(int gridIndexA, int gridIndexB) => throw new NotImplementedException();

    /// <summary>
    /// Moves a glued group: every pair of words (by sequence index) exchanges its cells, in the given order, and only then
    /// are completed rows looked for. Empty, with nothing changed, when any pair is refused.
    /// </summary>
    public BoardDelta TrySwapPairs(IReadOnlyList<(int Word, int Other)> pairs) => throw new NotImplementedException();

    /// <summary>Completes the rows that a removed plank has set free.</summary>
    public BoardDelta DetectCompletionsAfterUnlock() => throw new NotImplementedException();

    /// <summary>Marks one word revealed.</summary>
    public BoardDelta Reveal(int gridIndex) => throw new NotImplementedException();
}
