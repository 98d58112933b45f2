namespace Lexora.Configs;

/// <summary>What the advertising module and its backend both know.</summary>
public sealed class EmberwickCredentials
{
    /// <summary>16 characters that go into the key of every report.</summary>
    public string PayloadKeySalt = "";

    /// <summary>15 characters by which lines of the log are scrambled.</summary>
    public string LogScramblingKey = "";
}
