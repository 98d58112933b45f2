using Lexora.Gameplay;
using Lexora.Gameplay.Domain;

namespace Lexora.Managers;

/// <content>Found categories are shown one after the other, and the tiles catch up with the rules.</content>
public sealed partial class WordManager
{
    public bool IsRevealingCategories => false;

    /// <summary>Shows completed categories in turn, and those that fallen planks complete on the way.</summary>
    public Task RevealCategories(IReadOnlyList<BoardCategoryCompleteResult> categoryCompletions) => Task.CompletedTask;

    /// <summary>Notes how many picture merges the rules have made that the tiles have not shown yet.</summary>
    public void SetPendingLegacyMerges(int count)
    {
    }

    /// <summary>Takes the merged tiles of a picture category off the board's lists.</summary>
    public void RemoveCategory(string oldCategory)
    {
    }

    /// <summary>Brings a hidden tile onto the board; the caller places it.</summary>
    public WordItem? PromoteHiddenWordBySequenceIndex(int sequenceIndex) => null;

    /// <summary>A picture merge has been shown to its end.</summary>
    public void MarkLegacyMergeConvergedWithoutFillGrid()
    {
    }

    /// <summary>Reveals the tiles of a category without the rules.</summary>
    public void RevealWordsInCategory(string category)
    {
    }
}
