using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Finds levels that may have another solution: words that could all change places at once. No word fits elsewhere as it stands, but for the
/// traps, so there are others among them whose word fits there without its companion.
/// </summary>
internal static class AlternativeSolutions
{
    /// <summary>The words that could change places, each with the category that it would go to; nothing where each has its own.</summary>
    public static IReadOnlyList<(Word Word, Category Place)>? FindAll(
        IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> level
    )
    {
        return level.Select(part => Back(part.Category, part, [])).FirstOrDefault(way => way != null);

        // From a category through others back to the first one.
        IReadOnlyList<(Word Word, Category Place)>? Back(
            Category first,
            (Category Category, IReadOnlyList<Word> Words) from,
            IReadOnlyList<(Word Word, Category Place)> way
        )
        {
            foreach (var next in level.Where(next => next != from && !way.Any(step => step.Place == next.Category)))
            {
                if (
                    from.Words.FirstOrDefault(word =>
                        word.Text != next.Category.Name && (next.Category.Claims(word) || next.Category.MayFit(word))
                    )
                        is { } word
                    && (
                        next.Category == first
                            ? [.. way, (word, first)]
                            : Back(first, next, [.. way, (word, next.Category)])
                    )
                        is { } back
                )
                {
                    return back;
                }
            }

            return null;
        }
    }
}
