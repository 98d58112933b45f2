/*
 * Guards a single slot for the running mini-game and relays the events of its web view to the
 * caller's callbacks. Both load methods hand a deferred creation to Load, which refuses it while
 * the slot is taken, and otherwise stores the callbacks and subscribes to the new view. From then
 * on the view drives the service through the private handlers, until its Finished event empties
 * the slot. If creation throws, FailLater stands in for the view and reports both the failure and
 * the end.
 */
namespace PlayableLevel.Feature.Services;

/// <summary>Plays one mini-game at a time and reports its progress to the callbacks.</summary>
public sealed class PlayableLevelService(IPlayableLevelWebViewFactory webViewFactory) : IPlayableLevelService
{
    private readonly IPlayableLevelWebViewFactory _webViewFactory = webViewFactory;
    private IPlayableLevelWebView? _activeWebView;
    private PlayableLevelCallbacks? _callbacks;
    /// <summary>
    /// True between a failed creation and its report, while no web view exists. IsActive includes
    /// it, so a second load can't replace the callbacks that still wait for the failure.
    /// </summary>
    private bool isFailing;

    public bool IsActive => _activeWebView != null || isFailing;

    /// <summary>
    /// The lambda delays creation until Load has checked IsActive, so a refused call creates no
    /// view and an exception from the factory is caught there.
    /// </summary>
    public void LoadFromStreamingAssets(
        string relativePath,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    ) => Load(() => _webViewFactory.CreateFromStreamingAssets(relativePath, settings), callbacks);

    public void LoadFromPersistentDataPath(
        string path,
        PlayableLevelCallbacks? callbacks,
        PlayableLevelWebViewSettings? settings = null
    ) => Load(() => _webViewFactory.CreateFromPersistentDataPath(path, settings), callbacks);

    public void Show()
    {
        if (_activeWebView == null)
        {
            Log.Warning("[PlayableLevel] Show called with no level loaded; ignoring.");
            return;
        }

        _activeWebView.Show();
    }

    public void ApplyPreferences(PlayableLevelPreferences preferences) => _activeWebView?.ApplyPreferences(preferences);

    public void Close() => _activeWebView?.RequestExit();

    private void Load(Func<IPlayableLevelWebView> create, PlayableLevelCallbacks? callbacks)
    {
        if (IsActive)
        {
            Log.Warning("[PlayableLevel] Load called while a level is already active; ignoring.");
            return;
        }

        _callbacks = callbacks;
        try
        {
            _activeWebView = create();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[PlayableLevel] The web view can't be created");
            // Runs synchronously up to its first await, so isFailing is already set when Load
            // returns.
            FailLater(exception.Message).Forget();
            return;
        }

        _activeWebView.LoadStarted += OnLoadStarted;
        _activeWebView.Loaded += OnLoaded;
        _activeWebView.LoadFailed += OnLoadFailed;
        _activeWebView.Won += OnWon;
        _activeWebView.Finished += OnFinished;
    }

    /// <summary>
    /// Reports the failure in the next frame, because callers don't expect callbacks while the load call runs.
    /// </summary>
    private async Task FailLater(string message)
    {
        isFailing = true;
        await Frame.Next();
        isFailing = false;
        try
        {
            OnLoadFailed(new(-1, message, false));
        }
        finally
        {
            OnFinished(PlayableLevelResult.Fail);
        }
    }

    private void OnLoadStarted() => _callbacks?.OnLoadStarted?.Invoke();

    private void OnLoaded() => _callbacks?.OnLoaded?.Invoke();

    private void OnLoadFailed(PlayableLevelLoadFailure failure) => _callbacks?.OnLoadFailed?.Invoke(failure);

    private void OnWon() => _callbacks?.OnWon?.Invoke();

    private void OnFinished(PlayableLevelResult result)
    {
        if (_activeWebView is { } view)
        {
            view.LoadStarted -= OnLoadStarted;
            view.Loaded -= OnLoaded;
            view.LoadFailed -= OnLoadFailed;
            view.Won -= OnWon;
            view.Finished -= OnFinished;
        }

        // Both fields are cleared before the callback runs, so it can start the next level at once
        // without its view and callbacks being overwritten afterwards.
        var callbacks = _callbacks;
        _activeWebView = null;
        _callbacks = null;
        callbacks?.OnFinished?.Invoke(result);
    }
}
