namespace EmberwickGames.Consent;

/// <summary>Startup options of the consent module.</summary>
public sealed record ConsentModuleSettings(
    bool IsDebugMode,
    IConsentServiceInitializationInternetConnectionHandler InternetConnectionHandler
);

/// <summary>Called when the consent platform failed to start, before the next attempt.</summary>
public interface IConsentServiceInitializationInternetConnectionHandler
{
    /// <summary>
    /// Completes when the start can be retried: once there is a network connection, or immediately if none is needed.
    /// </summary>
    Task CheckInternetConnectionAsync(CancellationToken cancellationToken);
}
