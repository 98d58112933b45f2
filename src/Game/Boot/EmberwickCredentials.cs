namespace Lexora.Configs;

/// <summary>Secrets that the ad module shares with its backend.</summary>
public sealed class EmberwickCredentials
{
    /// <summary>16 characters from which the encryption key of each request is derived.</summary>
    public string PayloadKeySalt = "";

    /// <summary>15 characters with which log lines are scrambled.</summary>
    public string LogScramblingKey = "";
}
