using System.IO.Compression;
using System.Text.Json;

namespace Lexora.GameMaker;

/// <summary>
/// The content of content/bonus-levels/games.json: the mini-games with their colors and texts, and when they are
/// offered.
/// </summary>
internal sealed record GamePlan
{
    private static readonly JsonSerializerOptions LenientOptions = new(JsonSerializerDefaults.Web)
    {
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>Number of levels that are generated for each mini-game.</summary>
    public required int Variants { get; init; }

    public required IReadOnlyDictionary<string, Game> Games { get; init; }

    /// <summary>Texts that all games share, by name and language.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Texts { get; init; }

    /// <summary>The sounds by the names that pages use.</summary>
    public required IReadOnlyDictionary<string, Sound> Sounds { get; init; }

    public required IReadOnlyDictionary<string, Collection> Collections { get; init; }

    public static GamePlan Read(string path) =>
        JsonSerializer.Deserialize<GamePlan>(File.ReadAllText(path), LenientOptions)!;

    public static string NameOf(string game, int number) => $"{game}-{number}";

    /// <summary>Writes a list of bonus levels with their rewards for each segment of players.</summary>
    public void WriteCollections(string output)
    {
        foreach (var (name, collection) in Collections)
        {
            var path = Path.Combine(output, "backend", "bonus_levels", name + ".gz");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using var file = new GZipStream(File.Create(path), CompressionLevel.Optimal);
            JsonSerializer.Serialize(file, LevelsOf(collection));
        }
    }

    private IEnumerable<object> LevelsOf(Collection collection)
    {
        var mainLevel = collection.FirstLevel;
        for (var index = 0; index < Variants * collection.Games.Count; index++)
        {
            var game = collection.Games[index % collection.Games.Count];
            var level = NameOf(game, index / collection.Games.Count + 1);
            yield return new
            {
                Id = level,
                MainLevelIndex = mainLevel,
                LevelName = level,
                LevelType = game,
                Reward = JsonSerializer.Serialize(
                    collection
                        .Rewards[index % collection.Rewards.Count]
                        .Select(static reward => new { itemId = reward.Key, amount = reward.Value })
                ),
            };
            mainLevel += collection.Steps[index % collection.Steps.Count];
        }
    }
}

/// <param name="Scene">Colors and shape of the landscape, and the colors of the tray.</param>
/// <param name="Title">The title by language.</param>
/// <param name="Help">The help text by language. "{X}" is replaced by the name of the category.</param>
internal sealed record Game(
    JsonElement Scene,
    IReadOnlyDictionary<string, string> Title,
    IReadOnlyDictionary<string, string> Help
);

/// <summary>A sound of the game that pages play, too.</summary>
/// <param name="File">The name of a file in content/sounds, without its extension.</param>
/// <param name="Volume">From 0 to 1.</param>
internal sealed record Sound(string File, double Volume);

/// <summary>The bonus levels for one segment of players.</summary>
/// <param name="FirstLevel">The main level at which the first bonus level is offered.</param>
/// <param name="Steps">Numbers of main levels between one bonus level and the next. The list is repeated.</param>
/// <param name="Rewards">Rewards of the bonus levels. The list is repeated.</param>
internal sealed record Collection(
    int FirstLevel,
    IReadOnlyList<int> Steps,
    IReadOnlyList<string> Games,
    IReadOnlyList<IReadOnlyDictionary<string, int>> Rewards
);
