namespace Skyloom.Execution;

/// <summary>Waits for the answer to one call, which comes on a thread of the library.</summary>
internal abstract class CallbackProxy<T> : ClientProxy
{
    private readonly TaskCompletionSource<T> completion = new();

    protected CallbackProxy(string interfaceName)
        : base(interfaceName) => On("onResult", answer => completion.SetResult(Read(answer)));

    public Task<T> Task => completion.Task;

    /// <summary>Makes something of what the library handed over: a result, and for bytes the four codes of a failure.</summary>
    protected abstract T Read(object?[] answer);

    protected static SdkErrorReport ReadReport(object?[] answer) =>
        SdkErrorReport.FromCodes((int)answer[1]!, (int)answer[2]!, (int)answer[3]!, (int)answer[4]!);
}
