using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>One of the game's level collections: the main game, the daily challenge, or a set of an event.</summary>
/// <param name="Folder">The folder from which the game loads the collection.</param>
/// <param name="Settings">The name of the settings record with the collection's location and size.</param>
/// <param name="FirstId">The ID of the first level. Level IDs are unique in the whole game.</param>
/// <param name="Plan">Plans the number of rows and the obstacles of each level, for one language.</param>
internal sealed record Collection(
    string Folder,
    string Settings,
    int FirstId,
    Func<LevelsFile, IReadOnlyList<LevelShape>> Plan
)
{
    /// <summary>
    /// The maximum share of emoji categories that can't be used yet because they were used recently. The others are
    /// available for the next level.
    /// </summary>
    private const double MaxResting = 0.35;

    /// <summary>The names of the events. The word files of an event start with its name.</summary>
    public static readonly IReadOnlyList<string> Events = ["blossom", "seaside", "harvest", "snowfall"];

    /// <summary>
    /// Event players probably know the categories of the main game up to this level, so event levels mostly use others.
    /// </summary>
    private const int KnownUpTo = 100;

    /// <summary>
    /// The share of the categories that is reserved for the events: 4 means every fourth category. The main game only
    /// uses these after level <see cref="KnownUpTo"/>.
    /// </summary>
    private const int ReservedForEvents = 4;

    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.MainGame),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.DailyChallenge)
        {
            Rest = 60,
            MinRest = 29,
            MemorableRest = 150,
        },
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
                        Rest = LevelPlan.LevelsPerVisit,
                    })
        ),
    ];

    /// <summary>
    /// The sets of all events in the order in which they come during a year. Has the same order as
    /// <c>content/backend/schedule.json</c>, where winter starts with the last set of its event.
    /// </summary>
    public static readonly IReadOnlyList<Collection> Calendar =
    [
        .. All.Where(collection => collection.Event != null)
            .OrderBy(collection => Events.Index().First(theme => theme.Item == collection.Event).Index)
            .ThenBy(collection => collection.Event == "snowfall" ? collection.Set % EventRows.Sets : collection.Set),
    ];

    /// <summary>The main game.</summary>
    public static Collection Main => All[0];

    /// <summary>
    /// The set of event levels that players see before this one, or null if the collection doesn't belong to an event.
    /// </summary>
    public Collection? PreviousEvent =>
        Event == null
            ? null
            : Calendar[
                (Calendar.Index().First(other => other.Item == this).Index + Calendar.Count - 1) % Calendar.Count
            ];

    /// <summary>The event to which the collection belongs, or null.</summary>
    public string? Event { get; private init; }

    /// <summary>The number of this level set within its event, starting at 1.</summary>
    public int Set { get; private init; }

    /// <summary>
    /// The name of the collection's settings record on the content host. Each level set of an event has its own record
    /// there.
    /// </summary>
    public string HostedSettings => Event == null ? Settings : $"{Settings}.{Path.GetFileName(Folder)}";

    /// <summary>The number of levels before a category is used again, if the language has enough categories.</summary>
    public int Rest { get; private init; } = 20;

    /// <summary>
    /// The minimum number of levels before a category is used again, even if the language has few categories.
    /// </summary>
    public int MinRest { get; private init; } = 1;

    /// <summary>
    /// The number of levels before a category from one of the <see cref="LevelsFile.Memorable"/> files is used again.
    /// </summary>
    public int MemorableRest { get; private init; } = 100;

    /// <summary>
    /// Generates the levels for a language. There are fewer levels than planned if it doesn't have enough words.
    /// </summary>
    /// <param name="others">
    /// The levels of the main game. A new level has no category in common with the main game's level of the same
    /// number.
    /// </param>
    public List<Level> Make(Language language, IEnumerable<Level> others)
    {
        var taken = others
            .SelectMany(level => level.GetUniqueCategories(), (level, category) => (level.levelNumber, category))
            .ToHashSet();
        return Start(language, CreatePicker(language, taken), taken, []).ConvertAll(level => level.Result);
    }

    /// <summary>Creates the picker for this collection. All events share the same picker.</summary>
    /// <param name="taken">The categories of the main game's levels, by level number.</param>
    public CategoryPicker CreatePicker(Language language, IReadOnlySet<(int Number, string Category)> taken) =>
        new(
            language.Categories,
            language.Index,
            FirstId,
            GetRest(language),
            Event == null
                ? new HashSet<string>()
                : taken.Where(place => place.Number <= KnownUpTo).Select(place => place.Category).ToHashSet()
        );

    /// <summary>
    /// Chooses the words of all levels one after another, and starts to arrange each level in the background.
    /// </summary>
    /// <param name="taken">
    /// The categories that other collections use, by level number. Levels with the same number don't share a category.
    /// This collection's categories are added, unless it belongs to an event.
    /// </param>
    /// <param name="shortages">Receives a description of everything for which the language has too few words.</param>
    /// <param name="isRepairing">
    /// Whether to replace rows from <c>levels.generated</c> that players would find repetitive. This takes several
    /// seconds.
    /// </param>
    public List<Task<Level>> Start(
        Language language,
        CategoryPicker picker,
        HashSet<(int Number, string Category)> taken,
        List<string> shortages,
        bool isRepairing = false
    )
    {
        var shapes = Plan(language.Requests)
            .Select(
                (shape, index) => shape with { Recorded = language.Generated.GetValueOrDefault((Folder, index + 1)) }
            )
            .ToList();
        if (Event != null)
        {
            shapes = AddEventCategories(
                shapes,
                language.Categories.Where(category => category.BelongsToEvent(Event)).ToList(),
                language.Index,
                picker.StartEvent(GetRecordedLevels(language, PreviousEvent!), isLast: this == Calendar[^1]),
                shortages,
                isRepairing
            );
        }

        var getRest = GetRest(language);
        var byName = language.Categories.ToDictionary(category => category.Name);
        var planned = shapes.ConvertAll(shape =>
            shape.Recorded
            ?? new([.. shape.RequiredCategories.Select(name => (byName[name], (IReadOnlyList<Word>)[]))], null)
        );
        var forEvents = language.Categories.Where(category => Events.Any(category.BelongsToEvent)).ToHashSet();
        picker.StartCollection(planned);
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
                    GetReplacementShapes(shape)
                        .Select(option =>
                            (
                                option.Shape,
                                Content: picker.Pick(
                                    option.Shape,
                                    next,
                                    category => CanReplace(option.Replaced, category, number),
                                    option.Rules
                                )
                                    ?? (
                                        shape.HasSingleTheme
                                            ? throw new WordFileException([picker.DescribeThemeError(number, shape)])
                                            : null
                                    )
                            )
                        )
                )
                .FirstOrDefault(level => level.Content != null);
            if (found.Content == null)
            {
                shortages.Add($"{levels.Count} of {shapes.Count} levels, then there are too few categories");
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
                    $"level {number} can't have {string.Join(", ", missing)}, because too many words are long or fit other categories";
                if (Event == null)
                {
                    throw new WordFileException([$"{language.Code}/levels.json: error: {reason}"]);
                }

                shortages.Add(reason);
            }

            if (isRepairing && shape.Recorded != null)
            {
                found.Content = Repair(found.Shape, found.Content);
                if (
                    shape.IsHard
                    && this == Main
                    && CountMissing(found.Content) > 0
                    && WithoutOnePicture(found.Shape, found.Content) is { } fewer
                    && Repair(fewer.Shape, fewer.Content) is var repaired
                    && CountMissing(repaired) == 0
                )
                {
                    found = (fewer.Shape, repaired);
                }
            }

            var content = found.Content;
            picker.Add(content);
            if (Event == null)
            {
                taken.UnionWith(content.Categories.Select(part => (number, part.Category.Name)));
            }

            levels.Add(Task.Run(new LevelMaker(id++, number, found.Shape, content).Make));

            LevelContent Repair(LevelShape planned, LevelContent level) =>
                picker.Repair(
                    planned,
                    level,
                    next,
                    (replaced, category) =>
                        (Event != null || !shape.RequiredCategories.Contains(replaced.Name))
                        && (
                            category == null
                            || CanReplace(IsSurplus(replaced, shape) ? null : replaced, category, number)
                        ),
                    category => IsNeededSoon(category, number) || IsSurplus(category, shape)
                );

            int CountMissing(LevelContent level) =>
                Math.Max(0, shape.MinMisleadingWords - MisleadingWords.FindAll(level.Categories).Count());
        }

        return levels;

        // Whether a level with a theme is about to use the category.
        bool IsNeededSoon(Category category, int number) =>
            shapes
                .Skip(number)
                .Take(getRest(category) - 1)
                .Any(shape => shape.HasSingleTheme && shape.RequiredCategories.Contains(category.Name));

        // Whether the recorded level has more of the event's categories than planned, and this is one that it can do
        // without.
        bool IsSurplus(Category category, LevelShape shape) =>
            category.BelongsToEvent(Event)
            && !shape.RequiredCategories.Contains(category.Name)
            && shape.Recorded?.Categories.Any(row => row.Category == category) == true;

        // Event categories are replaced with others of the same event.
        bool CanReplace(Category? replaced, Category category, int number) =>
            replaced?.BelongsToEvent(Event) == true ? category.BelongsToEvent(Event) : IsFree(category, number);

        bool IsFree(Category category, int number) =>
            !forEvents.Contains(category)
            && !taken.Contains((number, category.Name))
            && !(
                this == Main
                && language.Requests.Season.Count > 0
                && number <= KnownUpTo
                && category.StableHash % ReservedForEvents == 0
                && !category.IsPicture
            );
    }

    /// <summary>
    /// Returns the shapes and rules with which to generate a level that is missing or invalid in
    /// <c>levels.generated</c>. The caller tries them in this order until one succeeds.
    /// </summary>
    private static IEnumerable<(LevelShape Shape, RestRules Rules, Category? Replaced)> GetReplacementShapes(
        LevelShape shape
    )
    {
        // First try to keep the level from levels.generated, and replace only one of its categories. Most other
        // categories were used too recently, so relax the rules step by step.
        foreach (var rules in RestRules.All)
        {
            foreach (var (changed, replaced) in ReplaceOneCategory(shape))
            {
                yield return (changed, rules, replaced);
            }
        }

        // Generate a new level.
        foreach (var rules in RestRules.All.Where(rules => rules.Divisor == 1))
        {
            yield return (shape, rules, null);
        }

        foreach (var fewer in WithFewerPictures(shape).Skip(1))
        {
            yield return (fewer, RestRules.Strict, null);
        }

        foreach (var rules in RestRules.All.Where(rules => rules.Divisor > 1))
        {
            yield return (shape, rules, null);
        }

        // As a last resort, try again without one of the required categories, and then without any of them.
        foreach (var name in shape.RequiredCategories)
        {
            yield return (
                shape with
                {
                    RequiredCategories = [.. shape.RequiredCategories.Where(other => other != name)],
                },
                RestRules.All[^1],
                null
            );
        }

        yield return (shape with { RequiredCategories = [] }, RestRules.All[^1], null);
    }

    /// <summary>
    /// Returns the shape with all planned pictures, then with fewer and fewer, for languages that don't have enough
    /// picture categories.
    /// </summary>
    private static IEnumerable<LevelShape> WithFewerPictures(LevelShape shape) =>
        Enumerable.Range(0, shape.Pictures + 1).Select(fewer => shape with { Pictures = shape.Pictures - fewer });

    /// <summary>
    /// Removes a picture from a level that has several, because their hidden words leave little room for misleading ones.
    /// The picture's name stays in the level as an ordinary word. Returns null if the level has fewer than two pictures.
    /// </summary>
    private static (LevelShape Shape, LevelContent Content)? WithoutOnePicture(LevelShape shape, LevelContent level) =>
        shape.Pictures < 2
            ? null
            : (
                shape with
                {
                    Pictures = shape.Pictures - 1,
                },
                level with
                {
                    Categories =
                    [
                        .. level.Categories.Where(row =>
                            row.Category != level.Categories.Last(other => other.Category.IsPicture).Category
                        ),
                    ],
                }
            );

    /// <summary>
    /// Returns one shape for each category that the level has in <c>levels.generated</c>, with that category. In each
    /// shape, only that category is replaced.
    /// </summary>
    private static IEnumerable<(LevelShape Shape, Category Replaced)> ReplaceOneCategory(LevelShape shape)
    {
        var categories = shape.HasSingleTheme
            ? []
            : shape.Recorded?.Categories.Select(part => part.Category).ToList() ?? [];
        return categories
            .OrderBy(category => shape.RequiredCategories.Contains(category.Name))
            .Select(replaced =>
                (
                    shape with
                    {
                        RequiredCategories =
                        [
                            .. categories.Where(category => category != replaced).Select(category => category.Name),
                        ],
                    },
                    replaced
                )
            );
    }

    /// <summary>
    /// Makes the event's categories required in its levels. If <c>levels.generated</c> contains all of these levels,
    /// each one keeps its categories. Otherwise, the categories are distributed again.
    /// </summary>
    /// <param name="previous">The categories of the previous event.</param>
    /// <param name="isRepairing">Whether recorded levels only keep as many of the event's categories as planned.</param>
    private List<LevelShape> AddEventCategories(
        List<LevelShape> shapes,
        List<Category> rows,
        CategoryIndex index,
        IReadOnlySet<Category> previous,
        List<string> shortages,
        bool isRepairing
    )
    {
        if (rows.Count < EventRows.Needed(shapes.Count))
        {
            shortages.Add(
                $"{rows.Count} of {EventRows.Needed(shapes.Count)} categories in its files, so they return too often"
            );
        }

        return shapes.TrueForAll(shape => shape.Recorded != null)
            ? shapes.ConvertAll(shape =>
                shape with
                {
                    RequiredCategories =
                    [
                        .. shape
                            .Recorded!.Categories.Select(part => part.Category)
                            .Where(rows.Contains)
                            .OrderBy(previous.Contains)
                            .Take(isRepairing ? EventRows.RowsPerLevel : int.MaxValue)
                            .Select(row => row.Name),
                    ],
                }
            )
            :
            [
                .. shapes.Zip(EventRows.Assign(rows, previous, index, Set - 1, shapes.Count), (shape, required) =>
                    shape with
                    {
                        RequiredCategories = required,
                        Recorded = null,
                    }
                ),
            ];
    }

    private static IEnumerable<LevelContent> GetRecordedLevels(Language language, Collection collection) =>
        language.Generated.Where(level => level.Key.Collection == collection.Folder).Select(level => level.Value);

    /// <summary>
    /// Returns a function that calculates how many levels must pass before a category can be used again. If the
    /// language has few emoji categories, they can be used again sooner.
    /// </summary>
    public Func<Category, int> GetRest(Language language)
    {
        var categoriesPerLevel = Plan(language.Requests)
            .Select(shape => (double)shape.Categories)
            .DefaultIfEmpty(1)
            .Average();
        var emojiRest = Math.Clamp(
            (int)(
                MaxResting
                * language.Categories.Count(category => category.IsEmoji && !IsMemorable(category))
                / categoriesPerLevel
            ),
            MinRest,
            Rest
        );
        return category =>
            IsMemorable(category) ? MemorableRest
            : category.IsEmoji ? emojiRest
            : Rest;

        bool IsMemorable(Category category) => language.Requests.Memorable.Contains(category.Theme);
    }
}
