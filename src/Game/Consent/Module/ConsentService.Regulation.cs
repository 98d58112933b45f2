namespace EmberwickGames.Consent;

/// <content>Evaluates the player's answers to the consent question.</content>
public sealed partial class ConsentService
{
    private TcfData? tcf;

    public event Action<bool>? OnHasUserConsentChanged;

    public bool IsEuRegion { get; private set; }

    /// <summary>Whether the player allowed some purposes or vendors and refused others.</summary>
    public bool HasUserPartialConsent { get; private set; }

    /// <summary>
    /// Whether the player allowed everything that can be refused. Null if the player hasn't answered or doesn't need
    /// to.
    /// </summary>
    public bool? HasUserConsentInternal { get; private set; }

    /// <summary>
    /// Whether the player consented. Always null in the EU, where vendors read the consent string instead. Elsewhere,
    /// null until it is determined, and then true unless the player's data must not be sold.
    /// </summary>
    public bool? HasUserConsent
    {
        get;
        internal set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            if (value is { } hasConsent)
            {
                OnHasUserConsentChanged?.Invoke(hasConsent);
            }
        }
    }

    /// <summary>Summarizes a list of consents. Items without an answer count as neither consented nor denied.</summary>
    /// <param name="isIgnored">Returns true for items that the player can't refuse.</param>
    public static (bool AllConsentedOrIgnored, bool AnyConsented, bool AnyDenied) EvaluateConsent<T>(
        IReadOnlyList<T>? items,
        Func<T, bool?> consentOf,
        Func<T, bool>? isIgnored = null
    )
    {
        if (items == null)
        {
            return default;
        }

        var consents = items.Where(item => isIgnored?.Invoke(item) != true).Select(consentOf).ToList();
        return (
            consents.TrueForAll(static consent => consent == true),
            consents.Contains(true),
            consents.Contains(false)
        );
    }

    private void SetHasUserConsent(IReadOnlyList<ServiceConsent> consents)
    {
        IsEuRegion = tcf is { tcString.Length: > 0 } || location is { isInEu: true };
        HasUserConsentInternal = null;
        HasUserPartialConsent = false;
        HasUserConsent = IsEuRegion ? null : true;
        if (tcf is { tcString.Length: > 0 })
        {
            var providers = platform.GetAdTechProviders();
            (bool AllConsentedOrIgnored, bool AnyConsented, bool AnyDenied)[] sums =
            [
                EvaluateConsent(
                    tcf.vendors,
                    static vendor => vendor.consent,
                    static vendor => !vendor.showConsentToggle
                ),
                EvaluateConsent(consents, static service => service.status, static service => service.isEssential),
                EvaluateConsent(providers, static provider => provider.consent),
                EvaluateConsent(
                    tcf.purposes,
                    static purpose => purpose.consent,
                    static purpose => !purpose.showConsentToggle
                ),
                EvaluateConsent(tcf.specialFeatures, static feature => feature.consent),
            ];
            HasUserConsentInternal = Array.TrueForAll(sums, static sum => sum.AllConsentedOrIgnored);
            HasUserPartialConsent =
                Array.Exists(sums, static sum => sum.AnyConsented) && Array.Exists(sums, static sum => sum.AnyDenied);
            ConsentDetails.Write(this, consents, tcf, providers);
        }

        OnConsentResponseReceived?.Invoke();
    }
}
