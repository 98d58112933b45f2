namespace Skyloom.Execution;

/// <summary>
/// Awaitable calls of the platform library. The library responds on its own thread, on which the task completes. There
/// is no timeout, so a call without a response never completes.
/// </summary>
public static class AwaitableAsync
{
    /// <summary>
    /// Calls a method that responds with a protobuf message. Arguments that are protobuf messages are converted to
    /// bytes.
    /// </summary>
    public static Task<RawOutcome<TReply>> ExecuteRaw<TReply>(
        PlatformObject platform,
        PlatformMethod<TReply> method,
        params object?[] arguments
    )
        where TReply : class, IMessage<TReply>, new()
    {
        var callback = new ByteArrayCallbackProxy<TReply>(method);
        platform.Call(method.Name, method.Signature, [.. arguments.Select(ToBytes), callback]);
        return callback.Task;
    }

    /// <summary>Calls a method that only reports success or failure. Returns null on success.</summary>
    public static Task<SdkErrorReport?> CallWithStringAndBytes(
        PlatformObject platform,
        string method,
        string text,
        byte[] bytes
    )
    {
        var callback = new ReportCallbackProxy();
        platform.Call(method, JniConstants.Sig.StringBytesAndByteArrayCallback, text, bytes, callback);
        return callback.Task;
    }

    /// <summary>Calls a method that responds with a number; 0 is success.</summary>
    public static Task<int> ExecuteIntResult(PlatformObject platform, string method, string argument)
    {
        var callback = new IntCallbackProxy();
        platform.Call(method, JniConstants.Sig.StringAndIntCallback, argument, callback);
        return callback.Task;
    }

    internal static void Log(string method, Exception exception) =>
        SkyloomEngineLogging.Exception(exception, $"[{method}] ");

    private static object? ToBytes(object? argument) => argument is IMessage message ? message.ToByteArray() : argument;

    /// <summary>An unprocessed response: the message, or the report of the failure.</summary>
    public readonly record struct RawOutcome<TReply>(TReply? Value, SdkErrorReport? Report)
        where TReply : class
    {
        public Outcome<T, TError> To<T, TError>(Func<TReply, T> map, Func<SdkErrorReport, TError> mapError) =>
            Value is null ? Outcome<T, TError>.ErrorFrom(Report!, mapError) : Outcome<T, TError>.Ok(map(Value));

        public Outcome<TError> To<TError>(Func<SdkErrorReport, TError> mapError) =>
            Value is null ? Outcome<TError>.FromError(Report!, mapError) : Outcome<TError>.Ok;
    }

    private sealed class ByteArrayCallbackProxy<TReply>(PlatformMethod<TReply> method)
        : CallbackProxy<RawOutcome<TReply>>(JniConstants.Proxy.ByteArrayCallback)
        where TReply : class, IMessage<TReply>, new()
    {
        protected override RawOutcome<TReply> Read(object?[] response)
        {
            try
            {
                return response[0] is byte[] bytes
                    ? new(method.Parser.ParseFrom(bytes), null)
                    : new(null, ReadReport(response));
            }
            catch (Exception exception)
            {
                Log(method.Name, exception);
                return new(null, SdkErrorReport.CrossPlatformInternal());
            }
        }
    }

    private sealed class ReportCallbackProxy() : CallbackProxy<SdkErrorReport?>(JniConstants.Proxy.ByteArrayCallback)
    {
        protected override SdkErrorReport? Read(object?[] response) =>
            response is [not null, ..] or [_, 0, ..] ? null : ReadReport(response);
    }

    private sealed class IntCallbackProxy() : CallbackProxy<int>(JniConstants.Proxy.IntCallback)
    {
        protected override int Read(object?[] response) => (int)response[0]!;
    }
}
