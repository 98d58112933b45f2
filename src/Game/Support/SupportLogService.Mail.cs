namespace Lexora.Services;

/// <content>The mail to support, and what goes with it.</content>
public sealed partial class SupportLogService
{
    private const int PictureQuality = 80;

    public static string ScreenshotPath => Path.Combine(SupportFolder, "screenshot.jpg");

    /// <summary>
    /// Opens a mail with the trace of the level in play attached. Where it can't be attached, the mail opens without it, and beside
    /// it the folder where it lies.
    /// </summary>
    public async Task<SupportMailResult> SendContactSupportEmail(string toEmail, string subject, string body)
    {
        // Receiver and subject tell who the player is, so they stay out of the log.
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

    /// <summary>Saves what is on the screen after this frame; none when that failed.</summary>
    public async Task<string?> TakeScreenshot()
    {
        await Frame.End(Destruction);
        using var picture = Object.Stage!.TakeScreenshot();
        using var jpeg = picture.Encode(SKEncodedImageFormat.Jpeg, PictureQuality);
        try
        {
            await Files.Enqueue(() => Files.Write(ScreenshotPath, jpeg.AsSpan()));
            return ScreenshotPath;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SupportLogService] The picture can't be written: {exception.Message}");
            return null;
        }
    }
}
