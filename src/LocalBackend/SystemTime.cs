using Google.Protobuf.WellKnownTypes;

namespace Lexora.LocalBackend;

/// <summary>Tells the server's time.</summary>
internal sealed class SystemTime : PlatformUnit
{
    public SystemTime(LocalPlatform platform) : base(platform, "joybay.System") =>
        Add("requestTimeAsync", Sig.ByteArrayCallback, arguments => Reply("requestTimeAsync", arguments, () => platform.Now.ToTimestamp().ToByteArray()));
}
