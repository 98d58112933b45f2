/*
 * Answers time requests with the platform's clock, serialized as a protobuf timestamp, without
 * reading any argument.
 */
using Google.Protobuf.WellKnownTypes;

namespace Lexora.LocalBackend;

/// <summary>Returns the server's time.</summary>
internal sealed class SystemTime : PlatformUnit
{
    public SystemTime(LocalPlatform platform)
        : base(platform, "joybay.System") =>
        AddMethod("requestTimeAsync", Sig.ByteArrayCallback, _ => platform.Now.ToTimestamp().ToByteArray());
}
