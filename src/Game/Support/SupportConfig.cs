namespace Lexora.Configs;

/// <summary>
/// Template of the player's email to support. The title and the body are texts, or keys of texts in the player's
/// language. The placeholders {player_id}, {device}, {os} and {app_version} are replaced.
/// </summary>
public sealed class SupportConfig : AbstractConfig
{
    [Unused]
    public string privacyPolicyURL = "";

    public string supportEmail = "";
    public string supportEmailTitle = "";
    public string supportEmailBody = "";
}
