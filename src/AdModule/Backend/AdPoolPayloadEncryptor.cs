using System.Security.Cryptography;
using System.Text;
using Skyloom.Joybay.Auth;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Encrypts requests and decrypts responses with AES-GCM. The key is derived from the player's account and
/// installation, so the backend can derive it too. The request ID and time in the message header are authenticated as
/// well.
/// </summary>
/// <param name="salt">Secret that the backend also uses to derive the key. Never log the salt or the key.</param>
internal sealed class AdPoolPayloadEncryptor(AdPoolSessionProvider session, AdModuleErrorReporter errors, string salt)
{
    public const int NonceLength = 12;

    private const int Iterations = 10000;
    private const int KeyLength = 32;
    private const int TagLength = 16;

    private readonly Lock keyLock = new();
    private byte[]? key;

    public void Subscribe() => session.SessionUpdated += DeriveKey;

    public void Unsubscribe()
    {
        session.SessionUpdated -= DeriveKey;
        ClearKey();
    }

    /// <summary>
    /// Derives the key from a session. This is slow, so call it on a worker thread. A session without a user or an
    /// installation is ignored.
    /// </summary>
    public void DeriveKey(Session current)
    {
        var user = current.User;
        if (string.IsNullOrEmpty(user.UserUid) || string.IsNullOrEmpty(user.InstallationId))
        {
            return;
        }

        try
        {
            var password = Encoding.UTF8.GetBytes($"{user.UserUid}:{user.InstallationId}");
            var next = Rfc2898DeriveBytes.Pbkdf2(
                password,
                Encoding.UTF8.GetBytes(salt),
                Iterations,
                HashAlgorithmName.SHA256,
                KeyLength
            );
            lock (keyLock)
            {
                key = next;
            }
        }
        catch (Exception exception)
        {
            errors.Report($"[AdPoolPayloadEncryptor] Failed to derive encryption key: {exception.Message}", exception);
        }
    }

    public AdPoolRequestEnvelope? Encrypt(AdPoolRequestEnvelope envelope)
    {
        if (Open() is not { } cipher)
        {
            errors.Report("[AdPoolPayloadEncryptor] Encryption key not available. Session not initialized.");
            return null;
        }

        using (cipher)
        {
            if (envelope is not { PlainPayload: { } plain, Header: { } header, Nonce: { Length: NonceLength } nonce })
            {
                errors.Report("[AdPoolPayloadEncryptor] Invalid request parameters for encryption.");
                return null;
            }

            try
            {
                var encryptedPayload = new byte[plain.Length + TagLength];
                cipher.Encrypt(
                    nonce,
                    plain,
                    encryptedPayload.AsSpan(0, plain.Length),
                    encryptedPayload.AsSpan(plain.Length),
                    BuildAssociatedData(header)
                );
                envelope.EncryptedPayload = encryptedPayload;
                return envelope;
            }
            catch (Exception exception)
            {
                var cause = exception is CryptographicException ? ", cryptographic operation error" : "";
                errors.Report($"[AdPoolPayloadEncryptor] Encryption failed{cause}: {exception.Message}", exception);
                return null;
            }
        }
    }

    public AdPoolResponse? Decrypt(AdPoolResponse response)
    {
        if (Open() is not { } cipher)
        {
            errors.Report("[AdPoolPayloadEncryptor] Decryption key not available. Session not initialized.");
            return null;
        }

        using (cipher)
        {
            if (response is not { Payload: { } payload, Header: { } header, Nonce: { Length: NonceLength } nonce })
            {
                errors.Report("[AdPoolPayloadEncryptor] Invalid response parameters for decryption.");
                return null;
            }

            try
            {
                var length =
                    payload.Length >= TagLength
                        ? payload.Length - TagLength
                        : throw new AuthenticationTagMismatchException();
                var plain = new byte[length];
                cipher.Decrypt(
                    nonce,
                    payload.AsSpan(0, length),
                    payload.AsSpan(length),
                    plain,
                    BuildAssociatedData(header)
                );
                response.Payload = plain;
                return response;
            }
            catch (Exception exception)
            {
                var cause = exception switch
                {
                    AuthenticationTagMismatchException => ", authentication tag mismatch or corrupted data",
                    CryptographicException => ", cryptographic operation error",
                    _ => "",
                };
                errors.Report($"[AdPoolPayloadEncryptor] Decryption failed{cause}: {exception.Message}", exception);
                return null;
            }
        }
    }

    internal static byte[] BuildAssociatedData(MessageHeader header) =>
        Encoding.UTF8.GetBytes(
            string.Create(CultureInfo.InvariantCulture, $"{header.RequestId}{header.CreatedAt?.Seconds ?? 0}")
        );

    /// <summary>
    /// Creates a cipher; null if there is no key. The cipher has its own copy of the key, because the original may be
    /// cleared meanwhile.
    /// </summary>
    private AesGcm? Open()
    {
        lock (keyLock)
        {
            return key == null ? null : new(key, TagLength);
        }
    }

    private void ClearKey()
    {
        lock (keyLock)
        {
            CryptographicOperations.ZeroMemory(key);
            key = null;
        }
    }
}
