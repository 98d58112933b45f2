using System.Collections.Concurrent;
using System.Text.Json;
using Lexora.SoundMaker;

// Usage: SoundMaker RECIPES SOUNDS [--report]. Renders the recipes of one folder into sound files in another and
// deletes all other files there. With --report, also prints how the player hears them.
var recipes = args[0];
var sounds = args[1];
var kit = new Kit(Read<Instrument>("instruments"), Read<Room>("rooms"), SoundFontFile.Open());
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
var played = new ConcurrentDictionary<string, Stereo>();

// Distribute the sounds one by one. By default, a thread gets several neighbors, such as all long pieces of music.
Parallel.ForEach(Partitioner.Create(takes, loadBalance: true), take =>
{
    var sound = take.Recipe.Play(kit, take.Take);
    Mastering.Finish(sound, take.Recipe.Louder);
    FlacFile.Write(PathOf(take.Name), sound);
    if (args.Contains("--report"))
    {
        played[take.Name] = sound;
    }
});

foreach (var old in Directory.GetFiles(sounds, "*.*").Except(takes.Select(take => PathOf(take.Name))))
{
    File.Delete(old);
}

if (args.Contains("--report"))
{
    Report.Print(played, Path.Combine(recipes, ".."));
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
