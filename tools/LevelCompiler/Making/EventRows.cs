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

    private const int InLevel = 3;

    /// <summary>How often one stands in a set.</summary>
    private const int Uses = 2;

    /// <summary>Between two uses lie so many levels.</summary>
    private const int Apart = 6;

    /// <summary>Wherever two can't stand together it counts as much as so many other faults.</summary>
    private const int Clash = 10;

    /// <summary>Of one with a gap, or with a name that begins alike, come no more in as many levels.</summary>
    private const int Alike = 2;

    private const int MaxSwaps = 40_000;

    /// <summary>So many are needed for sets of a size.</summary>
    public static int Needed(int levels) => Sets * PoolFor(levels) * 2 / 3;

    /// <summary>The names for each level of a set, counted from 0.</summary>
    /// <param name="rows">What is written for the event.</param>
    public static List<List<string>> Deal(IEnumerable<Category> rows, int set, int levels)
    {
        var random = new SeededRandom(set);
        var homes = rows.GroupBy(row => row.Theme).OrderBy(file => file.Key, StringComparer.Ordinal)
            .SelectMany(file => file.OrderBy(row => row.Name, StringComparer.Ordinal)).Index()
            .GroupBy(row => row.Index % Sets, row => row.Item).Select(home => home.ToList()).ToList();
        if (homes.Count < Sets || levels == 0)
        {
            return [.. Enumerable.Range(0, levels).Select(_ => new List<string>())];
        }

        // Each set has rows of its own, and borrows some from the one before it.
        var (own, before) = (homes[set], homes[(set + Sets - 1) % Sets]);
        var borrowed = Math.Clamp(PoolFor(levels) - own.Count, 0, before.Count / 2);
        var pool = own.Concat(before.Where((_, place) => place * borrowed / before.Count != (place + 1) * borrowed / before.Count)).ToArray();
        random.Shuffle(pool);
        var places = Enumerable.Range(0, levels * InLevel).Select(place => place % pool.Length).ToArray();
        var clashes = Clashes(pool);
        var shared = SharedWords(pool);
        var faults = Faults(places, pool, clashes, shared);

        // Rows change places between levels as long as that makes them no worse, until all go together.
        for (var swap = 0; swap < MaxSwaps && faults > 0; swap++)
        {
            var (one, other) = (random.Next(places.Length), random.Next(places.Length));
            (places[one], places[other]) = (places[other], places[one]);
            if (Faults(places, pool, clashes, shared) is var after && after <= faults)
            {
                faults = after;
            }
            else
            {
                (places[one], places[other]) = (places[other], places[one]);
            }
        }

        return [.. places.Chunk(InLevel).Select(level => level.Distinct().Select(row => pool[row].Name).ToList())];
    }

    private static int PoolFor(int levels) => levels * InLevel / Uses + 2;

    /// <summary>Which rows can't stand in one level.</summary>
    private static bool[,] Clashes(Category[] pool)
    {
        var clashes = new bool[pool.Length, pool.Length];
        for (var one = 0; one < pool.Length; one++)
        {
            for (var other = 0; other <= one; other++)
            {
                var draft = new Draft(new(InLevel), new HashSet<string>());
                clashes[one, other] = clashes[other, one] = !draft.TryAdd(pool[one]) || !draft.TryAdd(pool[other]);
            }
        }

        return clashes;
    }

    /// <summary>Which rows have words in common, and had better not stand in levels that follow each other.</summary>
    private static bool[,] SharedWords(Category[] pool)
    {
        var shared = new bool[pool.Length, pool.Length];
        foreach (var (one, row) in pool.Index())
        {
            foreach (var (other, next) in pool.Index())
            {
                shared[one, other] = one != other && row.Words.Select(word => word.Root).Intersect(next.Words.Select(word => word.Root)).Any();
            }
        }

        return shared;
    }

    private static int Faults(int[] places, Category[] pool, bool[,] clashes, bool[,] shared)
    {
        var faults = 0;
        for (var place = 0; place < places.Length; place++)
        {
            var row = pool[places[place]];
            var alike = 0;
            for (var later = place + 1; later < places.Length && later / InLevel < place / InLevel + Apart; later++)
            {
                var other = pool[places[later]];
                faults += later / InLevel == place / InLevel && clashes[places[place], places[later]] ? Clash : row == other ? 1 : 0;
                faults += later / InLevel <= place / InLevel + 1 && shared[places[place], places[later]] ? 1 : 0;
                alike += (row.IsGap && other.IsGap) || (row.Formula.Length > 0 && row.Formula == other.Formula) ? 1 : 0;
            }

            faults += Math.Max(0, alike - Alike);
        }

        return faults;
    }
}
