using System.Buffers.Binary;
using System.IO.Compression;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Lexora.LocalBackend;

/// <summary>
/// The content host on a desktop: answers for settings, levels and archives from the folder that is shipped with the game. The settings
/// are those that the backend links, out of the same file.
/// </summary>
/// <param name="folder">Where segments.json and the level collections lie, and in the folder "dlc" the archives, each beside its hash.</param>
public sealed partial class LocalContentHost(string folder) : LocalHost
{
    /// <summary>Its answers break off in the middle.</summary>
    public bool TruncatesAnswers { get; set; }

    /// <summary>Hears of what is impossible in the messages of the makers, from any thread.</summary>
    public Action<string> ReportError { get; init; } = static _ => { };

    protected override Task<Response> Respond(HttpRequestMessage request)
    {
        var answer = Answer(Uri.UnescapeDataString(request.RequestUri!.AbsolutePath), request.RequestUri.Query);
        return Task.FromResult(
            answer == null
                ? new Response(HttpStatusCode.NotFound, [])
                : new(HttpStatusCode.OK, TruncatesAnswers ? answer[..(answer.Length / 2)] : answer)
        );
    }

    /// <summary>Archives and hashes come as they are, documents packed, or plain for who asks for ".json".</summary>
    private byte[]? Answer(string path, string query)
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

        static int Number(Group digits, int otherwise) =>
            int.TryParse(digits.ValueSpan, out var number) ? number : otherwise;
    }

    private byte[]? Text(string name)
    {
        var parts = name.Split('/');
        var file = Path.Combine([folder, .. parts]) + ".gz";
        if (File.Exists(file))
        {
            return Unpack(file);
        }

        // What is impossible in there, the backend names.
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

        if (parts is ["batched", var wanted])
        {
            return content.Segments.ContainsKey(wanted)
                ? JsonSerializer.SerializeToUtf8Bytes(
                    content
                        .SettingsOf(wanted)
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

    /// <summary>What the makers have to tell players now.</summary>
    private byte[] Messages()
    {
        var (file, now) = (Path.Combine(folder, "messages.json"), Calendar());
        var messages = File.Exists(file)
            ? LenientJson
                .Read(file, ReportError)
                .List(static row =>
                    row.As(ContentJsonContext.Default.Message, static message =>
                        message.From < message.Until ? null : "it ends before it begins"
                    )
                )
            : [];
        return JsonSerializer.SerializeToUtf8Bytes(
            messages.Where(message => message.From <= now && now < message.Until),
            ContentJsonContext.Default.IEnumerableMessage
        );
    }

    /// <summary>The entries of a list from one place up to another. It is long, so it isn't taken apart for that.</summary>
    private static byte[] Slice(byte[] list, int from, int to)
    {
        var reader = new Utf8JsonReader(list);
        reader.Read();
        var (start, end) = (0, 0);
        for (var place = 0; place < to && reader.Read() && reader.TokenType != JsonTokenType.EndArray; place++)
        {
            if (place == from)
            {
                start = (int)reader.TokenStartIndex;
            }

            reader.Skip();
            end = place < from ? 0 : (int)reader.BytesConsumed;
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
        // A packed file ends with the length of its text.
        var packed = File.ReadAllBytes(file);
        var text = new byte[BinaryPrimitives.ReadInt32LittleEndian(packed.AsSpan()[^sizeof(int)..])];
        using var stream = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        stream.ReadExactly(text);
        return text;
    }

    /// <summary>What the makers tell players between two moments, by language.</summary>
    internal sealed record Message(
        string Id,
        DateTime From,
        DateTime Until,
        Dictionary<string, string> Title,
        Dictionary<string, string> Text
    );

    /// <summary>Every environment has the same documents. No part of a name can lead out of the folder.</summary>
    [GeneratedRegex(@"^/v1/configs(-[\w]+)?/[\w.]+/\w+/(?<name>[\w-]+(/[\w-]+)*)\.(?<kind>gz|json)$")]
    private static partial Regex Document();

    [GeneratedRegex(@"^/v1/dlc-\w+/[\w.]+/(?<name>[\w-]+(/[\w-]+)*\.(zip|sha256))$")]
    private static partial Regex Download();

    [GeneratedRegex(@"^\?q=\[(?<from>\d*):(?<to>\d*)\]$")]
    private static partial Regex Slice();
}
