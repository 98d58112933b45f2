using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Making;

/// <summary>Lays the words of a level out, and puts glue and planks on them.</summary>
internal sealed class ArrangementMaker(LevelShape shape, List<LevelCell> words, SeededRandom random)
{
    private const int Columns = LevelShape.Columns;

    private readonly int visibleCells = shape.Rows * Columns;

    /// <summary>An arrangement of the wanted kind; whether it plays well only playing shows.</summary>
    public Arrangement Make()
    {
        var hidden = HiddenWords();
        var visible = Enumerable.Range(0, words.Count).Except(hidden).ToList();
        if (shape.Lesson != null)
        {
            visible = LayLesson(visible, shape.Lesson.Replace(" ", ""));
        }
        else if (shape.SwapsAway > 0)
        {
            Disturb(visible);
        }
        else
        {
            Mix(visible);
        }

        List<int> cells = [.. visible, .. hidden];
        return new(cells, Glue(cells), Board(cells));
    }

    private string CategoryOf(int word) => words[word].GetCategoryText();

    /// <summary>
    /// The icon tiles wait, and with them the rest of their categories. On hard levels any other words may wait with them,
    /// so that fewer categories are complete at the start.
    /// </summary>
    private List<int> HiddenWords()
    {
        var pictures = words.Where(word => word.IsPictureCategory).Select(word => word.GetCategoryText()).ToHashSet();
        var icons = Indices(word => pictures.Contains(word.GetWordText()));
        var hosts = icons.Select(CategoryOf).ToHashSet();
        var others = Indices(word => !word.IsPictureCategory && (shape.IsHard || hosts.Contains(word.GetCategoryText())))
            .Except(icons).ToList();
        random.Shuffle(others);
        List<int> hidden = [.. icons, .. others.Take(shape.Pictures * Columns - icons.Count)];
        random.Shuffle(hidden);
        return hidden;
    }

    private List<int> Indices(Func<LevelCell, bool> condition) =>
        [.. words.Index().Where(word => condition(word.Item)).Select(word => word.Index)];

    /// <summary>Gives every word of a category one of the cells with the category's letter.</summary>
    private List<int> LayLesson(List<int> visible, string lesson)
    {
        var letters = lesson.Distinct().Order().ToList();
        random.Shuffle(visible);
        var categories = visible.GroupBy(CategoryOf).OrderBy(category => words[category.First()].IsPictureCategory)
            .Select(category => new Queue<int>(category)).ToList();
        return [.. lesson.Select(letter => categories[letters.IndexOf(letter)].Dequeue())];
    }

    /// <summary>Starts from the solution and swaps words of different rows.</summary>
    private void Disturb(List<int> visible)
    {
        for (var swap = 0; swap < shape.SwapsAway; swap++)
        {
            var one = random.Next(visibleCells);
            var other = (one + Columns * (1 + random.Next(shape.Rows - 1))) % visibleCells;
            (visible[one], visible[other]) = (visible[other], visible[one]);
        }
    }

    /// <summary>Shuffles until no row has more than two words of one category.</summary>
    private void Mix(List<int> visible)
    {
        do
        {
            random.Shuffle(visible);
        }
        while (visible.Chunk(Columns).Any(row => row.CountBy(CategoryOf).Any(category => category.Value > 2)));
    }

    /// <summary>
    /// One pair of different categories stands upright, which takes two neighbouring rows to solve; the other groups lie in
    /// a row and belong together. Two upright pairs could be played into a dead end.
    /// </summary>
    private List<List<int>> Glue(List<int> cells)
    {
        var groups = new List<List<int>>();
        for (var tries = 0; groups.Count < shape.Glue && tries < 200; tries++)
        {
            var upright = groups.Count == 0;
            var cell = random.Next(visibleCells);
            var partner = cell + (upright ? Columns : 1);
            if (partner >= visibleCells || (!upright && partner % Columns == 0))
            {
                continue;
            }

            List<int> group = [cells[cell], cells[partner]];
            if ((CategoryOf(group[0]) == CategoryOf(group[1])) != upright && !groups.Exists(other => other.Intersect(group).Any()))
            {
                groups.Add(group);
            }
        }

        return groups;
    }

    /// <summary>Boards words of different categories in different rows; the screwdrivers sit on words of other categories.</summary>
    private List<(int Boarded, int Carrier)> Board(List<int> cells)
    {
        var free = Enumerable.Range(0, visibleCells).Where(cell => !words[cells[cell]].IsPictureCategory).ToList();
        random.Shuffle(free);
        var boarded = free.DistinctBy(cell => cell / Columns).DistinctBy(cell => CategoryOf(cells[cell]))
            .Take(shape.Boards).Select(cell => cells[cell]).ToList();
        var locked = boarded.Select(CategoryOf).ToHashSet();
        var carriers = new Queue<int>(free.Select(cell => cells[cell]).Where(word => !locked.Contains(CategoryOf(word))));
        return [.. boarded.SelectMany(word => Enumerable.Range(0, 1 + random.Next(2)).Select(_ => (word, carriers.Dequeue())))];
    }
}
