namespace Lexora.Configs;

/// <summary>The mail that a player writes to support; "{player_id}", "{device}", "{os}" and "{app_version}" are filled in.</summary>
public sealed class SupportConfig : AbstractConfig
{
    /// <summary>Nobody reads it.</summary>
    public string privacyPolicyURL = "";

    public string supportEmail = "";
    public string supportEmailTitle = "";
    public string supportEmailBody = "";
}
