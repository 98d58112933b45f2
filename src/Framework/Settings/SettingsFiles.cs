namespace Vex.RemoteConfigs;

/// <summary>
/// The settings that people edit: in content/settings each record has a file with its name, in which stand the fields that
/// differ from the defaults. More files can lie over it, as in "GameplaySettings.local.json", and over them what the
/// environment has under "LEXORA_GameplaySettings".
/// </summary>
internal static class SettingsFiles
{
    public static AbstractConfig Load(Type type)
    {
        var record = (AbstractConfig)JsonRecord.Create(type);
        foreach (var (name, read) in SourcesOf(type))
        {
            var faults = new List<string>();
            try
            {
                record.Take(Fill, faults);
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                faults.Add(exception.Message);
            }

            faults.ForEach(fault => Log.Error($"[SettingsFiles] {name}: {fault}"));

            bool Fill()
            {
                faults.AddRange(JsonRecord.Fill(record, read()));
                return true;
            }
        }

        return record;
    }

    private static IEnumerable<(string Name, Func<string> Read)> SourcesOf(Type type)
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
