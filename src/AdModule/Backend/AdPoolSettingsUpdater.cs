namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Takes over what the backend has answered, and tells the pools what that changes for them.</summary>
internal sealed class AdPoolSettingsUpdater(
    AdPoolSettingsComparer comparer,
    CooldownSettingsProvider provider,
    AdModuleErrorReporter errors
)
{
    /// <summary>An ad unit has other bid floors.</summary>
    public event Action<AdUnitKey>? AdUnitSettingsChanged;

    /// <summary>Something of the loading settings is new.</summary>
    public event Action? SettingsUpdated;

    /// <summary>All is taken over before anybody is told.</summary>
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
