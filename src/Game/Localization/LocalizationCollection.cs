namespace Lexora.Configs;

/// <summary>The texts of all languages: the shipped ones, a file for each language, and over them those of a remote table.</summary>
public sealed class LocalizationCollection : AbstractConfig, ILocalizationProvider
{
    private const string DefaultDataPath = "texts";
    private const string KeyColumn = "key";

    private readonly Dictionary<string, Dictionary<string, string>> languageMaps = [];
    private Dictionary<string, Dictionary<string, string>> remoteMaps = [];

    public IReadOnlyCollection<string> AvailableLanguages => [.. languageMaps.Keys.Union(remoteMaps.Keys)];

    protected override bool IsAllOrNothing => true;

    /// <summary>The codes of the table may lack the line between language and region: ptBR is pt_BR.</summary>
    public static string NormalizeLanguageCode(string code) => code.Length == 4 ? $"{code[..2]}_{code[2..]}" : code;

    public string GetNormalizedLanguageCode(string code) => NormalizeLanguageCode(code);

    public void Init()
    {
        languageMaps.Clear();
        var folder = Path.Combine(Files.ContentFolder, DefaultDataPath);
        foreach (var file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [])
        {
            var faults = new List<string>();
            try
            {
                foreach (
                    var (key, text) in JsonRecord.Read<Dictionary<string, string?>>(File.ReadAllText(file), faults)
                        ?? []
                )
                {
                    Add(languageMaps, Path.GetFileNameWithoutExtension(file), key, text);
                }
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                faults.Add(exception.Message);
            }

            faults.ForEach(fault =>
                Log.Error($"[LocalizationCollection] {Path.GetFileName(file)} can't be read: {fault}")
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

    /// <summary>Takes a table whose rows have a key and, by language code, its texts.</summary>
    public override void ApplyJson(string json) => ApplyJson<List<Dictionary<string, string?>>>(json, rows =>
        {
            var table = new Dictionary<string, Dictionary<string, string>>();
            foreach (var row in rows)
            {
                foreach (var (code, text) in row.Where(column => column.Key != KeyColumn))
                {
                    Add(table, NormalizeLanguageCode(code), row.GetValueOrDefault(KeyColumn), text);
                }
            }

            remoteMaps = table.Values.Any(static texts => texts.Count > 0)
                ? table
                : throw new JsonException("it would leave the game without texts");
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

        if (!string.IsNullOrEmpty(key) && !string.IsNullOrEmpty(text))
        {
            texts[key] = text;
        }
    }
}
