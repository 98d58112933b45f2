using System.Buffers.Binary;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace PlayableLevel.Pages;

/// <summary>
/// Messages between the game and the process of a page. The game sends an update, and the page answers with a response.
/// </summary>
internal static class PageProtocol
{
    /// <summary>
    /// Maximum size of a message in bytes. Valid responses are always smaller, because the number and length of their
    /// texts, sounds and log lines are limited.
    /// </summary>
    private const int MaxMessageBytes = 8 * 1024 * 1024;

    public static void Send<T>(Stream output, T message, JsonTypeInfo<T> type)
    {
        var bytes = JsonSerializer.SerializeToUtf8Bytes(message, type);
        Span<byte> length = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        output.Write(length);
        output.Write(bytes);
        output.Flush();
    }

    /// <exception cref="IOException">The other process has ended or sent an invalid message.</exception>
    public static T Receive<T>(Stream input, JsonTypeInfo<T> type)
    {
        Span<byte> prefix = stackalloc byte[sizeof(int)];
        input.ReadExactly(prefix);
        var length = BinaryPrimitives.ReadInt32LittleEndian(prefix);
        if (length is not (> 0 and <= MaxMessageBytes))
        {
            throw new IOException($"Invalid message length: {length} bytes");
        }

        var bytes = new byte[length];
        input.ReadExactly(bytes);
        return JsonSerializer.Deserialize(bytes, type) ?? throw new IOException("Empty message");
    }

    /// <summary>
    /// Serializes and reads one message of each type in memory. The first use of the serializer is slow, and the page
    /// shouldn't have to wait for it.
    /// </summary>
    public static void WarmUp()
    {
        using var echo = new MemoryStream();
        Send(
            echo,
            new()
            {
                Events = [new("", 0, 0)],
                Scripts = [""],
                StartInfo = new(new("", "", ""), 0, 0),
                EndedVoices = [0],
            },
            PageJsonContext.Default.PageUpdate
        );
        Send(
            echo,
            new()
            {
                Messages = [""],
                Sounds = [new(0, "", 0, false)],
                Lines = [new(LogLevel.Info, "")],
                Failure = new("", false),
            },
            PageJsonContext.Default.PageResponse
        );
        echo.Position = 0;
        Receive(echo, PageJsonContext.Default.PageUpdate);
        Receive(echo, PageJsonContext.Default.PageResponse);
    }
}

/// <summary>A request to the page to handle events and run the callbacks that are due.</summary>
internal sealed record PageUpdate
{
    /// <summary>The page's own clock. It stops while the window is hidden.</summary>
    public double Milliseconds { get; init; }

    public PageEvent[] Events { get; init; } = [];

    /// <summary>Scripts from the game, which the page runs before it handles the events.</summary>
    public string[] Scripts { get; init; } = [];

    /// <summary>Numbers of the voices (started sounds) that have ended since the last update.</summary>
    public int[] EndedVoices { get; init; } = [];

    /// <summary>The page to load. Only set in the first update, which does nothing else.</summary>
    public PageStartInfo? StartInfo { get; init; }
}

/// <summary>A page and the size of its view in pixels.</summary>
internal sealed record PageStartInfo(PageAddress Address, int Width, int Height);

/// <summary>A DOM event, such as "pointerdown".</summary>
/// <param name="IsPressed">Whether the mouse button is down, or the Shift key in a "keydown" event.</param>
/// <param name="Key">The pressed key in a "keydown" event, such as "ArrowLeft" or "a".</param>
internal sealed record PageEvent(string Type, float X, float Y, bool IsPressed = false, string Key = "")
{
    /// <summary>The player pressed Escape.</summary>
    public static readonly PageEvent Escape = new("keydown", 0, 0, Key: "Escape");
}

/// <summary>The result of an update.</summary>
internal sealed record PageResponse
{
    /// <summary>Width of the new picture in pixels, or 0 if the page looks the same as before.</summary>
    public int Width { get; init; }

    public int Height { get; init; }

    /// <summary>
    /// Milliseconds until the page needs its next update: 0 for the next frame, -1 if it waits for events.
    /// </summary>
    public double Next { get; init; } = -1;

    public string[] Messages { get; init; } = [];

    public PageSoundCommand[] Sounds { get; init; } = [];

    public PageLogLine[] Lines { get; init; } = [];

    /// <summary>Why the page has ended; null while it is running.</summary>
    public PageFailure? Failure { get; init; }

    /// <summary>
    /// Whether the update is still running, so that another response follows. Messages that the page sends while it
    /// loads are delivered immediately, because the page may hang later.
    /// </summary>
    public bool IsInterim { get; init; }

    /// <summary>Whether the page handled the Escape key itself and wants to stay open.</summary>
    public bool HandlesEscape { get; init; }
}

/// <summary>Starts a sound of the page as a numbered voice, changes its volume, or stops it.</summary>
/// <param name="File">The sound file to start, or null to change the volume of a playing voice.</param>
/// <param name="Volume">From 0 to 1. A negative value stops the voice.</param>
internal sealed record PageSoundCommand(int Voice, string? File, float Volume, bool Loops);

internal sealed record PageLogLine(LogLevel Level, string Text);

/// <summary>The reason why a page has ended.</summary>
/// <param name="IsTerminated">
/// Whether the page was terminated, for example because it used too much memory. False for an error in its files.
/// </param>
internal sealed record PageFailure(string Message, bool IsTerminated);

[JsonSourceGenerationOptions(NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals)]
[JsonSerializable(typeof(PageUpdate))]
[JsonSerializable(typeof(PageResponse))]
internal sealed partial class PageJsonContext : JsonSerializerContext;
