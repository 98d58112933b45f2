namespace EmberwickGames.Ads.Internal;

/// <summary>Reports the results of loading ads of one type, for both loading strategies.</summary>
internal abstract class AdLoadEventsProvider : IAdLoadEventsProvider
{
    public event Action<CustomAdInfo>? OnAdLoaded;

    public event Action<AdRequestResult[]>? OnAdLoadFailed;

    /// <summary>Raises the event for a result. Exceptions of listeners don't affect the loader.</summary>
    public void Raise(AdRequestResult result) =>
        LogService.Try(() =>
        {
            if (result.AdInfo is { } info)
            {
                OnAdLoaded?.Invoke(new(info, info.WaterfallInfo?.LatencyMillis ?? 0));
            }
            else
            {
                OnAdLoadFailed?.Invoke([result]);
            }
        });
}

internal sealed class BannerAdLoadEventsProvider : AdLoadEventsProvider;

internal sealed class InterstitialAdLoadEventsProvider : AdLoadEventsProvider;

internal sealed class RewardedAdLoadEventsProvider : AdLoadEventsProvider;
