namespace EmberwickGames.Ads.Internal;

/// <summary>Given once, when the module's start is over, however it went. Wishes for adverts wait for it.</summary>
internal sealed class ModuleInitializationSignal
{
    private readonly TaskCompletionSource given = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void SetInitialized() => given.TrySetResult();

    public Task WaitAsync() => given.Task;
}
