namespace EmberwickGames.Ads.Internal;

/// <summary>Reports errors of the module to its developers. Thread-safe.</summary>
internal sealed class AdModuleErrorReporter(AdEventsCaptureSender capture)
{
    public void Report(string text) => Report(text, null);

    /// <param name="exception">Written to the log, but not sent to the developers.</param>
    public void Report(string text, Exception? exception)
    {
        if (Frame.IsMainThread)
        {
            Log.Warning(exception == null ? text : $"{text}\n{exception}");
            capture.SendEvent("ad_module_error", new() { { "error_text", text } });
        }
        else
        {
            Frame.Post(() => Report(text, exception));
        }
    }
}
