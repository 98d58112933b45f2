using Lexora.Configs;
using Lexora.Gameplay;

namespace Lexora.Managers;

/// <summary>Chooses the tiles that a hint shows, and remembers them.</summary>
public sealed partial class HintService
{
    public HintService(
        List<WordItem> visibleWords,
        List<WordItem> allWords,
        WordManager coroutineHost,
        Func<int, int, List<WordItem>> getWordsAtRow,
        Action<WordItem, WordItem?, CategoryColorInfo> onHintShown)
    {
    }

    /// <summary>Whether there was a hint to show.</summary>
    public bool ShowHint() => false;

    public void SetLastSwappedWords(WordItem? word1, WordItem? word2)
    {
    }

    /// <summary>Lets every tile be shown again.</summary>
    public void ClearRecentHints()
    {
    }

    public void AddToRecentHints(IReadOnlyList<WordItem?> words)
    {
    }

    public bool IsWordRecentlyHinted(WordItem word) => false;

    public bool IsWordEligibleForHint(WordItem word) => false;

    /// <summary>Lights one tile, and a little later the other.</summary>
    public void ShowHintsForWords(WordItem word1, WordItem? word2, bool dontSave)
    {
    }

    /// <summary>Lights the hints of a resumed board again.</summary>
    public Task RestoreHintsIfAnyAsync(GameType gameType) => Task.CompletedTask;
}
