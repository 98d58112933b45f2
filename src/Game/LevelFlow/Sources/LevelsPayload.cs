using System.Text;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.Levels;

/// <summary>Parses levels from JSON, which is either a list or an object that contains one.</summary>
internal static class LevelsPayload
{
    public static List<Level> DeserializeLevels(string json)
    {
        json = json.Trim();
        if (json.Length == 0)
        {
            throw new InvalidDataException("Levels payload is empty");
        }

        var levels = json.StartsWith('[')
            ? Read<List<Level>>(json)
            : Read<LevelsRoot>(json)?.levelCollectionData?.levels;
        return levels?.TrueForAll(static level => level != null) == true
            ? levels
            : throw new InvalidDataException("Unsupported levels payload format");
    }

    // Convert the text to bytes here. The serializer would use a pooled buffer, which stays allocated for texts of this
    // size.
    private static T? Read<T>(string json) =>
        JsonSerializer.Deserialize(Encoding.UTF8.GetBytes(json), (JsonTypeInfo<T>)Level.Json.GetTypeInfo(typeof(T)));
}
