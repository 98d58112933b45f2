namespace Lexora.Configs;

/// <summary>The mail that a player writes to support; "{player_id}", "{device}", "{os}" and "{app_version}" are filled in.</summary>
public sealed class SupportConfig : AbstractConfig
{
    [Unused]
    public string privacyPolicyURL = "";

    public string supportEmail = "";
    public string supportEmailTitle = "";
    public string supportEmailBody = "";
}
