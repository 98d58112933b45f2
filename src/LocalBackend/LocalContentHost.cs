using System.Buffers.Binary;
using System.IO.Compression;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Lexora.LocalBackend;

/// <summary>
/// The local content host. Serves levels, archives and the variants of settings that the local backend assigns to
/// players. All of them are in a folder that is shipped with the game.
/// </summary>
/// <param name="folder">
/// Contains segments.json, the level collections, and in the folder "dlc" the archives with their hashes.
/// </param>
public sealed partial class LocalContentHost(string folder) : LocalHost
{
    /// <summary>Simulates responses that are cut off in the middle.</summary>
    public bool TruncatesResponses { get; set; }

    /// <summary>
    /// Called for errors in the file with the developers' messages to players. Can be called on any thread.
    /// </summary>
    public Action<string> ReportError { get; init; } = static _ => { };

    protected override Task<Response> Respond(HttpRequestMessage request)
    {
        var content = ReadContent(Uri.UnescapeDataString(request.RequestUri!.AbsolutePath), request.RequestUri.Query);
        return Task.FromResult(
            content == null
                ? new Response(HttpStatusCode.NotFound, [])
                : new(HttpStatusCode.OK, TruncatesResponses ? content[..(content.Length / 2)] : content)
        );
    }

    /// <summary>
    /// Returns the content of a path, or null if there is none. Documents are compressed, unless the name ends with
    /// ".json". Archives and hashes are returned unchanged.
    /// </summary>
    private byte[]? ReadContent(string path, string query)
    {
        if (Download().Match(path) is { Success: true } download)
        {
            var file = Path.Combine([folder, "dlc", .. download.Groups["name"].Value.Split('/')]);
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }

        if (
            Document().Match(path) is not { Success: true } document
            || Text(document.Groups["name"].Value) is not { } text
        )
        {
            return null;
        }

        if (Slice().Match(Uri.UnescapeDataString(query)) is { Success: true } slice)
        {
            text = Slice(text, Number(slice.Groups["from"], 0), Number(slice.Groups["to"], int.MaxValue));
        }

        return document.Groups["kind"].Value == "json" ? text : Pack(text);

        static int Number(Group digits, int defaultValue) =>
            int.TryParse(digits.ValueSpan, out var number) ? number : defaultValue;
    }

    private byte[]? Text(string name)
    {
        var parts = name.Split('/');
        var file = Path.Combine([folder, .. parts]) + ".gz";
        if (File.Exists(file))
        {
            return Unpack(file);
        }

        // Ignore errors in this file, because the local backend already reports them.
        var content = BackendContent.Read(Path.Combine(folder, "segments.json"), Calendar(), static _ => { });
        if (name == "segments")
        {
            return JsonSerializer.SerializeToUtf8Bytes(
                content.Segments.Keys.Select(segment => new SegmentDto(
                    segment,
                    content.SettingsOf(segment).Select(LinkedConfigDto.Of)
                )),
                ResponseJsonContext.Default.IEnumerableSegmentDto
            );
        }

        if (name == "messages")
        {
            return Messages();
        }

        if (parts is ["batched", var segmentName])
        {
            return content.Segments.ContainsKey(segmentName)
                ? JsonSerializer.SerializeToUtf8Bytes(
                    content
                        .SettingsOf(segmentName)
                        .Select(static link => new ConfigVariantDto(
                            link.Config,
                            link.Variant.V,
                            link.Name,
                            link.Variant.Text
                        )),
                    ResponseJsonContext.Default.IEnumerableConfigVariantDto
                )
                : null;
        }

        return
            parts is [var config, var variant]
            && content
                .Segments.Keys.SelectMany(content.SettingsOf)
                .FirstOrDefault(link => link.Config == config && link.Name == variant)
                is { } single
            ? Encoding.UTF8.GetBytes(single.Variant.Text)
            : null;
    }

    /// <summary>Returns the developers' messages that players currently see.</summary>
    private byte[] Messages()
    {
        var file = Path.Combine(folder, "messages.json");
        var now = Calendar();
        var messages = File.Exists(file)
            ? LenientJson
                .Read(file, ReportError)
                .List(static row =>
                    row.As(ContentJsonContext.Default.Message, static message =>
                        message.From < message.Until ? null : "it ends before it starts"
                    )
                )
            : [];
        return JsonSerializer.SerializeToUtf8Bytes(
            messages.Where(message => message.From <= now && now < message.Until),
            ContentJsonContext.Default.IEnumerableMessage
        );
    }

    /// <summary>
    /// Returns a range of a JSON list. The list is long, so it is only parsed up to the end of the range.
    /// </summary>
    private static byte[] Slice(byte[] list, int from, int to)
    {
        var reader = new Utf8JsonReader(list);
        reader.Read();
        var start = 0;
        var end = 0;
        for (var index = 0; index < to && reader.Read() && reader.TokenType != JsonTokenType.EndArray; index++)
        {
            if (index == from)
            {
                start = (int)reader.TokenStartIndex;
            }

            reader.Skip();
            end = index < from ? 0 : (int)reader.BytesConsumed;
        }

        return [(byte)'[', .. list.AsSpan(start..end), (byte)']'];
    }

    private static byte[] Pack(byte[] text)
    {
        using var packed = new MemoryStream();
        using (var stream = new GZipStream(packed, CompressionLevel.Fastest))
        {
            stream.Write(text);
        }

        return packed.ToArray();
    }

    private static byte[] Unpack(string file)
    {
        // Read the length of the uncompressed text, which is at the end of a gzip file.
        var packed = File.ReadAllBytes(file);
        var text = new byte[BinaryPrimitives.ReadInt32LittleEndian(packed.AsSpan()[^sizeof(int)..])];
        using var stream = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        stream.ReadExactly(text);
        return text;
    }

    /// <summary>
    /// A message from the developers to all players, with the period in which it is shown. Texts are stored by
    /// language.
    /// </summary>
    internal sealed record Message(
        string Id,
        DateTime From,
        DateTime Until,
        Dictionary<string, string> Title,
        Dictionary<string, string> Text
    );

    /// <summary>
    /// Matches the URL paths of documents. All environments have the same documents. Names can't contain dots, so a URL
    /// can't access files outside of the content folder.
    /// </summary>
    [GeneratedRegex(@"^/v1/configs(-[\w]+)?/[\w.]+/\w+/(?<name>[\w-]+(/[\w-]+)*)\.(?<kind>gz|json)$")]
    private static partial Regex Document();

    [GeneratedRegex(@"^/v1/dlc-\w+/[\w.]+/(?<name>[\w-]+(/[\w-]+)*\.(zip|sha256))$")]
    private static partial Regex Download();

    [GeneratedRegex(@"^\?q=\[(?<from>\d*):(?<to>\d*)\]$")]
    private static partial Regex Slice();
}
