using Lexora.GameMaker;

// GameMaker CONTENT SOUNDS OUTPUT [--open]
// Creates the archives of all mini-games in content/bonus-levels for the content host, with their words and sounds.
// --open also keeps the unpacked pages, which run in an ordinary browser.
if (args is not [var content, var sounds, var output, .. var options])
{
    Console.Error.WriteLine("Usage: GameMaker CONTENT SOUNDS OUTPUT [--open]");
    return 2;
}

var plan = GamePlan.Read(Path.Combine(content, "bonus-levels", "games.json"));
var languages = Directory
    .GetDirectories(Path.Combine(content, "words"))
    .Order(StringComparer.Ordinal)
    .Select(static folder => new WordPool(folder))
    .ToList();
var errors = new LevelFolder(plan, languages, Path.Combine(content, "bonus-levels"), sounds).CreateAll(
    output,
    keepsUnpacked: options.Contains("--open")
);
plan.WriteCollections(output);
errors.ForEach(Console.Error.WriteLine);
return errors.Count == 0 ? 0 : 1;
