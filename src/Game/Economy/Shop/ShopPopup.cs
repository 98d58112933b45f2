namespace Lexora.Shop;

/// <summary>The shop for players who haven't unlocked coins. It sells hints.</summary>
public sealed class ShopPopup : ShopPopupBase
{
    private readonly SceneObject hintRow1 = ShopHintSection.Build();
    private readonly SceneObject hintRow2 = ShopHintSection.Build();
    private readonly SceneObject purchaseGracePeriodText = Paragraph.Build(Width, "");

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    protected override bool HasNoAdsItem => base.HasNoAdsItem && Settings.NoAdsEnabled;

    public static SceneObject Build()
    {
        var popUp = new ShopPopup();
        return popUp.WithRows(popUp.hintRow1, popUp.hintRow2, popUp.purchaseGracePeriodText);
    }

    protected override void Refresh()
    {
        base.Refresh();
        PurchaseGracePeriodText.Show(purchaseGracePeriodText, LocallyKeys.AD_GRACE_SHOP_DESCRIPTION);
        var items = GetItemsOfKind(ShopRewardType.Hints);
        hintRow1.Get<ShopHintSection>()!.Initialize(items, 0, PurchaseFailed, PurchaseSucceeded);
        hintRow2.Get<ShopHintSection>()!.Initialize(items, 1, PurchaseFailed, PurchaseSucceeded);
    }

    protected override StoreOpenEventData CreateOpenEventData(string openSource) =>
        new(
            openSource,
            LevelManager.CurrentLevelIndex(GameType.MainGame),
            EventParameters.ToInvariantString(
                LevelManager.Instance.GetCurrentLevel(GameManager.Instance.CurrentGameType)?.levelId ?? 0
            )
        );
}
