using System.Security.Cryptography;
using System.Text;

namespace Lexora.LocalBackend;

/// <summary>
/// A folder of messages, each in a small file that is replaced as a whole: a checksum and the message. The file before it is
/// kept, for who wants it back and for when the new one is damaged.
/// </summary>
/// <param name="log">Hears which file can't be read, but not what stands in it.</param>
internal sealed class Store(string folder, Action<string> log)
{
    private const string Extension = ".bin";
    private const string Former = ".former";

    /// <summary>A folder in this one.</summary>
    public Store In(string name) => new(Path.Combine(folder, name), log);

    /// <summary>A name for a file, from any text.</summary>
    public static string NameFor(string text) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..32];

    /// <summary>None only when it was never written: what can't be read is a failure, or its reader would write over it.</summary>
    public T? Read<T>(string name) where T : class, IMessage<T>, new()
    {
        try
        {
            return Parse<T>(PathOf(name)) ?? ReadFormer<T>(name);
        }
        catch (PlatformFailure) when (File.Exists(PathOf(name) + Former))
        {
            return ReadFormer<T>(name);
        }
    }

    /// <summary>What a message was before it was last written.</summary>
    public T? ReadFormer<T>(string name) where T : class, IMessage<T>, new() => Parse<T>(PathOf(name) + Former);

    /// <summary>The names of all messages.</summary>
    public IEnumerable<string> Names() => !Directory.Exists(folder)
        ? []
        : Directory.GetFiles(folder, $"*{Extension}*")
            .Select(file => Path.GetFileName(file).Split('.')[0])
            .Distinct()
            .Order();

    public void Write(string name, IMessage message)
    {
        try
        {
            var bytes = message.ToByteArray();
            Write(PathOf(name), [.. SHA256.HashData(bytes), .. bytes], PathOf(name) + Former);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw PlatformFailure.Storage(exception);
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

    private T? Parse<T>(string path) where T : class, IMessage<T>, new()
    {
        if (!File.Exists(path))
        {
            return null;
        }

        try
        {
            var file = File.ReadAllBytes(path);
            var bytes = file.AsSpan(SHA256.HashSizeInBytes);
            if (!file.AsSpan().StartsWith(SHA256.HashData(bytes)))
            {
                throw new InvalidDataException();
            }

            var message = new T();
            message.MergeFrom(bytes);
            return message;
        }
        catch (Exception exception)
        {
            log($"{path} can't be read: {exception.GetType().Name}");
            throw PlatformFailure.Storage();
        }
    }
}
