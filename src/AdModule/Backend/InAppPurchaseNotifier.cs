namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Reports purchases to the ad backend while the backend controls which ads are loaded.</summary>
internal sealed class InAppPurchaseNotifier(
    AdPoolRequestContext context,
    AdPoolClient client,
    AdUnitLoadStrategyProvider strategy
) : IInAppPurchaseNotifier
{
    public void NotifyPurchase(InAppPurchaseInfo? purchase)
    {
        if (
            strategy.Current == AdUnitLoadStrategy.Pooling_v3_0
            && purchase is { ProductId.Length: > 0 }
            && purchase.PurchasedAt != default
        )
        {
            context.AddPurchase(PurchaseRecord.FromPurchaseInfo(purchase));
            client.RequestAsync().Forget();
        }
    }
}
