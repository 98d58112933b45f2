using Lexora.Gameplay;
using Lexora.Observer;

namespace Lexora.Managers;

/// <content>The player's moves.</content>
public sealed partial class WordManager : IEventObserver<SwapWordsEvent>
{
    public void OnNotify(SwapWordsEvent swap)
    {
    }

    /// <summary>
    /// Whether the rules allow the drop: for a glued tile, of its whole group. The tile asks this before a move is
    /// charged.
    /// </summary>
    public bool CanSwap(WordItem word1, WordItem word2) => true;

    /// <summary>Carries out a move: of a glued tile with its whole group.</summary>
    public void HandleTileSwap(WordItem dragLead, WordItem? word1, WordItem? word2, bool checkForCategoryCompletion)
    {
    }

    public bool ValidateSwapConditions(WordItem? word1, WordItem? word2) => true;

    /// <summary>Exchanges two tiles on the screen alone; the rules know already.</summary>
    public void SwapWordsView(WordItem? tile1, WordItem? tile2)
    {
    }

    /// <summary>The same in two steps: the second tile makes room when the first has come this part of its way.</summary>
    public Task SwapWordsViewStaggeredAsync(WordItem? gatherer, WordItem? vacator, float percentBeforeFullSwap) => Task.CompletedTask;
}
