namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Signals that the initialization of the module has ended, successfully or not. Ad requests wait for this signal.
/// </summary>
internal sealed class ModuleInitializationSignal
{
    private readonly TaskCompletionSource initialized = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void SetInitialized() => initialized.TrySetResult();

    public Task WaitAsync() => initialized.Task;
}
