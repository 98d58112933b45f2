namespace Lexora.Configs;

/// <summary>The rules of the consent platform.</summary>
public sealed class UserCentricCredentials
{
    public string RulesetId = "";
}
