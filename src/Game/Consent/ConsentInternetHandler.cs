/*
 * Holds its caller until a retry makes sense: it returns at once if there is a network or local
 * progress, and otherwise shows a popup and waits for the network.
 */
namespace Lexora.Services.Consent;

/// <summary>
/// Asks new players to check the network connection if the consent platform failed to start while they were offline.
/// </summary>
public sealed class ConsentInternetHandler : IConsentServiceInitializationInternetConnectionHandler
{
    private const string LogTag = UCConsentService.CONSENT_LOG_TAG;

    public async Task CheckInternetConnectionAsync(CancellationToken cancellationToken)
    {
        if (HasInternetConnection() || ServicesController.HasPlayed)
        {
            Log.Info($"{LogTag} Usercentrics init failed but the player need not wait for a network - retrying soon");
            return;
        }

        Log.Warning(
            $"{LogTag} No internet - consent (and therefore the whole boot) is blocked here. Showing NoConnectionPopup"
        );
        var popUp = PopUpsManager.ShowPopUp<NoConnectionPopup>();
        try
        {
            // Only the network or a cancellation ends this wait; closing the popup doesn't.
            await Frame.Until(HasInternetConnection, cancellationToken);
            Log.Info($"{LogTag} Network restored - closing popup and letting the module retry");
        }
        finally
        {
            // Runs after a cancellation too, so that the popup doesn't outlive the wait. The check
            // skips a popup that is missing or no longer active.
            if (popUp is { IsActiveAndEnabled: true })
            {
                popUp.Close();
            }
        }
    }

    private static bool HasInternetConnection() => NetworkManager.IsNetworkAvailable;
}
