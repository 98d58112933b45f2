/*
 * Supplies the values that make each request unique; a retry keeps the header's request ID but
 * gets a new time and nonce.
 */
using System.Security.Cryptography;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Creates the header, timestamp and nonce of a request.</summary>
internal sealed class AdPoolRequestBuilder(PackageVersionProvider version)
{
    public MessageHeader BuildHeader() =>
        new()
        {
            RequestId = $"{Guid.NewGuid()}",
            CreatedAt = Now(),
            SdkVersion = $"adsdk:v{version.GetVersion()}",
        };

    /// <summary>
    /// ToTimestamp accepts only UTC values, so the kind is set, which doesn't shift the time.
    /// </summary>
    public Timestamp Now() => DateTime.SpecifyKind(Clock.UtcNow, DateTimeKind.Utc).ToTimestamp();

    public byte[] CreateNonce() => RandomNumberGenerator.GetBytes(AdPoolPayloadEncryptor.NonceLength);
}
