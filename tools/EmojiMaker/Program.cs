using Lexora.Engine;

// EmojiMaker OUTPUT LIST draws each emoji in the files of a list into OUTPUT, where the game looks for it. What is there already stays.
var (output, list) = (args[0], args[1]);
Directory.CreateDirectory(output);
var wanted = File.ReadLines(list).AsParallel().SelectMany(static file => Emoji.In(File.ReadAllText(file))).ToHashSet();
foreach (var name in Directory.GetFiles(output).Select(static path => Path.GetFileName(path)).Except(wanted.Select(Emoji.NameOf)))
{
    File.Delete(Path.Combine(output, name));
}

wanted.Where(text => !File.Exists(Path.Combine(output, Emoji.NameOf(text)))).AsParallel().ForAll(text => Emoji.Find(text)?.Save(output, text));
