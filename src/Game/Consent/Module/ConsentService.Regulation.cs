namespace EmberwickGames.Consent;

/// <content>What follows from the answer.</content>
public sealed partial class ConsentService
{
    private TcfData? tcf;

    public event Action<bool>? OnHasUserConsentChanged;

    public bool IsEuRegion { get; private set; }

    /// <summary>Whether something was allowed and something else refused.</summary>
    public bool HasUserPartialConsent { get; private set; }

    /// <summary>Whether everything was allowed that could be refused. No value without an answer, nor where nobody is asked.</summary>
    public bool? HasUserConsentInternal { get; private set; }

    /// <summary>No value before there is an answer, and none in the EU: there it stands in the text for the vendors.</summary>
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

    /// <summary>Sums a list up. Who was never asked has neither consented nor refused.</summary>
    /// <param name="isIgnored">Tells what the player has no choice about.</param>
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
        (HasUserConsentInternal, HasUserPartialConsent) = (null, false);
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
