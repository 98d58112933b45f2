namespace Lexora.Services.Consent;

/// <summary>What the player allows to be done with data. Nobody is asked yet, and where the law wants a yes that counts as a no.</summary>
public sealed class UCConsentService : SceneSingleton<UCConsentService>, IService
{
    internal const string CONSENT_LOG_TAG = "[ConsentService]";

    /// <summary>It is known what the player allows.</summary>
    public event Action? OnInitialized;

    /// <summary>It can't be found out what the player allows.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    /// <summary>Whether the player lives where consent has to be asked for.</summary>
    public bool IsTcf { get; set; }

    /// <summary>Whether the player lives where the sale of data can be refused.</summary>
    public bool IsUsa { get; set; }

    public IDoNotSellFlagProvider? DnsProvider { get; set; }

    public IDoNotSellFlagModifier? DnsModifier { get; set; }

    public bool? HasUserConsentRaw => null;

    public bool? DoNotSellRaw => null;

    /// <summary>Ends with the game, and with it every wait for an answer.</summary>
    public CancellationToken Token => Destruction;

    /// <summary>Finds out what the player allows, and asks where the law wants it.</summary>
    public void Initialize() => OnInitialized?.Invoke();

    /// <summary>Finds out whether data may be sold, once analytics can hear of it.</summary>
    public void InitializeDoNotSell()
    {
    }

    /// <summary>Whether the player has answered since the game was started.</summary>
    public bool WasConsentBannerShownThisLaunch() => false;

    /// <summary>Asks once more.</summary>
    public void ShowConsentSettings() => Log.Warning($"{CONSENT_LOG_TAG} There is nothing to ask yet");
}
