using System.Security.Cryptography;
using System.Text.Json;

namespace Lexora.LocalBackend;

/// <summary>
/// Keeps texts that nobody else may read: in a file for its owner alone, sealed with a key that was made for this
/// installation. It answers at once, on its caller's thread.
/// </summary>
internal sealed class SecureStorage : PlatformObject
{
    private const int KeyLength = 32;
    private const int NonceLength = 12;
    private const int TagLength = 16;

    private readonly Lock fileLock = new();
    private readonly LocalPlatform platform;
    private readonly string keyFile;
    private readonly string file;

    public SecureStorage(LocalPlatform platform, string folder)
        : base($"{SdkPackage}.SecureStorage")
    {
        this.platform = platform;
        keyFile = Path.Combine(folder, "secure.key");
        file = Path.Combine(folder, "secure");
        Add("loadData", $"({Types.String}){Types.String}", arguments =>
            Open(texts => texts.GetValueOrDefault((string)arguments[0]!))
        );
        Add("saveData", $"({Types.String}{Types.String})V", arguments =>
            Change(texts => texts[(string)arguments[0]!] = (string)arguments[1]!)
        );
        Add("removeData", $"({Types.String})V", arguments => Change(texts => texts.Remove((string)arguments[0]!)));
        Add("clearData", "()V", _ => Change(texts => texts.Clear()));
    }

    private T Open<T>(Func<Dictionary<string, string>, T> use)
    {
        lock (fileLock)
        {
            return use(Read());
        }
    }

    private void Change(Action<Dictionary<string, string>> change) =>
        Open(texts =>
        {
            change(texts);
            Write(texts);
            return texts;
        });

    private Dictionary<string, string> Read()
    {
        if (!File.Exists(file))
        {
            return [];
        }

        try
        {
            var sealedTexts = File.ReadAllBytes(file).AsSpan();
            var text = new byte[sealedTexts.Length - NonceLength - TagLength];
            using var seal = new AesGcm(Key(), TagLength);
            seal.Decrypt(
                sealedTexts[..NonceLength],
                sealedTexts[^text.Length..],
                sealedTexts.Slice(NonceLength, TagLength),
                text
            );
            return JsonSerializer.Deserialize(text, ResponseJsonContext.Default.DictionaryStringString)!;
        }
        catch (Exception exception) when (exception is CryptographicException or OverflowException or JsonException)
        {
            platform.LogError($"The secure store can't be opened and starts anew: {exception.Message}");
            return [];
        }
    }

    private void Write(Dictionary<string, string> texts)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(texts, ResponseJsonContext.Default.DictionaryStringString);
        var nonce = RandomNumberGenerator.GetBytes(NonceLength);
        var tag = new byte[TagLength];
        using var seal = new AesGcm(Key(), TagLength);
        seal.Encrypt(nonce, text, text, tag);
        AtomicFile.Write(file, [.. nonce, .. tag, .. text]);
    }

    /// <summary>Made when it is first needed, and anew when it is damaged: what it sealed is lost then, but not what comes.</summary>
    private byte[] Key()
    {
        if (new FileInfo(keyFile) is not { Exists: true, Length: KeyLength })
        {
            AtomicFile.Write(keyFile, RandomNumberGenerator.GetBytes(KeyLength));
        }

        return File.ReadAllBytes(keyFile);
    }
}
