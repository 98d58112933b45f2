using System.Text.Json;

namespace Lexora.LevelCompiler;

/// <summary>The game's settings, as people write them.</summary>
internal static class Settings
{
    public static JsonElement Read(string content, string name) =>
        JsonDocument
            .Parse(
                File.ReadAllText(Path.Combine(content, "settings", $"{name}.json")),
                new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip }
            )
            .RootElement;
}
