using Lexora.Configs;
using Lexora.Engine;
using Lexora.Gameplay;

namespace Lexora.Managers;

/// <summary>Chooses the tiles that a hint shows, and remembers them.</summary>
public sealed partial class HintService
{
    public HintService(
        List<WordItem> visibleWords,
        List<WordItem> allWords,
        Component coroutineHost,
        Func<int, int, List<WordItem>> getWordsAtRow,
        Action<WordItem, WordItem?, CategoryColorInfo> onHintShown)
    {
    }

    /// <summary>Whether there was a hint to show.</summary>
    public bool ShowHint() => false;

    public void SetLastSwappedWords(WordItem? word1, WordItem? word2)
    {
    }

    public void ClearRecentHints()
    {
    }

    /// <summary>Lights the hints of a resumed board again.</summary>
    public Task RestoreHintsIfAnyAsync(GameType gameType) => Task.CompletedTask;
}
