namespace Lexora.Configs;

/// <summary>Secrets that the ad module shares with its backend.</summary>
public sealed class EmberwickCredentials
{
    /// <summary>Salt of 16 characters, from which the encryption key of each request is derived.</summary>
    public string PayloadKeySalt = "";

    /// <summary>Key of 15 characters, with which log lines are scrambled.</summary>
    public string LogScramblingKey = "";
}
