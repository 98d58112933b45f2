using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Distributes the categories of an event over the levels of its three sets. Each level gets two categories of the event,
/// and a set uses each category once if there are enough. That leaves enough categories for the next set, so that
/// successive sets have few in common.
/// </summary>
internal static class EventRows
{
    public const int Sets = 3;

    /// <summary>How many categories of the event each of its levels has.</summary>
    public const int RowsPerLevel = 2;

    /// <summary>The minimum distance between two uses of a category, in levels, if there aren't enough.</summary>
    public const int MinDistance = 12;

    /// <summary>Two categories that can't be in the same level count as this many conflicts.</summary>
    private const int ClashPenalty = 10;

    private const int MaxSwaps = 40_000;

    /// <summary>
    /// The share of an event's categories, from 0 to 1, that a set may have in common with the one before.
    /// </summary>
    private const double MaxInCommon = 0.4;

    /// <summary>Returns how many categories an event needs if each of its sets has this number of levels.</summary>
    public static int Needed(int levels) => (int)Math.Ceiling(levels * RowsPerLevel * (2 - MaxInCommon));

    /// <summary>
    /// Distributes the categories of an event over the levels of one set. Returns the category names for each level.
    /// </summary>
    /// <param name="set">The index of the set, from 0.</param>
    /// <param name="rows">The categories of the event.</param>
    /// <param name="previous">Categories of the previous set. They are only used if there aren't enough others.</param>
    public static List<List<string>> Assign(
        IEnumerable<Category> rows,
        IReadOnlySet<Category> previous,
        CategoryIndex index,
        int set,
        int levels
    )
    {
        var random = new SeededRandom(set);
        var pool = rows.OrderBy(row => row.Name, StringComparer.Ordinal).ToArray();
        if (pool.Length < RowsPerLevel || levels == 0)
        {
            return [.. Enumerable.Range(0, levels).Select(_ => new List<string>())];
        }

        random.Shuffle(pool);
        var used = levels * RowsPerLevel;
        pool = [.. pool.OrderBy(previous.Contains).Take(used)];
        var places = Enumerable.Range(0, used).Select(place => place % pool.Length).ToArray();
        var clashes = Clashes(pool, index);
        var distances = Distances(pool, index);
        var conflicts = places.Index().Sum(place => CountConflicts(place.Index)) / 2;

        // Swap random categories between levels until no conflicts are left. Undo swaps that cause more conflicts.
        for (var swap = 0; swap < MaxSwaps && conflicts > 0; swap++)
        {
            var one = random.Next(places.Length);
            var other = random.Next(places.Length);
            var conflictsBefore = CountConflicts(one) + CountConflicts(other);
            (places[one], places[other]) = (places[other], places[one]);
            var conflictsAfter = CountConflicts(one) + CountConflicts(other);
            if (conflictsAfter <= conflictsBefore)
            {
                conflicts += conflictsAfter - conflictsBefore;
            }
            else
            {
                (places[one], places[other]) = (places[other], places[one]);
            }
        }

        return [.. places.Chunk(RowsPerLevel).Select(level => level.Distinct().Select(row => pool[row].Name).ToList())];

        // Counts the conflicts of the category at this place with other categories in the same level and in nearby
        // levels.
        int CountConflicts(int place)
        {
            var level = place / RowsPerLevel;
            var row = places[place];
            var sum = 0;
            for (
                var other = Math.Max(0, level - MinDistance + 1) * RowsPerLevel;
                other < Math.Min(used, (level + MinDistance) * RowsPerLevel);
                other++
            )
            {
                var distance = Math.Abs(other / RowsPerLevel - level);
                sum +=
                    other == place ? 0
                    : distance == 0 && clashes[row, places[other]] ? ClashPenalty
                    : row == places[other] && distance < MinDistance ? ClashPenalty
                    : distance < distances[row, places[other]] ? 1
                    : 0;
            }

            return sum;
        }
    }

    /// <summary>Returns which pairs of categories can't be in the same level.</summary>
    private static bool[,] Clashes(Category[] pool, CategoryIndex index)
    {
        var clashes = new bool[pool.Length, pool.Length];
        for (var one = 0; one < pool.Length; one++)
        {
            for (var other = 0; other <= one; other++)
            {
                var draft = new Draft(new(RowsPerLevel), new HashSet<string>(), index);
                clashes[one, other] = clashes[other, one] = !draft.TryAdd(pool[one]) || !draft.TryAdd(pool[other]);
            }
        }

        return clashes;
    }

    /// <summary>
    /// Returns how many levels apart two categories should be, if they are related or have a word or a trait in common.
    /// </summary>
    private static int[,] Distances(Category[] pool, CategoryIndex index)
    {
        var distances = new int[pool.Length, pool.Length];
        foreach (var (one, row) in pool.Index())
        {
            var roots = row.Words.Select(word => word.Root).ToHashSet();
            foreach (var (other, next) in pool.Index())
            {
                distances[one, other] =
                    one == other
                        ? MinDistance
                        : Math.Max(
                            index.FindRelated(row).Contains(next) ? CategoryPicker.RelatedDistance
                                : next.Words.Any(word => roots.Contains(word.Root)) ? 2
                                : 0,
                            row.Traits.Intersect(next.Traits)
                                .Select(trait => trait.WindowSize / trait.MaxUses)
                                .DefaultIfEmpty()
                                .Max()
                        );
            }
        }

        return distances;
    }
}
