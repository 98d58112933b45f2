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
        var record = Create(type);
        var sources = new List<(string Name, Func<string> Read)>();
        foreach (var source in SourcesOf(type))
        {
            Fill(record, source);
            SettingsCheck.KeepRight(record, () => Read(type, sources));
            if (record.Lack is not { } lack)
            {
                sources.Add(source);
                continue;
            }

            Log.Error($"[SettingsFiles] {source.Name} would leave the game without {lack}, so it doesn't count");
            record = Read(type, sources);
        }

        return record;
    }

    private static AbstractConfig Create(Type type) => (AbstractConfig)JsonRecord.Create(type);

    private static AbstractConfig Read(Type type, List<(string Name, Func<string> Read)> sources)
    {
        var record = Create(type);
        sources.ForEach(source => Fill(record, source));
        return record;
    }

    private static IEnumerable<(string Name, Func<string> Read)> SourcesOf(Type type)
    {
        var folder = Path.Combine(Files.ContentFolder, "settings");
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, $"{type.Name}*json") : [];
        foreach (var file in files.Where(file => Path.GetFileName(file).StartsWith($"{type.Name}.", StringComparison.Ordinal)).Order(StringComparer.Ordinal))
        {
            yield return (Path.GetFileName(file), () => File.ReadAllText(file));
        }

        var variable = $"LEXORA_{type.Name}";
        if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } text)
        {
            yield return (variable, () => text);
        }
    }

    private static void Fill(AbstractConfig record, (string Name, Func<string> Read) source)
    {
        try
        {
            foreach (var fault in JsonRecord.Fill(record, source.Read()))
            {
                Log.Error($"[SettingsFiles] {source.Name} can't be read at {fault}");
            }
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SettingsFiles] {source.Name} can't be read: {exception.Message}");
        }
    }
}
