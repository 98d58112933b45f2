namespace Lexora.Bridge;

/// <summary>How a library answers a call, through the callback that came with it: exactly once, also when it fails.</summary>
public static class Callbacks
{
    private const string Result = "onResult";

    /// <summary>Success, with a serialised message. One without fields has no bytes; it is still an answer.</summary>
    public static void SendResult(this PlatformProxy callback, byte[] message) =>
        callback.Call(Result, message, 0, 0, 0, 0);

    /// <summary>Failure, with the four codes that say where it arose and why.</summary>
    public static void Fail(this PlatformProxy callback, int origin, int domain, int scope, int detail) =>
        callback.Call(Result, null, origin, domain, scope, detail);

    /// <summary>The answer of methods that take an integer callback; 0 is success.</summary>
    public static void SendResult(this PlatformProxy callback, int code) => callback.Call(Result, code);
}
