using System.Net.Mail;

namespace Lexora.Services;

/// <summary>Hands a mail to the player's own program.</summary>
public static class SupportMailBridge
{
    /// <summary>The link that opens a mail to one receiver; none when nobody could receive it.</summary>
    public static string? GetLink(string toEmail, string subject, string body) =>
        // Settings also come from outside, and an address may not smuggle other receivers or files in.
        MailAddress.TryCreate(toEmail, out var receiver)
        && receiver.Address == toEmail
            ? $"mailto:{Uri.EscapeDataString(receiver.User)}@{receiver.Host}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}"
            : null;

    /// <summary>Opens the mail with those of the files that are there; false when there is none, or when they can't be handed over.</summary>
    public static async Task<bool> TrySendWithAttachments(
        string toEmail,
        string subject,
        string body,
        params IReadOnlyList<string> attachmentFilePaths
    )
    {
        var files = attachmentFilePaths.Where(File.Exists).ToList();
        if (files.Count == 0 || GetLink(toEmail, subject, body) is not { } link)
        {
            Log.Warning("[SupportMailBridge] No attachments resolved — falling back to mailto.");
            return false;
        }

        return await Desktop.OpenMail(link, files);
    }

    public static string GetMimeTypeForExtension(string path) =>
        Path.GetExtension(path).ToLowerInvariant() switch
        {
            ".jpg" or ".jpeg" => "image/jpeg",
            ".png" => "image/png",
            ".log" or ".txt" => "text/plain",
            ".json" => "application/json",
            _ => "application/octet-stream",
        };
}
