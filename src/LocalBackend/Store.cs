using System.Security.Cryptography;
using System.Text;

namespace Lexora.LocalBackend;

/// <summary>
/// Stores serialized messages in a folder, each in a small file with a checksum. A write replaces the whole file and
/// keeps the previous one, for a rollback and in case the new one is damaged.
/// </summary>
/// <param name="log">Called with the name of a file that can't be read, but not with its content.</param>
internal sealed class Store(string folder, Action<string> log)
{
    private const string Extension = ".bin";
    private const string PreviousSuffix = ".former";
    private const string DamagedSuffix = ".damaged";

    /// <summary>Returns the store in a subfolder.</summary>
    public Store OpenFolder(string name) => new(Path.Combine(folder, name), log);

    /// <summary>Creates a file name from any text.</summary>
    public static string NameFor(string text) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..32];

    /// <summary>
    /// Reads a message. Returns null if it was never written, or if both copies are damaged. Damaged files are moved
    /// away, so that a new one can be written. A file that can't be opened causes an exception, since the caller would
    /// overwrite it otherwise.
    /// </summary>
    public T? Read<T>(string name)
        where T : class, IMessage<T>, new()
    {
        var path = PathOf(name);
        if (Parse<T>(path) is { } message)
        {
            return message;
        }

        if (ReadPrevious<T>(name) is not { } previous)
        {
            MoveDamagedFile(path);
            MoveDamagedFile(path + PreviousSuffix);
            return null;
        }

        MoveDamagedFile(path);
        Try(() => File.Copy(path + PreviousSuffix, path));
        return previous;
    }

    /// <summary>Returns the version of a message before its last write.</summary>
    public T? ReadPrevious<T>(string name)
        where T : class, IMessage<T>, new() => Parse<T>(PathOf(name) + PreviousSuffix);

    /// <summary>Names of all stored messages.</summary>
    public IEnumerable<string> Names() =>
        !Directory.Exists(folder)
            ? []
            : Directory
                .GetFiles(folder, $"*{Extension}*")
                .Select(file => Path.GetFileName(file).Split('.')[0])
                .Distinct()
                .Order();

    public void Write(string name, IMessage message)
    {
        var bytes = message.ToByteArray();
        Try(() => AtomicFile.Write(PathOf(name), [.. SHA256.HashData(bytes), .. bytes], PathOf(name) + PreviousSuffix));
    }

    private string PathOf(string name) => Path.Combine(folder, name + Extension);

    private static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw PlatformFailure.Storage(exception);
        }
    }

    private static void MoveDamagedFile(string path) =>
        Try(() =>
        {
            if (File.Exists(path))
            {
                File.Move(path, path + DamagedSuffix, overwrite: true);
            }
        });

    /// <summary>Parses a file. Returns null if it doesn't exist or is damaged.</summary>
    private T? Parse<T>(string path)
        where T : class, IMessage<T>, new()
    {
        if (!File.Exists(path))
        {
            return null;
        }

        var file = Array.Empty<byte>();
        Try(() => file = File.ReadAllBytes(path));
        try
        {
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
            when (exception is ArgumentException or InvalidDataException or InvalidProtocolBufferException)
        {
            log($"{path} can't be read: {exception.GetType().Name}");
            return null;
        }
    }
}
