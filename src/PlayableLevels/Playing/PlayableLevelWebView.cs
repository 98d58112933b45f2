/*
 * Turns the raw events of a PageView into a level's life cycle, in which loading is announced once
 * and the end is reported once. The constructor subscribes to the page, and the handlers filter
 * repeated events and interpret messages. Every way to end, whether a result message, a close
 * request, a loading error or a terminated process, leads to Complete, which unsubscribes, raises
 * Finished and destroys the page object. The flags record how far the level has come, and hasWon
 * overrides the result that is passed in.
 */
using PlayableLevel.Pages;

namespace Emberwick.PlayableLevel;

/// <summary>Converts the events and messages of a page into the events of a level.</summary>
public sealed class PlayableLevelWebView : IPlayableLevelWebView
{
    private const string PlayableLevelCompletePath = "playable_level_complete";
    private const string PlayableLevelResultArgKey = "playable_level_result";

    /// <summary>
    /// Path of the message that a page sends when the player has won but the page continues, for example with an
    /// animation.
    /// </summary>
    private const string PlayableLevelWonPath = "playable_level_won";
    /// <summary>
    /// The service also uses -1 when a view can't be created, so only WasContentProcessTerminated
    /// tells the two cases apart.
    /// </summary>
    private const int Terminated = -1;

    private readonly PageView _webView;
    private bool _finished;
    private bool _shown;
    private bool _loadStartedFired;
    private bool _loadedFired;
    private bool hasWon;
    /// <summary>
    /// Holds only the latest preferences set before the page has loaded; null means that there is
    /// nothing to send.
    /// </summary>
    private PlayableLevelPreferences? _pendingPreferences;

    public PlayableLevelWebView(PageView webView)
    {
        _webView = webView;
        webView.PageStarted += OnPageStarted;
        webView.PageFinished += OnPageFinished;
        webView.MessageReceived += OnMessageReceived;
        webView.ShouldClose += OnShouldClose;
        webView.LoadingFailed += OnLoadingError;
        webView.ProcessTerminated += OnProcessTerminated;
    }

    public event Action? LoadStarted;

    public event Action? Loaded;

    public event Action<PlayableLevelLoadFailure>? LoadFailed;

    public event Action? Won;

    public event Action<PlayableLevelResult>? Finished;

    public void Show()
    {
        // Showing doesn't wait for loading. Repeated calls and calls after the end do nothing.
        if (!_shown && !_finished)
        {
            _shown = true;
            _webView.Show();
        }
    }

    /// <summary>
    /// Sends the preferences to the page. If it is still loading, sends the latest ones when it has loaded.
    /// </summary>
    public void ApplyPreferences(PlayableLevelPreferences preferences)
    {
        if (_finished || _webView.IsDestroyed)
        {
            return;
        }

        if (_loadedFired)
        {
            Push(preferences);
        }
        else
        {
            _pendingPreferences = preferences;
        }
    }

    public void RequestExit() => Complete(PlayableLevelResult.Exit);

    private void OnPageStarted()
    {
        if (!_loadStartedFired)
        {
            _loadStartedFired = true;
            LoadStarted?.Invoke();
        }
    }

    private void OnPageFinished(int statusCode)
    {
        if (_loadedFired)
        {
            return;
        }

        // Set before Loaded is raised, so a handler that calls ApplyPreferences reaches the page
        // directly instead of storing preferences that would no longer be sent. Waiting
        // preferences go out first, so newer ones from such a handler win.
        _loadedFired = true;
        if (_pendingPreferences is { } pending)
        {
            _pendingPreferences = null;
            Push(pending);
        }

        Loaded?.Invoke();
    }

    private void OnMessageReceived(PageMessage message)
    {
        if (message.Path == PlayableLevelWonPath && !hasWon)
        {
            hasWon = true;
            Won?.Invoke();
        }

        if (message.Path != PlayableLevelCompletePath)
        {
            return;
        }

        // TryParse also accepts numbers, so IsDefined is needed to reject undefined ones:
        // "success" and "0" both give Success, while "7" only logs a warning and the level
        // continues.
        if (
            message.Arguments.TryGetValue(PlayableLevelResultArgKey, out var text)
            && Enum.TryParse<PlayableLevelResult>(text, ignoreCase: true, out var result)
            && Enum.IsDefined(result)
        )
        {
            Complete(result);
        }
        else
        {
            Log.Warning($"[PlayableLevel] Unrecognized message: {message.RawMessage}");
        }
    }

    private bool OnShouldClose()
    {
        Complete(PlayableLevelResult.Exit);
        return true;
    }

    private void OnLoadingError(int code, string message)
    {
        Log.Error($"[PlayableLevel] Loading error: {code} - {message}");
        Fail(new(code, message, false));
    }

    private void OnProcessTerminated(string reason)
    {
        Log.Error("[PlayableLevel] Web content process terminated.");
        Log.Info($"[PlayableLevel] {reason}");
        Fail(new(Terminated, "Web content process terminated.", true));
    }

    private void Push(PlayableLevelPreferences preferences)
    {
        var (music, sound, vibration) = preferences;
        _webView.Evaluate(
            $"window.setPlayableSettings({{music:{Format(music)},sound:{Format(sound)},vibration:{Format(vibration)}}})"
        );

        // Formatting a bool directly would give "True", which isn't a JavaScript literal. Music
        // on, sound off and vibration on give {music:true,sound:false,vibration:true}.
        static string Format(bool value) => value ? "true" : "false";
    }

    /// <summary>
    /// Reports a failure and ends the level, even if an event handler throws. Failures after a win aren't reported.
    /// </summary>
    private void Fail(PlayableLevelLoadFailure failure)
    {
        try
        {
            if (!hasWon)
            {
                LoadFailed?.Invoke(failure);
            }
        }
        finally
        {
            // If a LoadFailed handler has already requested the exit, the level has ended with
            // Exit and this call does nothing.
            Complete(PlayableLevelResult.Fail);
        }
    }

    private void Complete(PlayableLevelResult result)
    {
        if (_finished)
        {
            return;
        }

        // Set before Finished is raised, so a handler that calls RequestExit can't end the level a
        // second time.
        _finished = true;
        _webView.PageStarted -= OnPageStarted;
        _webView.PageFinished -= OnPageFinished;
        _webView.MessageReceived -= OnMessageReceived;
        _webView.ShouldClose -= OnShouldClose;
        _webView.LoadingFailed -= OnLoadingError;
        _webView.ProcessTerminated -= OnProcessTerminated;
        try
        {
            Finished?.Invoke(hasWon ? PlayableLevelResult.Success : result);
        }
        finally
        {
            // Runs even if a Finished handler throws, so the page object doesn't outlive its
            // level. It is skipped if the page has already been destroyed elsewhere.
            if (!_webView.IsDestroyed)
            {
                _webView.Object.Destroy();
            }
        }
    }
}
