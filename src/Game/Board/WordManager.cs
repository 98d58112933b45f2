using System.Numerics;
using Lexora.Configs;
using Lexora.Engine;
using Lexora.Gameplay;
using Lexora.Gameplay.Domain;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>
/// The board of the level in play. The rules are asked first and hold the truth; the tiles follow them. Everything else
/// finds its tiles here.
/// </summary>
public sealed partial class WordManager : SceneSingleton<WordManager>
{
    /// <summary>All tiles of the level. The lists stay the same ones from level to level.</summary>
    public readonly List<WordItem> words = [];
    public readonly List<WordItem> visibleWords = [];
    public readonly List<WordItem> hiddenWords = [];

    /// <summary>Two tiles, or one, were shown as a hint, in the colour of their category.</summary>
    public static event Action<WordItem, WordItem?, CategoryColorInfo>? OnHintShown;

    /// <summary>The board without its tiles; none before the first level.</summary>
    public BoardModel? BoardModel { get; private set; }

    private HintService Hints => field ??= new(
        visibleWords, words, this, GetWordsAtRow, (word1, word2, colour) => OnHintShown?.Invoke(word1, word2, colour));

    public int CompletedWords => BoardModel?.CompletedWordsCount ?? 0;

    public WordItem? GetWordBySequenceIndex(int sequenceIndex) => words.Find(word => word.SequenceIndex == sequenceIndex);

    /// <summary>The tile of a place, hidden places included.</summary>
    public WordItem? GetWordAtGridIndex(int gridIndex) => words.Find(word => word.GridIndex == gridIndex);

    public WordItem? GetWord(string word) => words.Find(item => item.WordText == word);

    public WordItem? GetFirstWord() => words.FirstOrDefault();

    public List<WordItem> GetWordsInCategory(string category) =>
        words.FindAll(word => word.Category.Equals(category, StringComparison.OrdinalIgnoreCase));

    /// <summary>The tiles of a row in the order of their places, gaps left out.</summary>
    public List<WordItem> GetWordsAtRow(int rowIndex, int columnsPerRow) => [];

    public bool IsRowRevealed(int rowIndex) => true;

    /// <summary>The marker that painted a category, else the selected one.</summary>
    public Marker? GetMarker(string category) => null;

    public Vector2 GetCellPosition(int gridIndex) => default;

    public SceneObject GetRowParent(int gridIndex) => Object;

    /// <summary>The name of the picture for a word; none is shipped for most.</summary>
    public string? GetIconSprite(string word) => null;

    public string? GetEmojiSprite(string word) => null;

    /// <summary>Whether there was a hint to show.</summary>
    public bool ShowHint() => Hints.ShowHint();
}
