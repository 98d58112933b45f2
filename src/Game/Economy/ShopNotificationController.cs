namespace Lexora.CoinEconomy;

/// <summary>A "Free" tag on a shop button while free coins are available.</summary>
public sealed class ShopNotificationController : Component
{
    private readonly SceneObject notificationIcon = Pill.Tag(Pill.Corner(44, -44, 0), LocallyKeys.FREE, Palette.Leaf);

    /// <summary>Builds the tag. Add it as a child of the shop button.</summary>
    public static SceneObject Build()
    {
        var badge = new ShopNotificationController();
        return new("Free coins") { new IgnoreLayout(), badge, badge.notificationIcon };
    }

    protected override void OnEnabled()
    {
        var freeCoins = FreeCoinsController.Instance;
        Subscribe(Refresh, on => freeCoins.OnTimerUpdated += on, off => freeCoins.OnTimerUpdated -= off);
        Refresh();
    }

    private void Refresh() => notificationIcon.Active = FreeCoinsController.Instance.CanClaimFreeCoins();
}
