namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Sets two parameters of the ad network: one disables the network's own retries for some ad units, the other lists ad
/// units in <c>disable_b2b_ad_unit_ids</c>.
/// </summary>
internal abstract class MaxAdUnitExtraParameters(IMediationSdk network)
{
    public void ApplyAutoRetrySettings(AdUnitType type)
    {
        var format = type == AdUnitType.Interstitial ? network.Interstitials : network.RewardedAds;
        foreach (var adUnitId in GetAutoRetryDisabledAdUnitIds(type))
        {
            format.SetExtraParameter(adUnitId, "disable_auto_retries", "true");
        }
    }

    public void ApplyB2bAdUnitIds()
    {
        var adUnitIds = GetB2bAdUnitIds(AdUnitType.Interstitial).Concat(GetB2bAdUnitIds(AdUnitType.Rewarded)).ToList();
        if (adUnitIds.Count > 0)
        {
            network.SetExtraParameter("disable_b2b_ad_unit_ids", string.Join(',', adUnitIds));
        }
    }

    protected abstract IEnumerable<string> GetAutoRetryDisabledAdUnitIds(AdUnitType type);

    protected abstract IEnumerable<string> GetB2bAdUnitIds(AdUnitType type);
}
