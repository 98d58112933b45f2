using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>One of the game's level collections.</summary>
/// <param name="Folder">The folder in which the game looks for it.</param>
/// <param name="Settings">The settings record that tells the game its place and size.</param>
/// <param name="FirstId">Where the ids of its levels begin, which are unique in the whole game.</param>
/// <param name="Plan">The shapes of the levels that a language wants.</param>
internal sealed record Collection(string Folder, string Settings, int FirstId, Func<LevelWishes, IReadOnlyList<LevelShape>> Plan)
{
    /// <summary>The part of a language's categories that may rest at a time, so that there is always a choice.</summary>
    private const double Used = 0.9;

    /// <summary>The events, each with levels of its own. Their categories are in files that begin with these names.</summary>
    public static readonly IReadOnlyList<string> Events = ["blossom", "seaside", "harvest", "snowfall"];

    /// <summary>So often an event comes in a year, each time with other levels.</summary>
    private const int Sets = 3;

    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.MainGame),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.DailyChallenge) { Rest = 60 },
        .. Events.SelectMany((theme, index) => Enumerable.Range(1, Sets).Select(set => new Collection(
            $"season_levels/{theme}-{set}", "ThematicLevelsCollection", 19_901 + 1000 * index + 100 * set, wishes => LevelPlan.Event(wishes, theme, set))
        {
            Event = theme,
        })),
    ];

    /// <summary>The main game.</summary>
    public static Collection Main => All[0];

    /// <summary>The event that plays it, if one does.</summary>
    public string? Event { get; private init; }

    /// <summary>The settings record's name on the host, which has one for each set of an event's levels.</summary>
    public string Hosted => Event == null ? Settings : $"{Settings}.{Path.GetFileName(Folder)}";

    /// <summary>Among so many levels in a row a category should stand once.</summary>
    public int Rest { get; private init; } = 20;

    /// <summary>The levels that a language wants, or the first of them if it has words for no more.</summary>
    /// <param name="others">Collections whose levels must be of other categories than those of the same number here.</param>
    public List<Level> Make(Language language, IEnumerable<Level> others) => [.. Start(language, others.SelectMany(
        level => level.GetUniqueCategories(), (level, category) => (level.levelNumber, category)).ToHashSet()).Select(level => level.Result)];

    /// <summary>Chooses the words of all levels, one after another; meanwhile the first are being made.</summary>
    /// <param name="taken">The categories that stand elsewhere in the level of a number. Those of these levels are added.</param>
    public List<Task<Level>> Start(Language language, HashSet<(int Number, string Category)> taken)
    {
        var shapes = Plan(language.Wishes);
        var promised = shapes.Index().SelectMany(level => level.Item.Wanted, (level, name) => (name, Number: level.Index + 1))
            .ToLookup(wish => wish.name, wish => wish.Number);
        var picker = new CategoryPicker(
            language.Categories, FirstId, (number, category) => taken.Contains((number, category.Name)), RestIn(language, shapes));
        var levels = new List<Task<Level>>();
        var id = FirstId;
        foreach (var (index, shape) in shapes.Index())
        {
            while (!LevelMaker.SuitsId(id, shape))
            {
                id++;
            }

            // A language whose pictures have all met does with fewer of them.
            var number = index + 1;
            var found = Enumerable.Range(0, shape.Pictures + 1).Select(fewer => shape with { Pictures = shape.Pictures - fewer })
                .Select(shape => (Shape: shape, Content: picker.Pick(number, shape, promised))).FirstOrDefault(level => level.Content != null);
            if (found.Content == null)
            {
                break;
            }

            taken.UnionWith(found.Content.Categories.Select(part => (number, part.Category.Name)));
            levels.Add(Task.Run(new LevelMaker(id++, number, found.Shape, found.Content).Make));
        }

        return levels;
    }

    /// <summary>For how many levels each category rests: as long as it should, or as the language's words allow.</summary>
    private Func<Category, int> RestIn(Language language, IReadOnlyList<LevelShape> shapes)
    {
        var daily = Turns(category => category.IsEmoji, shapes.Select(shape => (double)shape.Categories).DefaultIfEmpty(1).Average());
        var written = Turns(category => category.IsOf(Event), CategoryPicker.OfEvent);
        return category => Event != null && category.IsOf(Event) ? written : category.IsEmoji ? daily : Rest;

        int Turns(Func<Category, bool> group, double inLevel) =>
            Math.Clamp((int)(Used * language.Categories.Count(group) / inLevel), 1, Rest);
    }
}
