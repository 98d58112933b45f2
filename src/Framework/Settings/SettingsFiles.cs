namespace Vex.RemoteConfigs;

/// <summary>
/// Reads the editable settings. Each record can have a file in content/settings with the fields that differ from the
/// defaults. More specific files override it, such as GameplaySettings.local.json, and the environment variable
/// LEXORA_GameplaySettings overrides those.
/// </summary>
internal static class SettingsFiles
{
    public static AbstractConfig Load(Type type)
    {
        var record = (AbstractConfig)JsonRecord.Create(type);
        foreach (var (name, read) in GetSources(type))
        {
            var errors = new List<string>();
            try
            {
                record.Take(Fill, errors);
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                errors.Add(exception.Message);
            }

            errors.ForEach(error => Log.Error($"[SettingsFiles] {name}: {error}"));

            bool Fill()
            {
                errors.AddRange(JsonRecord.Fill(record, read()));
                return true;
            }
        }

        return record;
    }

    private static IEnumerable<(string Name, Func<string> Read)> GetSources(Type type)
    {
        var folder = Path.Combine(Files.ContentFolder, "settings");
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, $"{type.Name}*json") : [];
        foreach (
            var file in files
                .Where(file => Path.GetFileName(file).StartsWith($"{type.Name}.", StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)
        )
        {
            yield return (Path.GetFileName(file), () => File.ReadAllText(file));
        }

        var variable = $"LEXORA_{type.Name}";
        if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } text)
        {
            yield return (variable, () => text);
        }
    }
}
