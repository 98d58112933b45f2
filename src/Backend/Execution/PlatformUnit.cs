namespace Skyloom.Execution;

/// <summary>
/// Base class of the platform's services. Each operation validates its arguments, sends a message to the service's
/// platform object, and converts the response or error report to the client's own types. An exception fails the
/// operation's task, unless the service converts it to an error.
/// </summary>
public abstract class PlatformUnit(PlatformObject platform)
{
    protected PlatformObject Platform { get; } = platform;

    protected async Task<Outcome<T, TError>> Request<TReply, T, TError>(
        PlatformMethod<TReply> method,
        object?[] arguments,
        Func<TReply, T> map,
        Func<SdkErrorReport, TError> mapError
    )
        where TReply : class, IMessage<TReply>, new() =>
        (await AwaitableAsync.ExecuteRaw(Platform, method, arguments)).To(map, mapError);

    /// <summary>Sends a request whose response contains no value.</summary>
    protected async Task<Outcome<TError>> Send<TReply, TError>(
        PlatformMethod<TReply> method,
        object?[] arguments,
        Func<SdkErrorReport, TError> mapError
    )
        where TReply : class, IMessage<TReply>, new() =>
        (await AwaitableAsync.ExecuteRaw(Platform, method, arguments)).To(mapError);

    /// <summary>Returns an error for invalid arguments instead of sending a request.</summary>
    protected static Task<Outcome<T, TError>> RejectInvalidInput<T, TError>(Func<SdkErrorReport, TError> mapError) =>
        Task.FromResult(Outcome<T, TError>.ErrorFrom(SdkErrorReport.CrossPlatformInput(), mapError));
}
