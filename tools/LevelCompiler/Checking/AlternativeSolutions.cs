using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Finds levels that may have a second solution, because several words could swap their categories. A phrase also
/// counts if only its main word fits the other category, such as UMBRELLA in WET UMBRELLA.
/// </summary>
internal static class AlternativeSolutions
{
    /// <summary>
    /// Finds words that could swap their categories, each with the category to which it would move. Returns null if
    /// there are none.
    /// </summary>
    public static IReadOnlyList<(Word Word, Category Place)>? FindAll(
        IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> level
    )
    {
        return level.Select(part => FindCycle(part.Category, part, [])).FirstOrDefault(cycle => cycle != null);

        // Searches for a cycle: a word of each category fits the next one, and the last word fits the first category.
        IReadOnlyList<(Word Word, Category Place)>? FindCycle(
            Category first,
            (Category Category, IReadOnlyList<Word> Words) from,
            IReadOnlyList<(Word Word, Category Place)> steps
        )
        {
            foreach (var next in level.Where(next => next != from && !steps.Any(step => step.Place == next.Category)))
            {
                if (
                    from.Words.FirstOrDefault(word =>
                        word.Text != next.Category.Name && (next.Category.Claims(word) || next.Category.MayFit(word))
                    )
                        is { } word
                    && (
                        next.Category == first
                            ? [.. steps, (word, first)]
                            : FindCycle(first, next, [.. steps, (word, next.Category)])
                    )
                        is { } cycle
                )
                {
                    return cycle;
                }
            }

            return null;
        }
    }
}
