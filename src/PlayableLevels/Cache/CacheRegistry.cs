using System.Text;
using System.Text.Json.Serialization;

namespace PlayableLevel.Feature.Cache;

/// <summary>An installed level.</summary>
public sealed record CacheEntry
{
    public string? LevelId;

    /// <summary>SHA-256 of the installed archive; empty if only an unpacked folder was found.</summary>
    public string? Sha256;

    public long CreatedAtUtcTicks;
    public long LastUsedAtUtcTicks;
}

public sealed class CacheRegistryDocument
{
    public int SchemaVersion = 1;
    public List<CacheEntry> Entries = [];
}

public interface ICacheRegistryStore
{
    CacheRegistryDocument Load(string path);

    void Save(string path, CacheRegistryDocument document);
}

/// <summary>Stores the list of installed levels in a JSON file. An unreadable file is deleted and replaced.</summary>
public sealed class CacheRegistryStore : ICacheRegistryStore
{
    public CacheRegistryDocument Load(string path)
    {
        if (!File.Exists(path))
        {
            return new();
        }

        try
        {
            var text = File.ReadAllText(path);
            var document =
                text.Length > 0
                    ? JsonSerializer.Deserialize(text, CacheJsonContext.Default.CacheRegistryDocument)
                    : null;
            document ??= new();
            document.Entries = [.. (document.Entries ?? []).Where(static entry => entry != null)];
            return document;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning(
                $"[PlayableLevel] Corrupt cache registry at '{path}', starting fresh. Error: {exception.Message}"
            );
            try
            {
                File.Delete(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[PlayableLevel] Failed to delete corrupt registry at '{path}'. Error: {error.Message}");
            }

            return new();
        }
    }

    public void Save(string path, CacheRegistryDocument document) =>
        Files.Write(
            path,
            Encoding.UTF8.GetBytes(JsonSerializer.Serialize(document, CacheJsonContext.Default.CacheRegistryDocument))
        );
}

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(CacheRegistryDocument))]
internal sealed partial class CacheJsonContext : JsonSerializerContext;
