/*
 * Forwards each event unchanged to the mediation SDK, so that callers need only know
 * IAdSdkInGameEventsTracker.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Passes events to the ad network.</summary>
internal sealed class MaxSdkInGameEventsTracker(IMediationSdk network) : IAdSdkInGameEventsTracker
{
    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string> parameters) =>
        network.TrackEvent(eventName, parameters);
}
