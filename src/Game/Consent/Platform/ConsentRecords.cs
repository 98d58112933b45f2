namespace Lexora.Consent;

/// <summary>The player's response to the consent question.</summary>
public enum UserInteraction
{
    AcceptAll,
    DenyAll,
    Granular,

    /// <summary>The player didn't answer.</summary>
    NoInteraction,
}

/// <summary>Origin of a consent: given by the player (explicit), or assumed by default (implicit).</summary>
public enum ConsentType
{
    Explicit,
    Implicit,
}

/// <summary>The player's location for the purposes of privacy law.</summary>
public sealed record ConsentLocation(string countryCode, bool isInEu)
{
    private const string USA = "US";

    public bool IsUsa => countryCode.Equals(USA, StringComparison.OrdinalIgnoreCase);
}

/// <summary>Result of a successful initialization.</summary>
public sealed record ConsentReadyStatus(
    bool shouldCollectConsent,
    IReadOnlyList<ServiceConsent> consents,
    ConsentLocation location
);

public sealed record ConsentResponse(UserInteraction userInteraction, IReadOnlyList<ServiceConsent> consents);

/// <summary>Consent for one service, with its history.</summary>
public sealed record ServiceConsent(
    string templateId,
    string dataProcessor,
    bool status,
    ConsentType type,
    bool isEssential,
    IReadOnlyList<ConsentHistoryEntry> history
);

public sealed record ConsentHistoryEntry(bool status, ConsentType type, long timestampInMillis);

/// <summary>
/// Consent in the format shared by ad vendors. The consent string is empty where no consent is required.
/// </summary>
public sealed record TcfData(
    IReadOnlyList<TcfItem>? purposes,
    IReadOnlyList<TcfItem>? specialFeatures,
    IReadOnlyList<TcfItem>? vendors,
    string tcString
);

/// <summary>Consent for one purpose, feature or vendor.</summary>
/// <param name="consent">Null if the player hasn't decided.</param>
/// <param name="showConsentToggle">False if the player isn't asked about this item.</param>
public sealed record TcfItem(
    int id,
    string name,
    bool? consent,
    bool? legitimateInterestConsent = null,
    bool showConsentToggle = true
);
