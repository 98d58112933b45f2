namespace Lexora.Bridge;

/// <summary>Tells of everything that goes over the bridge: the method, its signature and how many bytes, never which.</summary>
public static class CallLog
{
    /// <summary>Who hears it, on the thread of the call; nobody unless asked for.</summary>
    public static Action<string>? Listener { get; set; }

    internal static void Write(string owner, string method, string signature, object?[] arguments) =>
        Listener?.Invoke($"{owner}.{method}{signature} {arguments.OfType<byte[]>().Sum(bytes => bytes.Length)} bytes");
}
