namespace Lexora.Consent;

/// <summary>How the player has left the question.</summary>
public enum UserInteraction
{
    AcceptAll,
    DenyAll,
    Granular,

    /// <summary>Without any answer.</summary>
    NoInteraction,
}

/// <summary>Whether somebody has decided, or a rule.</summary>
public enum ConsentType
{
    Explicit,
    Implicit,
}

/// <summary>Where the player is, as far as the law is concerned.</summary>
public sealed record ConsentLocation(string countryCode, bool isInEu)
{
    private const string USA = "US";

    public bool IsUsa => countryCode.Equals(USA, StringComparison.OrdinalIgnoreCase);
}

/// <summary>What the platform knows once it has started.</summary>
public sealed record ConsentReadyStatus(
    bool shouldCollectConsent,
    IReadOnlyList<ServiceConsent> consents,
    ConsentLocation location
);

public sealed record ConsentResponse(UserInteraction userInteraction, IReadOnlyList<ServiceConsent> consents);

/// <summary>Whether one service may use data, and how that came to be.</summary>
public sealed record ServiceConsent(
    string templateId,
    string dataProcessor,
    bool status,
    ConsentType type,
    bool isEssential,
    IReadOnlyList<ConsentHistoryEntry> history
);

public sealed record ConsentHistoryEntry(bool status, ConsentType type, long timestampInMillis);

/// <summary>What the player allows to those who share one text about it: empty where no law asks for one.</summary>
public sealed record TcfData(
    IReadOnlyList<TcfItem>? purposes,
    IReadOnlyList<TcfItem>? specialFeatures,
    IReadOnlyList<TcfItem>? vendors,
    string tcString
);

/// <param name="consent">None for what was never decided.</param>
/// <param name="showConsentToggle">Off for what the player isn't asked about.</param>
public sealed record TcfItem(
    int id,
    string name,
    bool? consent,
    bool? legitimateInterestConsent = null,
    bool showConsentToggle = true
);
