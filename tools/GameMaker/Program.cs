using Lexora.GameMaker;

// GameMaker CONTENT SOUNDS OUTPUT packs the small games of content/bonus-levels, with the words of all languages and their sounds, as the
// content host has them.
// GameMaker CONTENT SOUNDS OUTPUT --open leaves them unpacked too, for an ordinary browser.
if (args is not [var content, var sounds, var output, .. var rest])
{
    Console.Error.WriteLine("GameMaker CONTENT SOUNDS OUTPUT [--open]");
    return 2;
}

var plan = GamePlan.Read(Path.Combine(content, "bonus-levels", "games.json"));
var words = Directory
    .GetDirectories(Path.Combine(content, "words"))
    .Order(StringComparer.Ordinal)
    .Select(static folder => new WordPool(folder))
    .ToList();
var faults = new LevelFolder(plan, words, Path.Combine(content, "bonus-levels"), sounds).MakeAll(
    output,
    staysOpen: rest.Contains("--open")
);
plan.WriteCollections(output);
faults.ForEach(Console.Error.WriteLine);
return faults.Count == 0 ? 0 : 1;
