namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Shows and hides the banner, one request at a time and not before the module is initialized. Only the latest request
/// counts. An earlier request to do the opposite completes with false.
/// </summary>
internal sealed class BannerVisibilityCoordinator(ModuleInitializationSignal signal)
{
    private Func<bool> isShown = static () => false;
    private Func<AdUnitContext, Task<bool>> show = static _ => Task.FromResult(false);
    private Func<Task<bool>> hide = static () => Task.FromResult(true);
    private VisibilityRequest? pending;
    private bool isBusy;

    /// <summary>Sets the functions that show and hide the banner. Called by the active loading strategy.</summary>
    public void Initialize(Func<bool> isShown, Func<AdUnitContext, Task<bool>> show, Func<Task<bool>> hide)
    {
        this.isShown = isShown;
        this.show = show;
        this.hide = hide;
    }

    /// <summary>Completes the pending request with false. Later requests don't show a banner.</summary>
    public void Close()
    {
        Initialize(static () => false, static _ => Task.FromResult(false), static () => Task.FromResult(true));
        pending?.Done.TrySetResult(false);
        pending = null;
    }

    public Task<bool> RequestShow(AdUnitContext context) => Request(context);

    public Task<bool> RequestHide() => Request(null);

    /// <param name="context">Null to hide the banner.</param>
    private Task<bool> Request(AdUnitContext? context)
    {
        if (!isBusy && pending == null && isShown() == (context != null))
        {
            return Task.FromResult(true);
        }

        if (pending != null && pending.Context != null == (context != null))
        {
            pending.Context = context;
            return pending.Done.Task;
        }

        pending?.Done.TrySetResult(false);
        var request = pending = new(context);
        if (!isBusy)
        {
            ProcessRequests().Forget();
        }

        return request.Done.Task;
    }

    private async Task ProcessRequests()
    {
        isBusy = true;
        await signal.WaitAsync();
        while (pending is { } request)
        {
            var result = await Apply(request);
            if (pending == request)
            {
                pending = null;
            }

            request.Done.TrySetResult(result);
        }

        isBusy = false;
    }

    /// <summary>
    /// Shows or hides the banner. Returns false after an exception, so that later requests are still processed.
    /// </summary>
    private async Task<bool> Apply(VisibilityRequest request)
    {
        try
        {
            return isShown() == (request.Context != null)
                || await (request.Context == null ? hide() : show(request.Context));
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[BannerVisibilityCoordinator] The banner can't be shown or hidden");
            return false;
        }
    }

    private sealed class VisibilityRequest(AdUnitContext? context)
    {
        public readonly TaskCompletionSource<bool> Done = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public AdUnitContext? Context = context;
    }
}
