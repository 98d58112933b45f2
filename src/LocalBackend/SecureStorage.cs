/*
 * Keeps a dictionary of strings in one AES-GCM encrypted file, next to a second file with its key.
 * Every handler goes through Open, which takes the lock and decrypts the whole file. The changing
 * handlers reach it through Change, which then encrypts and writes everything back. No texts are
 * cached between calls.
 */
using System.Security.Cryptography;
using System.Text.Json;

namespace Lexora.LocalBackend;

/// <summary>
/// Stores confidential strings in an encrypted file that only its owner can read. The key is created for each
/// installation. All calls are synchronous.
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

    /// <summary>
    /// Holds the lock until the callback returns, so that the read, edit and write of one Change
    /// can't interleave with another call on this instance and lose an update.
    /// </summary>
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
            var encrypted = File.ReadAllBytes(file).AsSpan();
            // The layout is nonce, tag, ciphertext, as in Write, so a file of 100 bytes holds 72
            // bytes of text. With fewer than 28 bytes the length is negative, and the resulting
            // OverflowException is handled below as damage.
            var text = new byte[encrypted.Length - NonceLength - TagLength];
            using var cipher = new AesGcm(Key(), TagLength);
            cipher.Decrypt(
                encrypted[..NonceLength],
                encrypted[^text.Length..],
                encrypted.Slice(NonceLength, TagLength),
                text
            );
            return JsonSerializer.Deserialize(text, ResponseJsonContext.Default.DictionaryStringString)!;
        }
        catch (Exception exception) when (exception is CryptographicException or OverflowException or JsonException)
        {
            // Only unreadable content leads to an empty dictionary. An I/O error passes through,
            // so that Change doesn't replace a file that merely couldn't be opened.
            platform.LogError($"The secure storage can't be decrypted and is reset: {exception.Message}");
            return [];
        }
    }

    private void Write(Dictionary<string, string> texts)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(texts, ResponseJsonContext.Default.DictionaryStringString);
        // The key stays the same across writes, so each write needs a fresh nonce: AES-GCM loses
        // its protection if a nonce repeats under one key.
        var nonce = RandomNumberGenerator.GetBytes(NonceLength);
        var tag = new byte[TagLength];
        using var cipher = new AesGcm(Key(), TagLength);
        // Encrypts in place, so from here on the array holds ciphertext.
        cipher.Encrypt(nonce, text, text, tag);
        AtomicFile.Write(file, [.. nonce, .. tag, .. text]);
    }

    /// <summary>
    /// Returns the encryption key. Creates it on first use, and again if it is damaged. The old data is lost then, but
    /// new data can be saved.
    /// </summary>
    private byte[] Key()
    {
        if (new FileInfo(keyFile) is not { Exists: true, Length: KeyLength })
        {
            AtomicFile.Write(keyFile, RandomNumberGenerator.GetBytes(KeyLength));
        }

        return File.ReadAllBytes(keyFile);
    }
}
