namespace Lexora.Gameplay.Domain;

/// <summary>What the obstacles ask of a level's words.</summary>
internal static class WordListExtensions
{
    /// <summary>Whether the word's category has completed. An index that names no word must not hold anything for ever.</summary>
    public static bool IsCompletedBy(this List<LevelCell> words, int sequenceIndex, string category) =>
        sequenceIndex < 0
        || sequenceIndex >= words.Count
        || words[sequenceIndex].GetCategoryText().Equals(category, StringComparison.OrdinalIgnoreCase);
}
