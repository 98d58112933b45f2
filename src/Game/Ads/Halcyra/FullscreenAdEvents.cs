/*
 * Lets code that handles both kinds of full-screen ad raise an event without knowing which kind it
 * deals with: the flag given at construction picks the rewarded or the interstitial delegate of
 * the service. The delegate is read at each call, so handlers added later are included, and an
 * event without handlers is skipped.
 */
namespace OrreryGames.Halcyra;

/// <summary>Raises the events of the ad service for either interstitials or rewarded ads.</summary>
internal readonly struct FullscreenAdEvents(HalcyraBase service, bool isRewarded)
{
    public void Loaded(HalcyraAdInfo info) =>
        (isRewarded ? service.RewardedAdLoadedEvent : service.InterstitialAdLoadedEvent)?.Invoke(info);

    public void GoingToShow(HalcyraAdInfo info) =>
        (isRewarded ? service.RewardedGoingToShowEvent : service.InterstitialGoingToShowEvent)?.Invoke(info);

    public void Displayed(HalcyraAdInfo info) =>
        (isRewarded ? service.RewardedAdDisplayedEvent : service.InterstitialAdDisplayedEvent)?.Invoke(info);

    public void FailedToDisplay(HalcyraErrorInfo error) =>
        (isRewarded ? service.RewardedAdFailedToDisplayEvent : service.InterstitialAdFailedToDisplayEvent)?.Invoke(
            error
        );

    public void Clicked() =>
        (isRewarded ? service.RewardedAdClickedEvent : service.InterstitialAdClickedEvent)?.Invoke();

    public void ReviewCreativeIdGenerated(HalcyraAdInfo info) =>
        (
            isRewarded
                ? service.RewardedAdReviewCreativeIdGeneratedEvent
                : service.InterstitialAdReviewCreativeIdGeneratedEvent
        )?.Invoke(info);

    public void Closed(bool hasReward)
    {
        // The two delegates have different types, so a conditional expression can't choose between
        // them as above. For an interstitial, hasReward is dropped.
        if (isRewarded)
        {
            service.RewardedAdClosedEvent?.Invoke(hasReward);
        }
        else
        {
            service.InterstitialAdClosedEvent?.Invoke();
        }
    }
}
