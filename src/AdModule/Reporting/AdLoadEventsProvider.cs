namespace EmberwickGames.Ads.Internal;

/// <summary>Where the loaders of both generations say how the loads of one kind end.</summary>
internal abstract class AdLoadEventsProvider : IAdLoadEventsProvider
{
    public event Action<CustomAdInfo>? OnAdLoaded;

    public event Action<AdRequestResult[]>? OnAdLoadFailed;

    /// <summary>Tells of both ends. Who listens can't stop the loader.</summary>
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
