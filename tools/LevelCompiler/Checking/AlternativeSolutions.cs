using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Finds levels that may have a second solution, because several words could change places at once. Words that would
/// only fit without their companion, as UMBRELLA in WET UMBRELLA, count as well.
/// </summary>
internal static class AlternativeSolutions
{
    /// <summary>
    /// Finds words that could change places, each with the category to which it would move. Returns null if there are
    /// none.
    /// </summary>
    public static IReadOnlyList<(Word Word, Category Place)>? FindAll(
        IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> level
    )
    {
        return level.Select(part => FindCycle(part.Category, part, [])).FirstOrDefault(cycle => cycle != null);

        // Moves a word from each category to the next one until the first category gets one back.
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
