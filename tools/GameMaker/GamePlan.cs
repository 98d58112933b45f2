using System.IO.Compression;
using System.Text.Json;

namespace Lexora.GameMaker;

/// <summary>Which small games there are, how they look and what they say, and when players meet them: content/bonus-levels/games.json.</summary>
internal sealed record GamePlan
{
    private static readonly JsonSerializerOptions LenientOptions = new(JsonSerializerDefaults.Web)
    {
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>How many levels each game has.</summary>
    public required int Variants { get; init; }

    public required IReadOnlyDictionary<string, Game> Games { get; init; }

    /// <summary>What every game says, by name and language.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Texts { get; init; }

    /// <summary>The game's sounds, by the names that pages know.</summary>
    public required IReadOnlyDictionary<string, string> Sounds { get; init; }

    public required IReadOnlyDictionary<string, Collection> Collections { get; init; }

    public static GamePlan Read(string path) =>
        JsonSerializer.Deserialize<GamePlan>(File.ReadAllText(path), LenientOptions)!;

    public static string NameOf(string game, int number) => $"{game}-{number}";

    /// <summary>Writes when the players of each segment meet which level, and what it pays.</summary>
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
        for (var place = 0; place < Variants * collection.Games.Count; place++)
        {
            var game = collection.Games[place % collection.Games.Count];
            var level = NameOf(game, place / collection.Games.Count + 1);
            yield return new
            {
                Id = level,
                MainLevelIndex = mainLevel,
                LevelName = level,
                LevelType = game,
                Reward = JsonSerializer.Serialize(
                    collection
                        .Rewards[place % collection.Rewards.Count]
                        .Select(static reward => new { itemId = reward.Key, amount = reward.Value })
                ),
            };
            mainLevel += collection.Steps[place % collection.Steps.Count];
        }
    }
}

/// <param name="Scene">The colours of its scenery and its tray.</param>
/// <param name="Title">By language.</param>
/// <param name="Help">By language. "{X}" stands for the category that the player looks for.</param>
internal sealed record Game(
    JsonElement Scene,
    IReadOnlyDictionary<string, string> Title,
    IReadOnlyDictionary<string, string> Help
);

/// <param name="FirstLevel">The main level at which the first one is offered.</param>
/// <param name="Steps">How many main levels lie between one and the next, over and over.</param>
/// <param name="Rewards">What the levels pay, over and over.</param>
internal sealed record Collection(
    int FirstLevel,
    IReadOnlyList<int> Steps,
    IReadOnlyList<string> Games,
    IReadOnlyList<IReadOnlyDictionary<string, int>> Rewards
);
