using System.Buffers.Binary;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace PlayableLevel.Pages;

/// <summary>How the game and the process of a page talk: each turn has its answer.</summary>
internal static class PageProtocol
{
    /// <summary>More than all that a page may tell in one answer.</summary>
    private const int MaxMessageBytes = 8 * 1024 * 1024;

    public static void Send<T>(Stream to, T message, JsonTypeInfo<T> kind)
    {
        var bytes = JsonSerializer.SerializeToUtf8Bytes(message, kind);
        Span<byte> length = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        to.Write(length);
        to.Write(bytes);
        to.Flush();
    }

    /// <exception cref="IOException">The other side has ended, or sends what is no message.</exception>
    public static T Receive<T>(Stream from, JsonTypeInfo<T> kind)
    {
        Span<byte> length = stackalloc byte[sizeof(int)];
        from.ReadExactly(length);
        if (BinaryPrimitives.ReadInt32LittleEndian(length) is not (> 0 and <= MaxMessageBytes) and var wrong)
        {
            throw new IOException($"A message can't have {wrong} bytes");
        }

        var bytes = new byte[BinaryPrimitives.ReadInt32LittleEndian(length)];
        from.ReadExactly(bytes);
        return JsonSerializer.Deserialize(bytes, kind) ?? throw new IOException("A message is empty");
    }

    /// <summary>Says one of each to itself: the first takes long, and the page shouldn't wait for it.</summary>
    public static void WarmUp()
    {
        using var echo = new MemoryStream();
        Send(
            echo,
            new(0, [new("", 0, 0)], [""], new(new("", "", ""), 0, 0)) { Silent = [0] },
            PageJsonContext.Default.PageTurn
        );
        Send(
            echo,
            new(0, 0, 0, [""], [new(0, "", 0, false)], [new(LogLevel.Info, "")], new("", false)),
            PageJsonContext.Default.PageResponse
        );
        echo.Position = 0;
        Receive(echo, PageJsonContext.Default.PageTurn);
        Receive(echo, PageJsonContext.Default.PageResponse);
    }
}

/// <summary>One turn of a page. In the first it only begins.</summary>
/// <param name="Milliseconds">The page's own time.</param>
/// <param name="Scripts">What the game wants to have run first.</param>
internal sealed record PageTurn(
    double Milliseconds,
    PageEvent[] Events,
    string[] Scripts,
    PageStartInfo? StartInfo = null
)
{
    /// <summary>The voices that have ended.</summary>
    public int[] Silent { get; init; } = [];
}

/// <summary>The page that a process is to play, and the size of its view.</summary>
internal sealed record PageStartInfo(PageAddress Address, int Width, int Height);

/// <summary>Something that the page hears of, such as a press.</summary>
internal sealed record PageEvent(string Type, float X, float Y, bool IsPressed = false)
{
    /// <summary>The player pressed Escape.</summary>
    public static readonly PageEvent Escape = new("keydown", 0, 0);
}

/// <summary>What came of a turn.</summary>
/// <param name="Width">Of the new picture, as is its height; 0 when the page looks as before.</param>
/// <param name="Next">Milliseconds until the page wants its next turn: 0 for the next frame, -1 while nothing happens.</param>
internal sealed record PageResponse(
    int Width,
    int Height,
    double Next,
    string[] Messages,
    PageSoundCommand[] Sounds,
    PageLogLine[] Lines,
    PageFailure? End
)
{
    /// <summary>Brings a message ahead of the turn's answer, which may never come.</summary>
    public bool IsUnderWay { get; init; }

    /// <summary>Whether the page handled the Escape key itself and wants to stay open.</summary>
    public bool HandlesEscape { get; init; }
}

/// <summary>What a voice of the page is to do.</summary>
/// <param name="File">What it begins to play; none when only its volume changes.</param>
/// <param name="Volume">Ends it below 0.</param>
internal sealed record PageSoundCommand(int Voice, string? File, float Volume, bool Loops);

/// <summary>A line for the log.</summary>
internal sealed record PageLogLine(LogLevel Level, string Text);

/// <summary>Why there is no more to come of a page.</summary>
/// <param name="IsTerminated">Whether it was ended or took its process down, and isn't just in error.</param>
internal sealed record PageFailure(string Message, bool IsTerminated);

[JsonSourceGenerationOptions(NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals)]
[JsonSerializable(typeof(PageTurn))]
[JsonSerializable(typeof(PageResponse))]
internal sealed partial class PageJsonContext : JsonSerializerContext;
