using System.Text.Json;
using Lexora.Engine;
using Vex.Json;

namespace Vex.RemoteConfigs;

/// <summary>
/// The settings that people edit: files in content/settings, read in the order of their names. A file names records by
/// their class and in them the fields that it sets; what no file sets keeps the default of its class.
/// </summary>
internal static class SettingsFiles
{
    private static readonly JsonDocumentOptions EditedByHand = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>One record of every class, by name.</summary>
    public static List<AbstractConfig> Load()
    {
        var records = typeof(AbstractConfig).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(AbstractConfig)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (AbstractConfig)Activator.CreateInstance(type)!)
            .ToList();

        var folder = Path.Combine(Files.ContentFolder, "settings");
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                Read(file, records);
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                Log.Error($"[SettingsFiles] {Path.GetFileName(file)} can't be read: {exception.Message}");
            }
        }
        return records;
    }

    private static void Read(string file, List<AbstractConfig> records)
    {
        using var document = JsonDocument.Parse(File.ReadAllBytes(file), EditedByHand);
        foreach (var values in document.RootElement.EnumerateObject())
        {
            if (records.Find(record => record.GetType().Name == values.Name) is { } known)
            {
                JsonRecord.Fill(known, values.Value);
            }
            else
            {
                Log.Error($"[SettingsFiles] {Path.GetFileName(file)} names {values.Name}, which is no settings record");
            }
        }
    }
}
