using System.Net.Mail;

namespace Lexora.Services;

/// <summary>Opens an email in the player's mail client.</summary>
public static class SupportMailBridge
{
    /// <summary>Returns a <c>mailto</c> link, or null if the address is invalid.</summary>
    public static string? GetLink(string toEmail, string subject, string body) =>
        // The address can come from remote settings. It must not add other recipients or attachments to the link.
        MailAddress.TryCreate(toEmail, out var recipient)
        && recipient.Address == toEmail
            ? $"mailto:{Uri.EscapeDataString(recipient.User)}@{recipient.Host}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}"
            : null;

    /// <summary>
    /// Opens an email with the existing files attached. Returns false if no file exists or attaching isn't supported.
    /// </summary>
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

    [Unused]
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
