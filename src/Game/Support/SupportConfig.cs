using System.Net.Mail;

namespace Lexora.Configs;

/// <summary>The mail that a player writes to support; "{player_id}", "{device}", "{os}" and "{app_version}" are filled in.</summary>
public sealed class SupportConfig : AbstractConfig
{
    public string privacyPolicyURL = "";
    public string supportEmail = "";
    public string supportEmailTitle = "";
    public string supportEmailBody = "";

    /// <summary>The link that opens the mail in the player's own program; none when nobody could receive it.</summary>
    public string? GetMailLink(string playerId, string device, string os, string appVersion)
    {
        // Settings also come from outside, and an address may not smuggle other receivers in.
        if (!MailAddress.TryCreate(supportEmail, out var receiver) || receiver.Address != supportEmail)
        {
            return null;
        }

        string Filled(string text) => Uri.EscapeDataString(text
            .Replace("{player_id}", playerId)
            .Replace("{device}", device)
            .Replace("{os}", os)
            .Replace("{app_version}", appVersion));
        return $"mailto:{Uri.EscapeDataString(receiver.User)}@{receiver.Host}?subject={Filled(supportEmailTitle)}&body={Filled(supportEmailBody)}";
    }
}
