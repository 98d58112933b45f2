namespace Lexora.Managers;

/// <content>What is shipped beside the levels of each language: the pictures of words, and how long words break.</content>
public sealed partial class WordManager
{
    private readonly Dictionary<string, Dictionary<string, string>> lists = [];

    /// <summary>The name of a word's picture; most words have none.</summary>
    public string? GetIconSprite(string word) =>
        Find("pictures", Locally.SelectedLanguage, word) ?? Find("pictures", Locally.DefaultLanguage, word);

    public string? GetEmojiSprite(string word) => GetIconSprite(word);

    /// <summary>A text as a tile shows it. A long word breaks between two syllables, if the language's list knows it.</summary>
    public string BreakIntoLines(string text, int maxLineLength) =>
        Find("lines", LevelsRepositoryService.WordsLanguage, text)
        ?? GameManager.FormatTwoLineString(text, maxLineLength);

    private string? Find(string list, string language, string word)
    {
        var path = Path.Combine(Files.ContentFolder, "levels", language, list + ".json");
        if (!lists.TryGetValue(path, out var entries))
        {
            lists[path] = entries = Files.Read(path, static bytes =>
                JsonSerializer.Deserialize(bytes, GameRecords.Default.DictionaryStringString)!
            ) ?? [];
        }

        return entries.GetValueOrDefault(word);
    }
}
