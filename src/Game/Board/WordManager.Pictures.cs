namespace Lexora.Managers;

/// <content>The pictures of words, from the list that is shipped beside the levels of each language.</content>
public sealed partial class WordManager
{
    private readonly Dictionary<string, Dictionary<string, string>> pictures = [];

    /// <summary>The name of a word's picture; most words have none.</summary>
    public string? GetIconSprite(string word) =>
        PicturesOf(Locally.SelectedLanguage).GetValueOrDefault(word) ?? PicturesOf(Locally.DefaultLanguage).GetValueOrDefault(word);

    public string? GetEmojiSprite(string word) => GetIconSprite(word);

    private Dictionary<string, string> PicturesOf(string language)
    {
        if (!pictures.TryGetValue(language, out var list))
        {
            var path = Path.Combine(Files.ContentFolder, "levels", language, "pictures.json");
            pictures[language] = list = Files.Read(path, static bytes => JsonSerializer.Deserialize<Dictionary<string, string>>(bytes)!) ?? [];
        }

        return list;
    }
}
