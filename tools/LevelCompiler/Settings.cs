/*
 * Parses one named JSON file per call and keeps nothing between calls.
 */
using System.Text.Json;

namespace Lexora.LevelCompiler;

/// <summary>Reads the game's settings from <c>content/settings</c>.</summary>
internal static class Settings
{
    /// <summary>
    /// The document stays undisposed, because the returned element can only be read while it is
    /// open.
    /// </summary>
    public static JsonElement Read(string content, string name) =>
        JsonDocument
            .Parse(
                File.ReadAllText(Path.Combine(content, "settings", $"{name}.json")),
                new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip }
            )
            .RootElement;
}
