/*
 * Copies two privacy flags from the game's consent provider to the ad network. Start applies the
 * values known so far and then subscribes to changes, and Stop unsubscribes from the provider that
 * Start stored.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Passes the player's privacy choices to the ad network, initially and after each change.</summary>
internal sealed class ConsentForwarder(IMediationSdk network) : IAdModuleService
{
    private IConsentProvider? consent;

    public void Start(AdModuleSettings settings)
    {
        consent = settings.Services!.ConsentProvider!;
        // Null leaves the network's setting untouched, whereas false is a value like true and is
        // forwarded.
        if (consent.DoNotSell is { } doNotSell)
        {
            SetDoNotSell(doNotSell);
        }

        if (consent.HasUserConsent is { } hasConsent)
        {
            SetHasUserConsent(hasConsent);
        }

        consent.OnDoNotSellChanged += SetDoNotSell;
        consent.OnHasUserConsentChanged += SetHasUserConsent;
    }

    public void Stop()
    {
        if (consent != null)
        {
            consent.OnDoNotSellChanged -= SetDoNotSell;
            consent.OnHasUserConsentChanged -= SetHasUserConsent;
        }
    }

    private void SetDoNotSell(bool value) => network.DoNotSell = value;

    private void SetHasUserConsent(bool value) => network.HasUserConsent = value;
}
