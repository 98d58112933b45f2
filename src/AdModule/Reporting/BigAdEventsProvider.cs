namespace EmberwickGames.Ads.Internal;

/// <summary>Passes events of full-screen ads from the loaders to all listeners.</summary>
internal sealed class BigAdEventsProvider : IBigAdEventsProvider
{
    public event Action<AdUnitType, AdNotStartedInfo>? AdNotStarted;

    public event Action<AdUnitType, AdHiddenPayload>? AdCompleted;

    public event Action<AdUnitType, AdUnitContext>? AdShowing;

    public event Action<AdUnitType, CustomErrorAdInfo>? AdNotLoaded;

    public event Action<AdUnitType>? AdLoaded;

    public event Action<AdUnitType, bool>? AdStateChanged;

    public event Func<AdUnitType, int>? GetReadyAdsCountRequested;

    public void RaiseAdNotStarted(AdUnitType type, AdNotStartedInfo info) => AdNotStarted?.Invoke(type, info);

    public void RaiseAdCompleted(AdUnitType type, AdUnitContext context, double seconds) =>
        AdCompleted?.Invoke(type, new((int)seconds, context.TriggerKey));

    public void RaiseAdShowing(AdUnitType type, AdUnitContext context) => AdShowing?.Invoke(type, context);

    public void RaiseAdNotLoaded(AdUnitType type, CustomErrorAdInfo error) => AdNotLoaded?.Invoke(type, error);

    public void RaiseAdStateChanged(AdUnitType type, bool isReady)
    {
        AdStateChanged?.Invoke(type, isReady);
        if (isReady)
        {
            AdLoaded?.Invoke(type);
        }
    }

    public int GetReadyAdsCount(AdUnitType type) => GetReadyAdsCountRequested?.Invoke(type) ?? 0;
}
