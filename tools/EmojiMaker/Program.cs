using Lexora.Engine;

// Usage: EmojiMaker OUTPUT LIST. Draws every emoji that occurs in the listed files into OUTPUT. Existing pictures are
// kept, and those of emojis that no longer occur are deleted.
var output = args[0];
var list = args[1];
if (!Emoji.IsFontAvailable)
{
    Console.Error.WriteLine(
        "EmojiMaker : error : The emoji font is missing. Install Noto Color Emoji (package fonts-noto-color-emoji on Debian and Ubuntu)."
    );
    return 1;
}

Directory.CreateDirectory(output);
var emojis = File.ReadLines(list)
    .Where(static file => !file.EndsWith(".ttf", StringComparison.Ordinal))
    .AsParallel()
    .SelectMany(static file => Emoji.FindAll(File.ReadAllText(file)))
    .ToHashSet();
foreach (
    var name in Directory
        .GetFiles(output)
        .Select(static path => Path.GetFileName(path))
        .Except(emojis.Select(Emoji.FileNameOf))
)
{
    File.Delete(Path.Combine(output, name));
}

emojis
    .Where(text => !File.Exists(Path.Combine(output, Emoji.FileNameOf(text))))
    .AsParallel()
    .ForAll(text => Emoji.Find(text)?.Save(output, text));
return 0;
