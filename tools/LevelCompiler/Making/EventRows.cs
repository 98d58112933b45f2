using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Deals the categories that are written for an event out to the levels of its three sets: three to a level, each twice in a set at most,
/// and so that two sets have no more than a third of theirs in common.
/// </summary>
internal static class EventRows
{
    public const int Sets = 3;

    private const int RowsPerLevel = 3;

    /// <summary>How often one stands in a set.</summary>
    private const int UsesPerSet = 2;

    /// <summary>Between two uses lie so many levels.</summary>
    public const int MinDistance = 6;

    /// <summary>Wherever two can't stand together it counts as much as so many other faults.</summary>
    private const int ClashPenalty = 10;

    private const int MaxSwaps = 40_000;

    /// <summary>So many are needed for sets of a size.</summary>
    public static int Needed(int levels) => Sets * PoolFor(levels) * 2 / 3;

    /// <summary>The names for each level of a set, counted from 0.</summary>
    /// <param name="rows">What is written for the event.</param>
    public static List<List<string>> Assign(IEnumerable<Category> rows, CategoryIndex index, int set, int levels)
    {
        var random = new SeededRandom(set);
        var homes = rows.GroupBy(row => row.Theme)
            .OrderBy(file => file.Key, StringComparer.Ordinal)
            .SelectMany(file => file.OrderBy(row => row.Name, StringComparer.Ordinal))
            .Index()
            .GroupBy(row => row.Index % Sets, row => row.Item)
            .Select(home => home.ToList())
            .ToList();
        if (homes.Count < Sets || levels == 0)
        {
            return [.. Enumerable.Range(0, levels).Select(_ => new List<string>())];
        }

        // Each set has rows of its own, and borrows some from the one before it.
        var (own, before) = (homes[set], homes[(set + Sets - 1) % Sets]);
        var borrowed = Math.Clamp(PoolFor(levels) - own.Count, 0, before.Count / 2);
        var pool = own.Concat(
                before.Where((_, place) => place * borrowed / before.Count != (place + 1) * borrowed / before.Count)
            )
            .ToArray();
        random.Shuffle(pool);
        var places = Enumerable.Range(0, levels * RowsPerLevel).Select(place => place % pool.Length).ToArray();
        var clashes = Clashes(pool, index);
        var distances = Distances(pool, index);
        var faults = places.Index().Sum(place => Faults(place.Index)) / 2;

        // Rows change places between levels as long as that makes them no worse, until all go together.
        for (var swap = 0; swap < MaxSwaps && faults > 0; swap++)
        {
            var (one, other) = (random.Next(places.Length), random.Next(places.Length));
            var sofar = Faults(one) + Faults(other);
            (places[one], places[other]) = (places[other], places[one]);
            if (Faults(one) + Faults(other) is var after && after <= sofar)
            {
                faults += after - sofar;
            }
            else
            {
                (places[one], places[other]) = (places[other], places[one]);
            }
        }

        return [.. places.Chunk(RowsPerLevel).Select(level => level.Distinct().Select(row => pool[row].Name).ToList())];

        // How badly the row in a place goes with those around it.
        int Faults(int place)
        {
            var (level, row, sum) = (place / RowsPerLevel, places[place], 0);
            for (
                var other = Math.Max(0, level - MinDistance + 1) * RowsPerLevel;
                other < Math.Min(places.Length, (level + MinDistance) * RowsPerLevel);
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

    private static int PoolFor(int levels) => levels * RowsPerLevel / UsesPerSet + 2;

    /// <summary>Which rows can't stand in one level.</summary>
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

    /// <summary>How many levels two rows had better be apart: those with a word or a habit in common, and the two uses of one.</summary>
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
                                .Select(habit => habit.WindowSize / habit.MaxUses)
                                .DefaultIfEmpty()
                                .Max()
                        );
            }
        }

        return distances;
    }
}
