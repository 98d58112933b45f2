namespace Lexora.Services.Consent;

/// <summary>What the player allows to be done with data. Nobody is asked yet, and where the law wants a yes that counts as a no.</summary>
public sealed class UCConsentService : SceneSingleton<UCConsentService>
{
    internal const string CONSENT_LOG_TAG = "[ConsentService]";

    /// <summary>Whether the player lives where consent has to be asked for.</summary>
    public bool IsTcf { get; set; }

    /// <summary>Whether the player lives where the sale of data can be refused.</summary>
    public bool IsUsa { get; set; }

    public IDoNotSellFlagProvider? DnsProvider { get; set; }

    public IDoNotSellFlagModifier? DnsModifier { get; set; }

    /// <summary>Asks once more.</summary>
    public void ShowConsentSettings() => Log.Warning($"{CONSENT_LOG_TAG} There is nothing to ask yet");
}
