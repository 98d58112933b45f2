using System.Security.Cryptography;
using System.Text;

namespace Lexora.LocalBackend;

/// <summary>
/// A folder of messages, each in a small file that is replaced as a whole. The one before it is kept: for who wants it back,
/// and for when the new one can't be read.
/// </summary>
internal sealed class Store(string folder)
{
    private const string Extension = ".json";
    private const string Former = ".former";

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    /// <summary>A folder in this one.</summary>
    public Store In(string name) => new(Path.Combine(folder, name));

    /// <summary>A name for a file, from any text.</summary>
    public static string NameFor(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..32];

    /// <summary>None only when it was never written: what can't be read is a failure, or its reader would write over it.</summary>
    public T? Read<T>(string name) where T : class, IMessage<T>, new()
    {
        var path = PathOf(name);
        if (!File.Exists(path) && !File.Exists(path + Former))
        {
            return null;
        }

        try
        {
            return Parse<T>(path);
        }
        catch (Exception) when (File.Exists(path + Former))
        {
            return ReadFormer<T>(name);
        }
        catch (Exception exception)
        {
            throw PlatformFailure.Internal(InternalDetail.DecodeFailed, exception);
        }
    }

    /// <summary>What a message was before it was last written.</summary>
    public T? ReadFormer<T>(string name) where T : class, IMessage<T>, new()
    {
        var path = PathOf(name) + Former;
        try
        {
            return File.Exists(path) ? Parse<T>(path) : null;
        }
        catch (Exception exception)
        {
            throw PlatformFailure.Internal(InternalDetail.DecodeFailed, exception);
        }
    }

    /// <summary>The names of all messages.</summary>
    public IEnumerable<string> Names() => !Directory.Exists(folder)
        ? []
        : Directory.GetFiles(folder, $"*{Extension}*").Select(file => Path.GetFileName(file).Split('.')[0]).Distinct().Order();

    public void Write(string name, IMessage message)
    {
        try
        {
            Write(PathOf(name), Encoding.UTF8.GetBytes(JsonFormatter.Default.Format(message)), PathOf(name) + Former);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw PlatformFailure.Internal(InternalDetail.PersistenceFailed, exception);
        }
    }

    /// <summary>Writes a file that only its owner may read, beside the old one and then in its place.</summary>
    public static void Write(string path, byte[] bytes, string? former = null)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var unfinished = path + ".new";
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }

        if (File.Exists(path))
        {
            File.Replace(unfinished, path, former);
        }
        else
        {
            File.Move(unfinished, path);
        }
    }

    private string PathOf(string name) => Path.Combine(folder, name + Extension);

    private static T Parse<T>(string path) where T : IMessage<T>, new() => Parser.Parse<T>(File.ReadAllText(path));
}
