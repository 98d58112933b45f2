namespace Skyloom.Execution;

/// <summary>Waits for the response to a single call, which arrives on a thread of the library.</summary>
internal abstract class CallbackProxy<T> : ClientProxy
{
    private readonly TaskCompletionSource<T> completion = new();

    protected CallbackProxy(string interfaceName)
        : base(interfaceName) => On("onResult", response => completion.SetResult(Read(response)));

    public Task<T> Task => completion.Task;

    /// <summary>
    /// Converts the values passed by the library: a result, or four error codes if a method that returns bytes has
    /// failed.
    /// </summary>
    protected abstract T Read(object?[] response);

    protected static SdkErrorReport ReadReport(object?[] response) =>
        SdkErrorReport.FromCodes((int)response[1]!, (int)response[2]!, (int)response[3]!, (int)response[4]!);
}
