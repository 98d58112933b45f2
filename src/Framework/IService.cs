namespace Vex.Services;

/// <summary>A service that is started while the game boots, and reports when it is ready.</summary>
public interface IService
{
    void Initialize();

    event Action? OnInitialized;

    event Action? OnFailedToInitialize;
}

public static class ServiceExtensions
{
    /// <summary>
    /// Initializes the service and waits until it reports success or failure, which it may do on any thread. Returns
    /// false on failure.
    /// </summary>
    public static async Task<bool> Start(this IService service, CancellationToken token = default)
    {
        token.ThrowIfCancellationRequested();
        var result = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        void Succeed() => result.TrySetResult(true);
        void Fail() => result.TrySetResult(false);
        service.OnInitialized += Succeed;
        service.OnFailedToInitialize += Fail;
        try
        {
            service.Initialize();
            using (token.Register(() => result.TrySetCanceled(token)))
            {
                return await result.Task;
            }
        }
        finally
        {
            service.OnInitialized -= Succeed;
            service.OnFailedToInitialize -= Fail;
        }
    }
}
