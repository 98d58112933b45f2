namespace Lexora.Managers;

/// <content>
/// Reads the picture names and the line breaks of words, which are stored next to the levels of each language.
/// </content>
public sealed partial class WordManager
{
    private readonly Dictionary<string, Dictionary<string, string>> lists = [];

    /// <summary>The name of a word's picture, or null. Most words have none.</summary>
    public string? GetIconSprite(string word) =>
        Find("pictures", Locally.SelectedLanguage, word) ?? Find("pictures", Locally.DefaultLanguage, word);

    public string? GetEmojiSprite(string word) => GetIconSprite(word);

    /// <summary>
    /// Breaks a long text into two lines. The break is between syllables if the language's list contains the word,
    /// otherwise at a space.
    /// </summary>
    public string BreakIntoLines(string text, int maxLineLength) =>
        (
            Find("lines", LevelsRepositoryService.WordsLanguage, text)
            ?? GameManager.FormatTwoLineString(text, maxLineLength)
        ).WithTypographicMarks();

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
