/*
 * Joins two consent sources behind one object: the do-not-sell flag comes from the provider, the
 * user's consent from ConsentService. It keeps no values or subscribers of its own, as properties
 * and events forward to these sources.
 */
namespace Lexora.Services.Consent;

/// <summary>
/// Passes the player's consent to the ad module. Unknown values are null. In the EU, the consent is always null.
/// </summary>
public class ConsentProviderAdapter
{
    private const string LogTag = UCConsentService.CONSENT_LOG_TAG;

    private readonly IDoNotSellFlagProvider _doNotSellFlagProvider;
    private readonly ConsentService _consentService;

    public ConsentProviderAdapter(IDoNotSellFlagProvider doNotSellFlagProvider, ConsentService consentService)
    {
        _doNotSellFlagProvider = doNotSellFlagProvider;
        _consentService = consentService;
        // The log reads both properties, so the fields must be assigned before it.
        Log.Info(
            $"{LogTag} ConsentProviderAdapter created - HasUserConsent: {UCConsentService.FormatFlag(HasUserConsent)}, "
                + $"DoNotSell: {UCConsentService.FormatFlag(DoNotSell)}"
        );
    }

    public event Action<bool> OnDoNotSellChanged
    {
        add
        {
            Log.Info($"{LogTag} Ad module subscribed to OnDoNotSellChanged");
            // The handler goes straight to the provider, so it is called without passing through
            // this class, and stays attached there until the same handler is removed.
            _doNotSellFlagProvider.OnDoNotSellChanged += value;
        }
        remove
        {
            Log.Info($"{LogTag} Ad module unsubscribed from OnDoNotSellChanged");
            _doNotSellFlagProvider.OnDoNotSellChanged -= value;
        }
    }

    public event Action<bool> OnHasUserConsentChanged
    {
        add
        {
            Log.Info($"{LogTag} Ad module subscribed to OnHasUserConsentChanged");
            _consentService.OnHasUserConsentChanged += value;
        }
        remove
        {
            Log.Info($"{LogTag} Ad module unsubscribed from OnHasUserConsentChanged");
            _consentService.OnHasUserConsentChanged -= value;
        }
    }

    /// <summary>
    /// Read from the provider at each access, so a later change is visible without an event.
    /// Callers must treat null as unknown, not as false.
    /// </summary>
    public bool? DoNotSell => _doNotSellFlagProvider.DoNotSell;

    public bool? HasUserConsent => _consentService.HasUserConsent;
}
