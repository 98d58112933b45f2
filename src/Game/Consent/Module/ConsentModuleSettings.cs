namespace EmberwickGames.Consent;

/// <summary>What the game tells the module at its start.</summary>
public sealed record ConsentModuleSettings(
    bool IsDebugMode,
    IConsentServiceInitializationInternetConnectionHandler InternetConnectionHandler
);

/// <summary>What the game does when the consent platform couldn't start, before it is tried again.</summary>
public interface IConsentServiceInitializationInternetConnectionHandler
{
    /// <summary>Ends when there is a way to the network: at once when there is one already.</summary>
    Task CheckInternetConnectionAsync(CancellationToken cancellationToken);
}
