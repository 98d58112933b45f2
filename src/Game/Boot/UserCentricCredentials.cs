namespace Lexora.Configs;

/// <summary>Credentials of the consent platform.</summary>
public sealed class UserCentricCredentials
{
    public string RulesetId = "";
}
