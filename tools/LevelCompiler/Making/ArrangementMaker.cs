using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Making;

/// <summary>Arranges the words of a level, and adds glue and planks.</summary>
/// <param name="ambiguous">
/// Names of the categories between which players may hesitate, because a word fits both. Players can only tell where
/// such a word belongs if they see all words of both categories, so words of other categories are hidden first.
/// </param>
internal sealed class ArrangementMaker(
    LevelShape shape,
    List<LevelCell> words,
    IReadOnlySet<string> ambiguous,
    SeededRandom random
)
{
    private const int Columns = LevelShape.Columns;

    private static readonly (int Column, int Row)[][] Pair =
    [
        [(0, 0), (0, 1)],
    ];

    /// <summary>The shapes of glued groups of three words: a column and four corners.</summary>
    private static readonly (int Column, int Row)[][] Threes =
    [
        [(0, 0), (0, 1), (0, 2)],
        [(0, 0), (0, 1), (1, 0)],
        [(0, 0), (0, 1), (1, 1)],
        [(0, 0), (1, 0), (1, 1)],
        [(0, 1), (1, 0), (1, 1)],
    ];

    /// <summary>The number of random orders that are compared to find the best order for the hidden words.</summary>
    private const int Orders = 10;

    private readonly int visibleCells = shape.Rows * Columns;

    /// <summary>
    /// Makes a random arrangement with the planned glued groups and words with planks. Returns null if there is no room
    /// for them. The result may be unsolvable.
    /// </summary>
    public Arrangement? Make()
    {
        var cells = LayOut();
        return Glue(cells) is { } glued && Board(cells, [.. glued.SelectMany(group => group)]) is { } boarded
            ? new(cells, glued, boarded)
            : null;
    }

    private List<int> LayOut()
    {
        var hidden = HiddenWords();
        var visible = Enumerable.Range(0, words.Count).Except(hidden).ToList();
        if (shape.TutorialLayout != null)
        {
            visible = LayOutTutorial(visible, shape.TutorialLayout.Replace(" ", ""));
        }
        else if (shape.SwapsFromSolution > 0)
        {
            SwapWords(visible);
        }
        else
        {
            Mix(visible);
        }

        return [.. visible, .. hidden];
    }

    private string CategoryOf(int word) => words[word].GetCategoryText();

    /// <summary>
    /// Chooses the words that are hidden at first: the icon tiles of the pictures, and other words. Every category has
    /// at least one word on the board, so that players have to read the words that appear later. On easier levels, the
    /// hidden words come from few categories, so that players can complete the others immediately. No category lacks
    /// just one word, because a word of another category might seem to complete it.
    /// </summary>
    private List<int> HiddenWords()
    {
        var pictures = words.Where(word => word.IsPictureCategory).Select(word => word.GetCategoryText()).ToHashSet();
        var icons = Indices(word => pictures.Contains(word.GetWordText()));
        if (icons.Count == 0)
        {
            return [];
        }

        var hosts = icons.Select(CategoryOf).ToHashSet();
        var others = Indices(word => !word.IsPictureCategory).Except(icons).ToList();
        random.Shuffle(others);
        if (shape.TutorialLayout != null)
        {
            return [.. icons, .. others.Where(word => hosts.Contains(CategoryOf(word)))];
        }

        var free = others.GroupBy(CategoryOf).OrderBy(category => category.Key, StringComparer.Ordinal).ToList();
        random.Shuffle(free);
        var withHosts = shape.IsHard || icons.Count == 1 ? 1 : 2;
        var hidden = new List<int>(icons);
        hidden.AddRange(
            free.Where(category => hosts.Contains(category.Key)).SelectMany(category => category.Take(withHosts))
        );
        foreach (
            var category in free.Where(category => !hosts.Contains(category.Key))
                .OrderBy(category => ambiguous.Contains(category.Key))
        )
        {
            var left = shape.Pictures * Columns - hidden.Count;
            hidden.AddRange(category.Take(left == Columns - 1 ? left : Math.Min(left, 2)));
        }

        // If there aren't enough hidden words yet, also hide more words of the categories that contain icon tiles.
        hidden.AddRange(
            free.Where(category => hosts.Contains(category.Key))
                .SelectMany(category => category.Skip(withHosts).Take(2 - withHosts))
                .Take(shape.Pictures * Columns - hidden.Count)
        );
        return Enumerable
            .Range(0, Orders)
            .Select(_ =>
            {
                random.Shuffle(hidden);
                return hidden.ToList();
            })
            .MinBy(order => CountSingleGaps(order, icons, hosts))!;
    }

    /// <summary>
    /// Simulates players who complete the pictures one by one, and counts how often a category then lacks just one
    /// word. Each completed picture reveals its icon tile and the next three hidden words.
    /// </summary>
    private int CountSingleGaps(List<int> hidden, List<int> icons, HashSet<string> hosts)
    {
        var waiting = hidden.Except(icons).Select(CategoryOf).ToList();
        return Enumerable
            .Range(1, icons.Count - 1)
            .Select(found => waiting.Skip(found * (Columns - 1)).ToList())
            .Sum(left =>
                hosts.Count(host => left.Count(category => category == host) < 2)
                + left.CountBy(category => category)
                    .Count(category => !hosts.Contains(category.Key) && category.Value == 1)
            );
    }

    private List<int> Indices(Func<LevelCell, bool> condition) =>
        [.. words.Index().Where(word => condition(word.Item)).Select(word => word.Index)];

    /// <summary>
    /// Places the words of each category on the cells that have the category's letter in the tutorial layout.
    /// </summary>
    private List<int> LayOutTutorial(List<int> visible, string tutorial)
    {
        var letters = tutorial.Distinct().Order().ToList();
        random.Shuffle(visible);
        var categories = visible
            .GroupBy(CategoryOf)
            .OrderBy(category => words[category.First()].IsPictureCategory)
            .Select(category => new Queue<int>(category))
            .ToList();
        return [.. tutorial.Select(letter => categories[letters.IndexOf(letter)].Dequeue())];
    }

    /// <summary>Creates an easy arrangement by swapping a few words between the rows of the solution.</summary>
    private void SwapWords(List<int> visible)
    {
        for (var swap = 0; swap < shape.SwapsFromSolution; swap++)
        {
            var one = random.Next(visibleCells);
            var other = (one + Columns * (1 + random.Next(shape.Rows - 1))) % visibleCells;
            (visible[one], visible[other]) = (visible[other], visible[one]);
        }
    }

    /// <summary>Shuffles the visible words until no row has more than two words of one category.</summary>
    private void Mix(List<int> visible)
    {
        do
        {
            random.Shuffle(visible);
        } while (visible.Chunk(Columns).Any(row => row.CountBy(CategoryOf).Any(category => category.Value > 2)));
    }

    /// <summary>
    /// Glues words together. The first group spans several rows: a pair, a column of three, or a corner. The others are
    /// pairs of the same category in one row, because players could get stuck with two groups across rows.
    /// </summary>
    private List<List<int>>? Glue(List<int> cells)
    {
        var groups = new List<List<int>>();
        if (shape.Glue == 0)
        {
            return groups;
        }

        var starts = Enumerable.Range(0, visibleCells).ToList();
        random.Shuffle(starts);
        if (starts.Select(AcrossRows).FirstOrDefault(group => group != null) is not { } first)
        {
            return null;
        }

        groups.Add(first);
        foreach (var cell in starts)
        {
            if (
                groups.Count < shape.Glue
                && cell % Columns < Columns - 1
                && CategoryAt(cell) == CategoryAt(cell + 1)
                && !groups.Exists(group => group.Contains(cells[cell]) || group.Contains(cells[cell + 1]))
            )
            {
                groups.Add([cells[cell], cells[cell + 1]]);
            }
        }

        return groups.Count == shape.Glue ? groups : null;

        string CategoryAt(int cell) => CategoryOf(cells[cell]);

        // Returns a group that starts at the given cell and spans several rows, or null. Its words in the same row are
        // of the same category, and words in different rows are of different categories.
        List<int>? AcrossRows(int cell)
        {
            var forms = shape.HasGlueOfThree ? Threes : Pair;
            var form = forms[random.Next(forms.Length)];
            var places = form.Select(place => (place.Row, Cell: cell + place.Column + Columns * place.Row)).ToList();
            return
                form.All(place => cell % Columns + place.Column < Columns)
                && places.TrueForAll(place => place.Cell < visibleCells)
                && places.TrueForAll(one =>
                    places.TrueForAll(other =>
                        (one.Row == other.Row) == (CategoryAt(one.Cell) == CategoryAt(other.Cell))
                    )
                )
                ? places.ConvertAll(place => cells[place.Cell])
                : null;
        }
    }

    /// <summary>
    /// Adds planks to words that aren't glued. Each of these words is in a different category and a different row. The
    /// screwdrivers that remove the planks are on words of other categories.
    /// </summary>
    private List<(int Boarded, int Carrier)>? Board(List<int> cells, HashSet<int> glued)
    {
        var free = Enumerable.Range(0, visibleCells).Where(cell => !words[cells[cell]].IsPictureCategory).ToList();
        random.Shuffle(free);
        var boarded = free.Where(cell => !glued.Contains(cells[cell]))
            .DistinctBy(cell => cell / Columns)
            .DistinctBy(cell => CategoryOf(cells[cell]))
            .Take(shape.BoardedWords)
            .Select(cell => cells[cell])
            .ToList();
        var locked = boarded.Select(CategoryOf).ToHashSet();
        var carriers = free.Select(cell => cells[cell]).Where(word => !locked.Contains(CategoryOf(word)));
        var planks = boarded.Concat(boarded.Where(_ => random.Next(2) == 0)).Zip(carriers).ToList();
        return boarded.Count == shape.BoardedWords && planks.Count >= boarded.Count ? planks : null;
    }
}
