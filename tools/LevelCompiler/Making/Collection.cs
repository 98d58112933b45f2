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
    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.MainGame),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.DailyChallenge),
        new("season_levels", "ThematicLevelsCollection", 20_001, LevelPlan.SeasonEvent),
    ];

    /// <param name="others">Collections whose levels must be of other categories than those of the same number here.</param>
    public List<Level> Make(Language language, IEnumerable<Level> others)
    {
        var taken = others.SelectMany(level => level.GetUniqueCategories(), (level, category) => (level.levelNumber, category)).ToHashSet();
        var picker = new CategoryPicker(language.Categories, FirstId, (number, category) => taken.Contains((number, category.Name)));
        var makers = new List<LevelMaker>();
        var id = FirstId;
        foreach (var (index, shape) in Plan(language.Wishes).Index())
        {
            while (!LevelMaker.SuitsId(id, shape))
            {
                id++;
            }

            makers.Add(new(id++, index + 1, shape, picker.Pick(index + 1, shape)));
        }

        return [.. makers.AsParallel().AsOrdered().Select(maker => maker.Make())];
    }
}
