namespace EmberwickGames.Ads.Internal;

/// <summary>Tells the makers that something went wrong in the module. Can be called from any thread.</summary>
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
