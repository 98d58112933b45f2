namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Applies the settings sent by the backend, and notifies the ad pools of changes.</summary>
internal sealed class AdPoolSettingsUpdater(
    AdPoolSettingsComparer comparer,
    CooldownSettingsProvider provider,
    AdModuleErrorReporter errors
)
{
    /// <summary>Raised for each ad unit whose received bid floors differ from the current ones.</summary>
    public event Action<AdUnitKey>? AdUnitSettingsChanged;

    /// <summary>
    /// Raised when the received loading settings differ from the current ones. Empty lists count as different, although
    /// they change nothing.
    /// </summary>
    public event Action? SettingsUpdated;

    /// <summary>Applies the settings of a response, and then raises the events.</summary>
    public void Update(AdPoolResponsePayload? payload)
    {
        if (payload == null)
        {
            errors.Report("[AdPoolSettingsUpdater] Backend response payload is null. Skipping settings update.");
            return;
        }

        var merge = new SettingsMerge(errors.Report);
        if (payload.CooldownSettings is { } cooldown)
        {
            provider.CooldownSettings.NextInterAllowed = cooldown.NextInterAllowed;
            provider.CooldownSettings.NextInterUpdatedAt = cooldown.NextInterUpdatedAt;
        }

        if (payload.AdConfigBundle?.Banner is { } banner)
        {
            merge.MergeByKey(provider.AdConfigBundle.Banner!.AdUnits, banner.AdUnits, "AdConfigBundle.Banner");
        }

        if (payload.AdConfigBundle?.SessionAdUnit is { } session)
        {
            merge.MergeByKey(
                provider.AdConfigBundle.SessionAdUnit!.AdTypes,
                session.AdTypes,
                "AdConfigBundle.SessionAdUnit.AdTypes"
            );
        }

        if (payload.AdaptiveAdSettings is not { } incoming)
        {
            return;
        }

        var stored = provider.AdaptiveAdSettings;
        var changed = comparer.GetChangedAdUnits(stored, incoming).ToList();
        var hasChanged = comparer.HasLoadingSettingsChanged(stored, incoming);
        merge.MergeByKey(stored.Loading, incoming.Loading, "AdaptiveAdSettings.Loading");
        merge.MergeByKey(stored.Showing, incoming.Showing, "AdaptiveAdSettings.Showing");
        foreach (var adUnit in changed)
        {
            AdUnitSettingsChanged?.Invoke(adUnit);
        }

        if (hasChanged)
        {
            SettingsUpdated?.Invoke();
        }
    }
}
