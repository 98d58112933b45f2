namespace Lexora.Bridge;

/// <summary>
/// Sends the responses to asynchronous calls of the platform library. Every call needs exactly one response, even if it
/// fails.
/// </summary>
public static class Callbacks
{
    private const string Result = "onResult";

    /// <summary>
    /// Reports success with a serialized message. A message without fields is an empty array, which is still a
    /// response.
    /// </summary>
    public static void SendResult(this PlatformProxy callback, byte[] message) =>
        callback.Call(Result, message, 0, 0, 0, 0);

    /// <summary>Reports a failure with the four codes for its origin and reason.</summary>
    public static void Fail(this PlatformProxy callback, int origin, int domain, int scope, int detail) =>
        callback.Call(Result, null, origin, domain, scope, detail);

    /// <summary>Responds to a method with an integer callback; 0 is success.</summary>
    public static void SendResult(this PlatformProxy callback, int code) => callback.Call(Result, code);
}
