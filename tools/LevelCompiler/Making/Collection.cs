using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>One of the game's level collections.</summary>
/// <param name="Folder">The folder in which the game looks for it.</param>
/// <param name="Settings">The settings record that tells the game its place and size.</param>
/// <param name="FirstId">Where the ids of its levels begin, which are unique in the whole game.</param>
internal sealed record Collection(string Folder, string Settings, int FirstId, IReadOnlyList<LevelShape> Plan)
{
    public static readonly IReadOnlyList<Collection> All =
    [
        new("levels", "LevelCollectionConfig", 1, LevelPlan.Main),
        new("emoji_levels", "EmojiLevelCollectionConfig", 10_001, LevelPlan.Emoji),
        new("season_levels", "ThematicLevelsCollection", 20_001, LevelPlan.Season),
    ];

    public List<Level> Make(IReadOnlyList<Category> categories)
    {
        var picker = new CategoryPicker(categories, FirstId);
        var makers = new List<LevelMaker>();
        var id = FirstId;
        foreach (var (index, shape) in Plan.Index())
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
