namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Reads what the content host says about settings.</summary>
public static class ContentSerializer
{
    /// <summary>The variants of one segment: a bare list in the answer.</summary>
    /// <exception cref="ConfigsDeserializeException">The text is no such list.</exception>
    public static Configs<BatchFileEntity>? DeserializeBatchedConfigContent(string content) =>
        Read<Configs<BatchFileEntity>>($$"""{"{{nameof(Configs<>.ConfigDescription)}}": {{content}}}""");

    /// <exception cref="ConfigsDeserializeException">The text is no list of segments.</exception>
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

/// <summary>A list in an object of its own.</summary>
public sealed class Configs<T>
{
    public T[]? ConfigDescription;
}
