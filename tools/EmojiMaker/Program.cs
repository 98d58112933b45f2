using Lexora.Engine;

// EmojiMaker OUTPUT LIST draws each emoji in the files of a list into OUTPUT, where the game looks for it. What is
// there already stays.
var output = args[0];
var list = args[1];
if (!Emoji.IsFontAvailable)
{
    Console.Error.WriteLine(
        "EmojiMaker : error : The typeface of the emoji is missing: install Noto Color Emoji (on Debian and Ubuntu the package fonts-noto-color-emoji)."
    );
    return 1;
}

Directory.CreateDirectory(output);
var wanted = File.ReadLines(list)
    .Where(static file => !file.EndsWith(".ttf", StringComparison.Ordinal))
    .AsParallel()
    .SelectMany(static file => Emoji.FindAll(File.ReadAllText(file)))
    .ToHashSet();
foreach (
    var name in Directory
        .GetFiles(output)
        .Select(static path => Path.GetFileName(path))
        .Except(wanted.Select(Emoji.FileNameOf))
)
{
    File.Delete(Path.Combine(output, name));
}

wanted
    .Where(text => !File.Exists(Path.Combine(output, Emoji.FileNameOf(text))))
    .AsParallel()
    .ForAll(text => Emoji.Find(text)?.Save(output, text));
return 0;
