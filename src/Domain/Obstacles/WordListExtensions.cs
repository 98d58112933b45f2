namespace Lexora.Gameplay.Domain;

/// <summary>Helpers for the obstacles of a level.</summary>
internal static class WordListExtensions
{
    /// <summary>
    /// Whether a word belongs to the completed category. Also true for an invalid index, because an obstacle on a
    /// missing word could otherwise never be removed.
    /// </summary>
    public static bool IsCompletedBy(this List<LevelCell> words, int sequenceIndex, string category) =>
        sequenceIndex < 0
        || sequenceIndex >= words.Count
        || words[sequenceIndex].GetCategoryText().Equals(category, StringComparison.OrdinalIgnoreCase);
}
