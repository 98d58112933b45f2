namespace EmberwickGames.Ads.Internal;

/// <summary>Reports errors of the module to its developers. Thread-safe.</summary>
internal sealed class AdModuleErrorReporter(AdEventsCaptureSender capture)
{
    public void Report(string text)
    {
        if (Frame.IsMainThread)
        {
            Log.Warning(text);
            capture.SendEvent("ad_module_error", new() { { "error_text", text } });
        }
        else
        {
            Frame.Post(() => Report(text));
        }
    }
}
