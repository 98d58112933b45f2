using System.Text;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Joybay.Auth;
using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Lexora.AdModule.Tests;

public sealed class SealTests : ModuleTest
{
    private readonly AdPoolPayloadEncryptor encryptor;

    public SealTests()
    {
        var errors = new AdModuleErrorReporter(new(() => false));
        encryptor = new(new(), errors, Salt);
        encryptor.DeriveKey(SessionOf("user-1", "installation-1"));
    }

    [Fact]
    public void A_seal_is_what_others_make_of_the_same_words()
    {
        // Made by another implementation of PBKDF2 and AES-GCM.
        const string Expected = "2b78d51d1b32fe9d03417eadac09c0d7df39d93c227f88b3ae525a58b012";
        Assert.Equal(Expected, Convert.ToHexStringLower(Seal("words and rows")!));
        encryptor.DeriveKey(SessionOf("user-1", ""));
        Assert.Equal(Expected, Convert.ToHexStringLower(Seal("words and rows")!));
        encryptor.DeriveKey(SessionOf("user-2", "installation-1"));
        Assert.NotEqual(Expected, Convert.ToHexStringLower(Seal("words and rows")!));
        Assert.Equal(16, Seal("")!.Length);
    }

    [Theory]
    [InlineData("abc", 42, -1, "words and rows")]
    [InlineData("abd", 42, -1, null)]
    [InlineData("abc", 43, -1, null)]
    [InlineData("abc", 42, 0, null)]
    [InlineData("abc", 42, 29, null)]
    public void Nothing_can_be_changed_unseen(string id, int seconds, int flippedByte, string? expected)
    {
        var payload = Seal("words and rows")!;
        if (flippedByte >= 0)
        {
            payload[flippedByte] ^= 1;
        }

        var opened = encryptor.Decrypt(
            new()
            {
                Header = HeaderOf(id, seconds),
                Nonce = Nonce(12),
                Payload = payload,
            }
        );
        Assert.Equal(expected, opened == null ? null : Encoding.UTF8.GetString(opened.Payload!));
        Assert.Equal(expected == null, Lines.Exists(line => line.Contains("authentication tag mismatch")));
    }

    [Fact]
    public void Without_a_key_or_with_a_wrong_nonce_nothing_is_sealed()
    {
        Assert.Null(Seal("words", nonceLength: 11));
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
        encryptor.Unsubscribe();
        Assert.Null(Seal("words"));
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

    private static byte[] Nonce(int length) => [.. Enumerable.Range(1, length).Select(static one => (byte)one)];

    private byte[]? Seal(string text, int nonceLength = 12) =>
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
