using System.Text.Json;
using Lexora.SoundMaker;

// Usage: SoundMaker RECIPES SOUNDS [--report]. Renders the recipes of one folder into sound files in another and
// deletes all other files there. With --report, prints the loudness and the peak of each sound.
var recipes = args[0];
var sounds = args[1];
var kit = new Kit(Read<Instrument>("instruments"), Read<Room>("rooms"));
Directory.CreateDirectory(sounds);

var takes = Read<Recipe>("music")
    .Concat(Read<Recipe>("effects"))
    .SelectMany(sound =>
        Enumerable
            .Range(1, sound.Value.Takes)
            .Select(take =>
                (Name: sound.Value.Takes == 1 ? sound.Key : $"{sound.Key}_{take}", Recipe: sound.Value, Take: take)
            )
    )
    .ToArray();
Parallel.ForEach(takes, take =>
{
    var sound = take.Recipe.Play(kit, take.Take);
    Mastering.Finish(sound, take.Recipe.Louder);
    FlacFile.Write(PathOf(take.Name), sound);
    if (args.Contains("--report"))
    {
        Console.WriteLine(
            $"{take.Name, -36} {Mastering.Loudness(sound), 6:0.0} LUFS {Mastering.Peak(sound), 6:0.0} dB"
        );
    }
});

foreach (var old in Directory.GetFiles(sounds, "*.*").Except(takes.Select(take => PathOf(take.Name))))
{
    File.Delete(old);
}

string PathOf(string name) => Path.Combine(sounds, name + ".flac");

Dictionary<string, T> Read<T>(string name) =>
    JsonSerializer.Deserialize<Dictionary<string, T>>(
        File.ReadAllText(Path.Combine(recipes, name + ".json")),
        new JsonSerializerOptions(JsonSerializerDefaults.Web)
        {
            ReadCommentHandling = JsonCommentHandling.Skip,
            AllowTrailingCommas = true,
            UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
        }
    )!;
