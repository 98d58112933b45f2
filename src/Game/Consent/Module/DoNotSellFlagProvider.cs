namespace EmberwickGames.Consent;

/// <summary>
/// Determines whether the player's data must not be sold. In the USA, the player chooses, unless the device limits ad
/// tracking. In the EU, the value follows from the player's consent. Elsewhere, it is always false.
/// </summary>
public sealed class DoNotSellFlagProvider(
    ConsentService consent,
    UserDoNotSellPersistentDataPrefs stored,
    DoNotSellAnalytics analytics
) : IDoNotSellFlagProvider, IDoNotSellFlagModifier, IDisposable
{
    public event Action<bool>? OnDoNotSellChanged;

    /// <summary>
    /// Whether the player's data must not be sold; null if unknown. Outside the EU, this also decides about the
    /// player's consent: true counts as a refusal, and false as consent.
    /// </summary>
    public bool? DoNotSell
    {
        get;
        private set
        {
            field = value;
            if (!consent.IsEuRegion && value is { } doNotSell)
            {
                consent.HasUserConsent = !doNotSell;
            }
        }
    }

    public bool CanModify => IsInUsa && IsPersonalized;

    private static bool IsPersonalized => !ConsentPlatform.IsAdTrackingLimited;

    private bool IsInUsa => consent is { IsInitialized: true, IsUsaRegion: true };

    public void Initialize()
    {
        Dispose();
        consent.OnConsentResponseReceived += UpdateDoNotSellForEu;
        if (IsInUsa)
        {
            ResetUserDoNotSellFlagIfNeeded();
        }

        DoNotSell = GetActualDoNotSellFlag();
        if (IsInUsa)
        {
            TrackIfDoNotSellChanged();
            analytics.TrackDoNotSellState(DoNotSell == true);
        }
    }

    public void UpdateDoNotSellFlag(bool doNotSellFlag, bool forceUpdate)
    {
        if (!forceUpdate && !CanModify)
        {
            Log.Warning("DoNotSellFlagProvider: Cannot modify Do Not Sell flag in the current context.");
            return;
        }

        var before = DoNotSell == true;
        stored.UserDoNotSellFlag = IsPersonalized && doNotSellFlag;
        stored.LastDoNotSellFlag = doNotSellFlag;
        DoNotSell = doNotSellFlag;
        OnDoNotSellChanged?.Invoke(doNotSellFlag);
        analytics.SendDoNotSellChangedEvent(doNotSellFlag, before);
        analytics.TrackDoNotSellState(doNotSellFlag);
    }

    public void CheckAndUpdateDoNotSellFlagIfNeeded()
    {
        if (!IsInUsa)
        {
            return;
        }

        ResetUserDoNotSellFlagIfNeeded();
        if (GetActualDoNotSellFlag() is var actual && actual != DoNotSell)
        {
            UpdateDoNotSellFlag(actual == true, forceUpdate: true);
        }
    }

    public void Dispose() => consent.OnConsentResponseReceived -= UpdateDoNotSellForEu;

    private bool? GetActualDoNotSellFlag() =>
        consent switch
        {
            { IsInitialized: false } => null,
            { IsUsaRegion: true } => !IsPersonalized || stored.UserDoNotSellFlag,
            { IsEuRegion: false } => false,
            { HasUserPartialConsent: false } => !consent.HasUserConsentInternal,
            _ => null,
        };

    /// <summary>Resets the player's own choice if the device's setting overrides it.</summary>
    private void ResetUserDoNotSellFlagIfNeeded()
    {
        if (!IsPersonalized)
        {
            stored.UserDoNotSellFlag = false;
        }
    }

    private void TrackIfDoNotSellChanged()
    {
        var current = DoNotSell == true;
        var before = stored.LastDoNotSellFlag;
        if (stored.IsFirstDoNotSellFlagUpdate)
        {
            stored.LastDoNotSellFlag = current;
        }
        else if (current != before)
        {
            stored.LastDoNotSellFlag = current;
            analytics.SendDoNotSellChangedEvent(current, before);
        }
    }

    private void UpdateDoNotSellForEu()
    {
        DoNotSell = GetActualDoNotSellFlag();
        if (DoNotSell is { } doNotSell)
        {
            OnDoNotSellChanged?.Invoke(doNotSell);
        }
    }
}
