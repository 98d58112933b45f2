using System.Text.Json;
using Lexora.Engine;
using Vex.Json;

namespace Vex.RemoteConfigs;

/// <summary>
/// The settings that people edit: in content/settings each record has a file with its name, in which stand the fields that
/// differ from the defaults. More files can lie over it, as in "GameplaySettings.local.json".
/// </summary>
internal static class SettingsFiles
{
    public static AbstractConfig Load(Type type)
    {
        var record = (AbstractConfig)Activator.CreateInstance(type)!;
        try
        {
            var folder = Path.Combine(Files.ContentFolder, "settings");
            foreach (var file in Directory.GetFiles(folder, $"{type.Name}.*json").Order(StringComparer.Ordinal))
            {
                JsonRecord.Fill(record, File.ReadAllText(file));
            }
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SettingsFiles] {type.Name} can't be read: {exception.Message}");
        }

        return record;
    }
}
