using System.Text;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.Levels;

/// <summary>The text of a level collection, or of a part of one: a list of levels, or an object around it.</summary>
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

    // A text would be turned into bytes in a borrowed buffer, and so long a one stays with the lender for good.
    private static T? Read<T>(string json) =>
        JsonSerializer.Deserialize(Encoding.UTF8.GetBytes(json), (JsonTypeInfo<T>)Level.Json.GetTypeInfo(typeof(T)));
}
