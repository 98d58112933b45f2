/*
 * Provides the texts for each language from two layers: files shipped in the content folder, read
 * by Init, and a remote table, read by ApplyJson. GetValue asks the remote layer first and falls
 * back to the shipped one key by key, so a remote table may cover just some of the texts. Both
 * readers store their texts through Add, which drops empty ones.
 */
namespace Lexora.Configs;

/// <summary>The texts of all languages. Texts of the remote table replace those of the shipped files.</summary>
public sealed class LocalizationCollection : AbstractConfig, ILocalizationProvider
{
    private const string DefaultDataPath = "texts";
    private const string KeyColumn = "key";

    private readonly Dictionary<string, Dictionary<string, string>> languageMaps = [];
    private Dictionary<string, Dictionary<string, string>> remoteMaps = [];

    /// <summary>
    /// Joins both layers anew on each access, so a language that exists in just one of them counts
    /// too.
    /// </summary>
    public IReadOnlyCollection<string> AvailableLanguages => [.. languageMaps.Keys.Union(remoteMaps.Keys)];

    protected override bool IsAllOrNothing => true;

    /// <summary>
    /// Adds the separator between language and region that is missing in the remote table: "ptBR" becomes "pt_BR".
    /// </summary>
    public static string NormalizeLanguageCode(string code) => code.Length == 4 ? $"{code[..2]}_{code[2..]}" : code;

    [Unused]
    public string GetNormalizedLanguageCode(string code) => NormalizeLanguageCode(code);

    public void Init()
    {
        // Clears the shipped layer alone, so a remote table applied earlier stays in force.
        languageMaps.Clear();
        var folder = Path.Combine(Files.ContentFolder, DefaultDataPath);
        foreach (var file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [])
        {
            var errors = new List<string>();
            try
            {
                foreach (
                    var (key, text) in JsonRecord.Read<Dictionary<string, string?>>(File.ReadAllText(file), errors)
                        ?? []
                )
                {
                    // The file name is the language code as it stands: pt_BR.json fills "pt_BR".
                    Add(languageMaps, Path.GetFileNameWithoutExtension(file), key, text);
                }
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                // A file that cannot be read is reported below and the loop goes on, so the other
                // languages still load.
                errors.Add(exception.Message);
            }

            errors.ForEach(error =>
                Log.Error($"[LocalizationCollection] Failed to read {Path.GetFileName(file)}: {error}")
            );
        }

        if (languageMaps.Count == 0)
        {
            Log.Error($"[LocalizationCollection] Resource not found or empty: {DefaultDataPath}");
        }
    }

    public string? GetValue(string languageID, string key) =>
        remoteMaps.GetValueOrDefault(languageID)?.GetValueOrDefault(key)
        ?? languageMaps.GetValueOrDefault(languageID)?.GetValueOrDefault(key);

    public bool HasKey(string languageID, string key) => GetValue(languageID, key) != null;

    public bool HasLanguage(string languageID) => AvailableLanguages.Contains(languageID);

    public IReadOnlyCollection<string> GetAllLanguages() => AvailableLanguages;

    /// <summary>Reads the remote table. Each row has a key and one text per language code.</summary>
    public override void ApplyJson(string json) => ApplyJson<List<Dictionary<string, string?>>>(json, rows =>
        {
            // Filled apart from remoteMaps, which is replaced at the very end, so a table that is
            // refused leaves the previous texts in place.
            var table = new Dictionary<string, Dictionary<string, string>>();
            foreach (var row in rows)
            {
                foreach (var (code, text) in row.Where(column => column.Key != KeyColumn))
                {
                    // A row with key "HINT" and columns "en" and "ptBR" adds one text to "en" and
                    // one to "pt_BR". In a row without a key, Add skips the texts.
                    Add(table, NormalizeLanguageCode(code), row.GetValueOrDefault(KeyColumn), text);
                }
            }

            // Counting languages would not do, because Add creates a language's entry even when it
            // then drops the text.
            remoteMaps = table.Values.Any(static texts => texts.Count > 0)
                ? table
                : throw new JsonException("The table would leave the game without texts");
        });

    private static void Add(
        Dictionary<string, Dictionary<string, string>> table,
        string language,
        string? key,
        string? text
    )
    {
        if (!table.TryGetValue(language, out var texts))
        {
            texts = table[language] = [];
        }

        // An empty remote cell is left out rather than stored, so GetValue still finds the shipped
        // text. If a key occurs twice, the later text wins.
        if (!string.IsNullOrEmpty(key) && !string.IsNullOrEmpty(text))
        {
            texts[key] = text;
        }
    }
}
