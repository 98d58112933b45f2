using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vex.Downloads;

namespace Lexora.GameMaker;

/// <summary>
/// Creates the page of each mini-game level from the shared files, the game's script, and a file with the words of all
/// languages.
/// </summary>
internal sealed class LevelFolder(GamePlan plan, IReadOnlyList<Puzzles> languages, string source)
{
    private static readonly JsonSerializerOptions UnescapedOptions = new(JsonSerializerDefaults.Web)
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <param name="sounds">
    /// A folder with the game's sounds, to keep the unpacked pages next to the archives, with their own copies of the
    /// sounds. An ordinary browser can't find the game's files. Null to create only the archives.
    /// </param>
    /// <returns>Error messages about levels that can't be created.</returns>
    public List<string> CreateAll(string output, string? sounds)
    {
        var target = Path.Combine(output, "backend", "dlc", "BonusLevels");
        if (Directory.Exists(target))
        {
            Directory.Delete(target, recursive: true);
        }

        var errors = new List<string>();
        foreach (var (name, game) in plan.Games)
        {
            for (var number = 1; number <= plan.Variants; number++)
            {
                var level = GamePlan.NameOf(name, number);
                var folder = Path.Combine(output, "open", level);
                Directory.CreateDirectory(folder);
                foreach (var file in Directory.GetFiles(Path.Combine(source, "shared")))
                {
                    File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);
                }

                File.Copy(
                    Path.Combine(source, "games", name + ".js"),
                    Path.Combine(folder, "game.js"),
                    overwrite: true
                );
                var data = new
                {
                    number,
                    scene = game.Scene,
                    sounds = plan.Sounds,
                    languages = CreateLanguages(name, game, number, errors),
                };
                File.WriteAllText(
                    Path.Combine(folder, "level.js"),
                    $"const LEVEL = {JsonSerializer.Serialize(data, UnescapedOptions)};\n"
                );
                Archive.Pack(folder, Path.Combine(target, level));
                foreach (
                    var file in sounds == null ? [] : plan.Sounds.Values.Select(static sound => sound.File + ".flac")
                )
                {
                    File.Copy(Path.Combine(sounds!, file), Path.Combine(folder, file), overwrite: true);
                }
            }
        }

        if (sounds == null)
        {
            Directory.Delete(Path.Combine(output, "open"), recursive: true);
        }

        return errors;
    }

    /// <summary>Creates the puzzle and the texts of a level in each language.</summary>
    private Dictionary<string, JsonObject> CreateLanguages(string name, Game game, int number, List<string> errors)
    {
        var result = new Dictionary<string, JsonObject>();
        foreach (var puzzles in languages)
        {
            object puzzle;
            try
            {
                puzzle = puzzles.Create(name, number);
            }
            catch (FormatException error)
            {
                errors.Add($"{puzzles.Levels.Path}: error: {GamePlan.NameOf(name, number)}: {error.Message}");
                continue;
            }

            var data = JsonSerializer.SerializeToNode(puzzle, UnescapedOptions)!.AsObject();
            data["title"] = game.Title[puzzles.Levels.Language];
            data["help"] = game.Help[puzzles.Levels.Language].Replace("{X}", (string?)data["category"]);
            foreach (var (key, translations) in plan.Texts)
            {
                data[key] = translations[puzzles.Levels.Language];
            }

            result[puzzles.Levels.Language] = data;
        }

        return result;
    }
}
