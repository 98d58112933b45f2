/*
 * Checks the encryption of the messages exchanged with the ad server. The constructor derives a
 * key for one user, and the tests then change a single input at a time: the session, the header, a
 * byte of the payload or the nonce. Header and nonce have fixed values, so equal texts give equal
 * bytes that can be compared with a constant. Rejected input gives null, and the reason is read
 * from the Lines of the base class.
 */
using System.Text;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Joybay.Auth;
using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Lexora.AdModule.Tests;

public sealed class PayloadEncryptionTests : ModuleTest
{
    private readonly AdPoolPayloadEncryptor encryptor;

    public PayloadEncryptionTests()
    {
        var errors = new AdModuleErrorReporter(new(() => false));
        encryptor = new(new(), errors, Salt);
        encryptor.DeriveKey(SessionOf("user-1", "installation-1"));
    }

    [Fact]
    public void Encryption_matches_an_independent_implementation()
    {
        // The expected bytes were created with another implementation of PBKDF2 and AES-GCM.
        const string Expected = "2b78d51d1b32fe9d03417eadac09c0d7df39d93c227f88b3ae525a58b012";
        // The 60 hex digits are 30 bytes: 14 for the text and 16 for the authentication tag.
        Assert.Equal(Expected, Convert.ToHexStringLower(Encrypt("words and rows")!));
        // The installation ID doesn't affect the key, so the bytes stay the same without one.
        // Another user gives other bytes.
        encryptor.DeriveKey(SessionOf("user-1", ""));
        Assert.Equal(Expected, Convert.ToHexStringLower(Encrypt("words and rows")!));
        encryptor.DeriveKey(SessionOf("user-2", "installation-1"));
        Assert.NotEqual(Expected, Convert.ToHexStringLower(Encrypt("words and rows")!));
        // An empty text leaves just the tag.
        Assert.Equal(16, Encrypt("")!.Length);
    }

    /// <summary>
    /// The message is encrypted for "abc" and 42, so another ID or time must fail, because the
    /// header is authenticated too. Byte 0 is the first of the ciphertext, byte 29 the last of the
    /// tag, and -1 changes nothing.
    /// </summary>
    [Theory]
    [InlineData("abc", 42, -1, "words and rows")]
    [InlineData("abd", 42, -1, null)]
    [InlineData("abc", 43, -1, null)]
    [InlineData("abc", 42, 0, null)]
    [InlineData("abc", 42, 29, null)]
    public void Decryption_rejects_a_modified_message(string id, int seconds, int flippedByte, string? expected)
    {
        var payload = Encrypt("words and rows")!;
        if (flippedByte >= 0)
        {
            // Flips the lowest bit, the smallest possible change.
            payload[flippedByte] ^= 1;
        }

        var decrypted = encryptor.Decrypt(
            new()
            {
                Header = HeaderOf(id, seconds),
                Nonce = Nonce(12),
                Payload = payload,
            }
        );
        Assert.Equal(expected, decrypted == null ? null : Encoding.UTF8.GetString(decrypted.Payload!));
        // The mismatch must be logged exactly when decryption fails.
        Assert.Equal(expected == null, Lines.Exists(line => line.Contains("authentication tag mismatch")));
    }

    [Fact]
    public void Encryption_requires_a_key_and_a_valid_nonce()
    {
        Assert.Null(Encrypt("words", nonceLength: 11));
        // Five bytes can't even hold the tag of 16 bytes, so this must give null and not throw.
        Assert.Null(
            encryptor.Decrypt(
                new()
                {
                    Header = HeaderOf("abc", 42),
                    Nonce = Nonce(12),
                    Payload = new byte[5],
                }
            )
        );
        // Afterwards there is no key, so even valid input gives null.
        encryptor.Unsubscribe();
        Assert.Null(Encrypt("words"));
        Assert.Contains("[AdPoolPayloadEncryptor] Encryption key not available. Session not initialized.", Lines);
    }

    private static Session SessionOf(string user, string installation) =>
        new(
            new SessionMessage
            {
                InstallationUid = installation,
                User = new() { UserUid = user, CreatedAt = new() },
                ExpiredAt = new(),
            }
        );

    private static MessageHeader HeaderOf(string id, int seconds) =>
        new()
        {
            RequestId = id,
            CreatedAt = new Timestamp { Seconds = seconds, Nanos = 7 },
        };

    /// <summary>
    /// Counts up from 1. The fixed bytes make the result repeatable, as the comparison with the
    /// constant requires.
    /// </summary>
    private static byte[] Nonce(int length) => [.. Enumerable.Range(1, length).Select(static one => (byte)one)];

    private byte[]? Encrypt(string text, int nonceLength = 12) =>
        encryptor
            .Encrypt(
                new()
                {
                    Header = HeaderOf("abc", 42),
                    FieldMask = new(),
                    Payload = new(),
                    Nonce = Nonce(nonceLength),
                    PlainPayload = Encoding.UTF8.GetBytes(text),
                }
            )
            ?.EncryptedPayload;
}
