namespace Lexora.Services;

/// <content>The email to support and its attachments.</content>
public sealed partial class SupportLogService
{
    private const int ScreenshotQuality = 80;

    public static string ScreenshotPath => Path.Combine(SupportFolder, "screenshot.jpg");

    /// <summary>
    /// Opens an email with the log of the current level attached. If attaching isn't supported, the email opens without
    /// it, together with the folder that contains the log.
    /// </summary>
    public async Task<SupportMailResult> SendContactSupportEmail(string toEmail, string subject, string body)
    {
        // Don't log the recipient and the subject, because they identify the player.
        var log = GetActiveLogFilePath();
        Log.Info($"[SupportLogService] SendContactSupportEmail: logPath='{log ?? "(none)"}', screenshotPath='(none)'.");
        if (log != null && await SupportMailBridge.TrySendWithAttachments(toEmail, subject, body, log))
        {
            Log.Info("[SupportLogService] Native attach flow opened with 1 attachment(s).");
            return SupportMailResult.Opened;
        }

        Log.Info("[SupportLogService] Native bridge unavailable / no attachments — falling back to mailto.");
        if (SupportMailBridge.GetLink(toEmail, subject, body) is not { } link || !await Desktop.OpenMail(link))
        {
            return SupportMailResult.NotOpened;
        }

        return log != null && Desktop.OpenFolder(SupportFolder)
            ? SupportMailResult.OpenedWithLogFolder
            : SupportMailResult.Opened;
    }

    /// <summary>Saves a screenshot at the end of the frame and returns its path, or null if that failed.</summary>
    [Unused]
    public async Task<string?> TakeScreenshot()
    {
        await Frame.End(Destruction);
        using var screenshot = Object.Stage!.TakeScreenshot();
        using var jpeg = screenshot.Encode(SKEncodedImageFormat.Jpeg, ScreenshotQuality);
        try
        {
            await Files.Enqueue(() => Files.Write(ScreenshotPath, jpeg.AsSpan()));
            return ScreenshotPath;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SupportLogService] Failed to save the screenshot: {exception.Message}");
            return null;
        }
    }
}
