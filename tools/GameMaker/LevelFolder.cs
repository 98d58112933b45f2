using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vex.Downloads;

namespace Lexora.GameMaker;

/// <summary>Puts the page of each level together: the shared scripts, the game's own, and a file with the words of all languages.</summary>
internal sealed class LevelFolder(GamePlan plan, IReadOnlyList<WordPool> languages, string source, string sounds)
{
    private static readonly JsonSerializerOptions Plain = new(JsonSerializerDefaults.Web)
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <returns>What is lacking.</returns>
    public List<string> MakeAll(string output, bool staysOpen)
    {
        var target = Path.Combine(output, "backend", "dlc", "BonusLevels");
        if (Directory.Exists(target))
        {
            Directory.Delete(target, recursive: true);
        }

        var faults = new List<string>();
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
                foreach (var (sound, file) in plan.Sounds)
                {
                    File.Copy(
                        Path.Combine(sounds, file + ".flac"),
                        Path.Combine(folder, sound + ".flac"),
                        overwrite: true
                    );
                }

                var texts = TextsOf(name, game, number, faults);
                File.WriteAllText(
                    Path.Combine(folder, "level.js"),
                    $"const LEVEL = {JsonSerializer.Serialize(new { number, scene = game.Scene, languages = texts }, Plain)};\n"
                );
                Archive.Pack(folder, Path.Combine(target, level));
            }
        }

        if (!staysOpen)
        {
            Directory.Delete(Path.Combine(output, "open"), recursive: true);
        }

        return faults;
    }

    private Dictionary<string, JsonObject> TextsOf(string name, Game game, int number, List<string> faults)
    {
        var texts = new Dictionary<string, JsonObject>();
        foreach (var language in languages)
        {
            if (new Puzzles(language, plan.Variants).Make(name, number) is not { } puzzle)
            {
                faults.Add($"{language.Language} has too few words for {GamePlan.NameOf(name, number)}");
                continue;
            }

            var said = JsonSerializer.SerializeToNode(puzzle, Plain)!.AsObject();
            said["title"] = game.Title[language.Language];
            said["help"] = game.Help[language.Language].Replace("{X}", (string?)said["category"]);
            foreach (var (key, byLanguage) in plan.Texts)
            {
                said[key] = byLanguage[language.Language];
            }

            texts[language.Language] = said;
        }

        return texts;
    }
}
