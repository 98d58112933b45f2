using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>One of the game's level collections.</summary>
/// <param name="Folder">The folder in which the game looks for it.</param>
/// <param name="Settings">The settings record that tells the game its place and size.</param>
/// <param name="Plan">The shapes of the levels that a language wants.</param>
/// <param name="FirstId">Where the ids of its levels begin, which are unique in the whole game.</param>
internal sealed record Collection(string Folder, string Settings, int FirstId, Func<LevelWishes, IReadOnlyList<LevelShape>> Plan)
{
    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.MainGame),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.DailyChallenge),
        new("season_levels", "ThematicLevelsCollection", 20_001, LevelPlan.SeasonEvent),
    ];

    public List<Level> Make(Language language)
    {
        var picker = new CategoryPicker(language.Categories, FirstId);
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
