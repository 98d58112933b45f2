namespace Lexora.Bridge;

/// <summary>
/// Logs all calls between the platform library and its client: the method and the number of bytes, but never their
/// content. Calls to the library are logged with the method's signature.
/// </summary>
public static class CallLog
{
    /// <summary>Called on the thread of the logged call. Null disables the log.</summary>
    public static Action<string>? Listener { get; set; }

    internal static void Write(string owner, string method, string signature, object?[] arguments) =>
        Listener?.Invoke($"{owner}.{method}{signature} {arguments.OfType<byte[]>().Sum(bytes => bytes.Length)} bytes");
}
