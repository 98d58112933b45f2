namespace EmberwickGames.Ads.Internal;

/// <summary>Leads to the network.</summary>
internal sealed class MaxSdkInGameEventsTracker(IMediationSdk network) : IAdSdkInGameEventsTracker
{
    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string> parameters) =>
        network.TrackEvent(eventName, parameters);
}
