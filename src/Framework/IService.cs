namespace Vex.Services;

/// <summary>Something that is started while the game boots and tells when it is ready.</summary>
public interface IService
{
    void Initialize();

    event Action? OnInitialized;

    event Action? OnFailedToInitialize;
}

public static class ServiceExtensions
{
    /// <summary>Initializes the service and waits for its word, from whatever thread it comes: false when it failed.</summary>
    public static async Task<bool> Start(this IService service, CancellationToken token = default)
    {
        token.ThrowIfCancellationRequested();
        var word = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        void Succeed() => word.TrySetResult(true);
        void Fail() => word.TrySetResult(false);
        service.OnInitialized += Succeed;
        service.OnFailedToInitialize += Fail;
        try
        {
            service.Initialize();
            using (token.Register(() => word.TrySetCanceled(token)))
            {
                return await word.Task;
            }
        }
        finally
        {
            service.OnInitialized -= Succeed;
            service.OnFailedToInitialize -= Fail;
        }
    }
}
