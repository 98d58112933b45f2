using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>One of the game's level collections.</summary>
/// <param name="Folder">The folder in which the game looks for it.</param>
/// <param name="Settings">The settings record that tells the game its place and size.</param>
/// <param name="FirstId">Where the ids of its levels begin, which are unique in the whole game.</param>
/// <param name="Plan">The shapes of the levels that a language wants.</param>
internal sealed record Collection(
    string Folder,
    string Settings,
    int FirstId,
    Func<LevelsFile, IReadOnlyList<LevelShape>> Plan
)
{
    /// <summary>The part of a language's categories that may rest at a time, so that there is always a choice.</summary>
    private const double Used = 0.77;

    /// <summary>The events, each with levels of its own. Their categories are in files that begin with these names.</summary>
    public static readonly IReadOnlyList<string> Events = ["blossom", "seaside", "harvest", "snowfall"];

    /// <summary>Who has won so many levels knows their categories: an event has others for the most part.</summary>
    private const int Early = 100;

    /// <summary>One category in so many comes after those levels, for the events to have it first.</summary>
    private const int KeptBack = 4;

    /// <summary>So many are tried in place of one that an event's level loses.</summary>
    private const int MaxOthers = 5;

    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.MainGame),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.DailyChallenge) { Rest = 60 },
        .. Events.SelectMany(
            (theme, index) =>
                Enumerable
                    .Range(1, EventRows.Sets)
                    .Select(set => new Collection(
                        $"season_levels/{theme}-{set}",
                        "ThematicLevelsCollection",
                        19_901 + 1000 * index + 100 * set,
                        requests => LevelPlan.Event(requests, theme, set)
                    )
                    {
                        Event = theme,
                        Set = set,
                    })
        ),
    ];

    /// <summary>The main game.</summary>
    public static Collection Main => All[0];

    /// <summary>The event that plays it, if one does.</summary>
    public string? Event { get; private init; }

    /// <summary>Which of an event's sets it is, from 1.</summary>
    public int Set { get; private init; }

    /// <summary>The settings record's name on the host, which has one for each set of an event's levels.</summary>
    public string Hosted => Event == null ? Settings : $"{Settings}.{Path.GetFileName(Folder)}";

    /// <summary>Among so many levels in a row a category should stand once.</summary>
    public int Rest { get; private init; } = 20;

    /// <summary>The levels that a language wants, or the first of them if it has words for no more.</summary>
    /// <param name="others">The main game's levels: those of the same number must be of other categories.</param>
    public List<Level> Make(Language language, IEnumerable<Level> others)
    {
        var taken = others
            .SelectMany(level => level.GetUniqueCategories(), (level, category) => (level.levelNumber, category))
            .ToHashSet();
        return Start(language, PickerFor(language, taken), taken, []).ConvertAll(level => level.Result);
    }

    /// <summary>Chooses for this collection, and for those events that come after it.</summary>
    /// <param name="taken">The categories of the main game's levels, by number.</param>
    public CategoryPicker PickerFor(Language language, IReadOnlySet<(int Number, string Category)> taken) =>
        new(
            language.Categories,
            language.Index,
            FirstId,
            RestIn(language),
            Event == null
                ? new HashSet<string>()
                : taken.Where(place => place.Number <= Early).Select(place => place.Category).ToHashSet()
        );

    /// <summary>Chooses the words of all levels, one after another; meanwhile the first are being made.</summary>
    /// <param name="taken">The categories that stand elsewhere in the level of a number. Those of these levels are added, but for an event's.</param>
    /// <param name="lacks">Is told what the language has too few words for.</param>
    public List<Task<Level>> Start(
        Language language,
        CategoryPicker picker,
        HashSet<(int Number, string Category)> taken,
        List<string> lacks
    )
    {
        var shapes = Plan(language.Wishes)
            .Select((shape, index) => shape with { Before = language.Generated.GetValueOrDefault((Folder, index + 1)) })
            .ToList();
        if (Event != null)
        {
            shapes = WithRows(
                shapes,
                language.Categories.Where(category => category.BelongsToEvent(Event)).ToList(),
                language.Index,
                lacks
            );
        }

        var byName = language.Categories.ToDictionary(category => category.Name);
        var planned = shapes.ConvertAll(shape =>
            shape.Before
            ?? new([.. shape.RequiredCategories.Select(name => (byName[name], (IReadOnlyList<Word>)[]))], null)
        );
        var forEvents = language.Categories.Where(category => Events.Any(category.BelongsToEvent)).ToHashSet();
        picker.Begin(planned);
        var levels = new List<Task<Level>>();
        var id = FirstId;
        foreach (var (index, shape) in shapes.Index())
        {
            while (!LevelMaker.SuitsId(id, shape))
            {
                id++;
            }

            var number = index + 1;
            var next = planned[number..];
            var found = WithFewerPictures(shape)
                .Select(shape => (Shape: shape, Content: picker.ReuseLevel(shape, next)))
                .Concat(
                    GetReplacementShapes(shape, planned, index)
                        .Select(way =>
                            (
                                way.Shape,
                                Content: picker.Pick(way.Shape, next, category => IsFree(category, number), way.Rules)
                            )
                        )
                )
                .FirstOrDefault(level => level.Content != null);
            if (found.Content == null)
            {
                lacks.Add($"{levels.Count} of {shapes.Count} levels, then there are too few categories");
                break;
            }

            var missing = shape
                .RequiredCategories.Except(found.Content.Categories.Select(part => part.Category.Name))
                .ToList();
            if (
                missing.Count > 0
                && (
                    Event == null
                    || found.Content.Categories.Count(part => part.Category.BelongsToEvent(Event))
                        < shape.RequiredCategories.Count
                )
            )
            {
                var reason =
                    $"level {number} does without {string.Join(", ", missing)}: too many words are long or fit others";
                if (Event == null)
                {
                    throw new WordFileException([$"{language.Code}/levels.json: error: {reason}"]);
                }

                lacks.Add(reason);
            }

            if (Event == null)
            {
                taken.UnionWith(found.Content.Categories.Select(part => (number, part.Category.Name)));
            }

            levels.Add(Task.Run(new LevelMaker(id++, number, found.Shape, found.Content).Make));
        }

        return levels;

        bool IsFree(Category category, int number) =>
            !forEvents.Contains(category)
            && !taken.Contains((number, category.Name))
            && !(
                this == Main
                && language.Wishes.Season.Count > 0
                && number <= Early
                && category.StableHash % KeptBack == 0
                && !category.IsPicture
            );
    }

    /// <summary>The ways to generate a level that can't stay as it was. They are tried one after another until one succeeds.</summary>
    private IEnumerable<(LevelShape Shape, RestRules Rules)> GetReplacementShapes(
        LevelShape shape,
        List<LevelContent> planned,
        int index
    )
    {
        var others = Others(planned, index);

        // Replace a single category. Between levels that stay, hardly any category has rested long enough, so relax the rules.
        foreach (var rules in RestRules.All)
        {
            foreach (var changed in ReplaceOneCategory(shape, others))
            {
                yield return (changed, rules);
            }
        }

        // Replace all of them.
        foreach (var rules in RestRules.All.Where(rules => rules.Divisor == 1))
        {
            yield return (shape, rules);
        }

        foreach (var fewer in WithFewerPictures(shape).Skip(1))
        {
            yield return (fewer, RestRules.Strict);
        }

        foreach (var rules in RestRules.All.Where(rules => rules.Divisor > 1))
        {
            yield return (shape, rules);
        }

        // The required categories don't go together.
        foreach (var name in shape.RequiredCategories)
        {
            yield return (
                shape with
                {
                    RequiredCategories = [.. shape.RequiredCategories.Where(other => other != name)],
                },
                RestRules.All[^1]
            );
        }

        yield return (shape with { RequiredCategories = [] }, RestRules.All[^1]);
    }

    /// <summary>A language whose pictures have all met does with fewer of them.</summary>
    private static IEnumerable<LevelShape> WithFewerPictures(LevelShape shape) =>
        Enumerable.Range(0, shape.Pictures + 1).Select(fewer => shape with { Pictures = shape.Pictures - fewer });

    /// <summary>A level that was dealt before with another category in place of one; for what is written for the event, with another such.</summary>
    private static IEnumerable<LevelShape> ReplaceOneCategory(LevelShape shape, IReadOnlyList<string> others)
    {
        var names = shape.HasSingleTheme
            ? []
            : shape.Before?.Categories.Select(part => part.Category.Name).ToList() ?? [];
        return names
            .OrderBy(shape.RequiredCategories.Contains)
            .SelectMany(invalid =>
                (shape.RequiredCategories.Contains(invalid) ? others.DefaultIfEmpty() : [null]).Select(other =>
                    shape with
                    {
                        RequiredCategories =
                        [
                            .. names.Where(name => name != invalid),
                            .. other == null ? [] : new[] { other },
                        ],
                    }
                )
            );
    }

    /// <summary>What is written for the event and stands in none of the levels around one, the rarest first.</summary>
    private List<string> Others(List<LevelContent> planned, int index) =>
        Event == null
            ? []
            :
            [
                .. planned
                    .Index()
                    .SelectMany(
                        level => level.Item.Categories,
                        (level, part) => (part.Category, Distance: Math.Abs(level.Index - index))
                    )
                    .Where(use => use.Category.BelongsToEvent(Event))
                    .GroupBy(use => use.Category.Name, use => use.Distance)
                    .Where(uses => uses.Min() >= EventRows.MinDistance)
                    .OrderBy(uses => uses.Count())
                    .Select(uses => uses.Key)
                    .Take(MaxOthers),
            ];

    /// <summary>Adds what is written for the event. A set that was dealt before keeps it.</summary>
    private List<LevelShape> WithRows(
        List<LevelShape> shapes,
        List<Category> rows,
        CategoryIndex index,
        List<string> lacks
    )
    {
        if (rows.Count < EventRows.Needed(shapes.Count))
        {
            lacks.Add(
                $"{rows.Count} of {EventRows.Needed(shapes.Count)} categories in its files, so they return often"
            );
        }

        return shapes.TrueForAll(shape => shape.Before != null)
            ? shapes.ConvertAll(shape =>
                shape with
                {
                    RequiredCategories =
                    [
                        .. shape
                            .Before!.Categories.Select(part => part.Category)
                            .Where(rows.Contains)
                            .Select(row => row.Name),
                    ],
                }
            )
            :
            [
                .. shapes.Zip(EventRows.Assign(rows, index, Set - 1, shapes.Count), (shape, wanted) =>
                    shape with
                    {
                        RequiredCategories = wanted,
                        Before = null,
                    }
                ),
            ];
    }

    /// <summary>For how many levels each category rests: as long as it should, or as the language's words allow.</summary>
    private Func<Category, int> RestIn(Language language)
    {
        var inLevel = Plan(language.Wishes).Select(shape => (double)shape.Categories).DefaultIfEmpty(1).Average();
        var daily = Math.Clamp(
            (int)(
                Used
                * language.Categories.Count(category =>
                    category.IsEmoji && !category.Traits.Contains(CategoryTrait.Guess)
                )
                / inLevel
            ),
            1,
            Rest
        );
        return category => category.IsEmoji ? daily : Rest;
    }
}
