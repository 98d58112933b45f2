namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Deserializes the documents of the content host.</summary>
public static class ContentSerializer
{
    /// <summary>Parses the settings of a player segment from a JSON list.</summary>
    /// <exception cref="ConfigsDeserializeException">The text isn't a valid list.</exception>
    public static Configs<BatchFileEntity>? DeserializeBatchedConfigContent(string content) =>
        Read<Configs<BatchFileEntity>>($$"""{"{{nameof(Configs<>.ConfigDescription)}}": {{content}}}""");

    /// <exception cref="ConfigsDeserializeException">The text isn't a valid list of player segments.</exception>
    public static SegmentDto[]? DeserializeSegmentsFileContent(string content) => Read<SegmentDto[]>(content);

    private static T? Read<T>(string text)
    {
        try
        {
            return JsonRecord.Read<T>(text);
        }
        catch (JsonException exception)
        {
            throw new ConfigsDeserializeException(exception);
        }
    }
}

/// <summary>The list that a remote settings file contains, such as the settings of a player segment.</summary>
public sealed class Configs<T>
{
    public T[]? ConfigDescription;
}
