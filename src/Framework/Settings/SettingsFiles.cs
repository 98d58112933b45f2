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
        var record = (AbstractConfig)Activator.CreateInstance(type)!;
        var folder = Path.Combine(Files.ContentFolder, "settings");
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, $"{type.Name}.*json") : [];
        foreach (var file in files.Order(StringComparer.Ordinal))
        {
            Fill(record, Path.GetFileName(file), () => File.ReadAllText(file));
        }

        var variable = $"LEXORA_{type.Name}";
        if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } text)
        {
            Fill(record, variable, () => text);
        }

        return record;
    }

    private static void Fill(AbstractConfig record, string source, Func<string> read)
    {
        try
        {
            foreach (var fault in JsonRecord.Fill(record, read()))
            {
                Log.Error($"[SettingsFiles] {source} can't be read at {fault}");
            }
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SettingsFiles] {source} can't be read: {exception.Message}");
        }
    }
}
