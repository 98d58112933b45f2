namespace Skyloom.Execution;

/// <summary>
/// A service of the platform. Each of its operations checks its arguments, sends a message to the unit's platform object and
/// makes the reply or the report of the failure into the client's own records. An error in between fails the operation's task.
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

    /// <summary>Asks for something whose reply holds no value.</summary>
    protected async Task<Outcome<TError>> Send<TReply, TError>(
        PlatformMethod<TReply> method,
        object?[] arguments,
        Func<SdkErrorReport, TError> mapError
    )
        where TReply : class, IMessage<TReply>, new() =>
        (await AwaitableAsync.ExecuteRaw(Platform, method, arguments)).To(mapError);

    /// <summary>The answer to arguments that can't be sent.</summary>
    protected static Task<Outcome<T, TError>> RejectInvalidInput<T, TError>(Func<SdkErrorReport, TError> mapError) =>
        Task.FromResult(Outcome<T, TError>.ErrorFrom(SdkErrorReport.CrossPlatformInput(), mapError));
}
