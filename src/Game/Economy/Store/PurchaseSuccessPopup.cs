using static Lexora.Engine.Condition;

namespace Lexora.Shop;

/// <summary>Confirms a purchase and shows its rewards. Closes by itself.</summary>
public class PurchaseSuccessPopup : PopUp, IEventObserver<ItemPurchasedEvent>
{
    private const string Coins = "Coins";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = SharedClips.Bools,
        Triggers = SharedClips.Triggers,
        States =
        [
            .. SharedClips.States.Select(static state =>
                state.Name == APPEAR
                    ? new State(APPEAR)
                    {
                        When = { On(APPEAR) },
                        Clip = BuildOpeningClip(),
                        Next = Coins,
                    }
                    : state
            ),
            new(Coins)
            {
                Clip = new(0) { { 0, nameof(PlayCoinAnimation) } },
                Next = "Shown",
            },
        ],
    };

    private readonly SceneObject emblem = Emblem.Build("done", Palette.Mint, hasRays: true);
    private readonly SceneObject goods = PurchasedGoods.BuildRow();
    private readonly SceneObject noAdsRewardsText = Paragraph.Build(680, "");
    private readonly SceneObject purchaseGracePeriodText = Paragraph.Build(680, "", TextStyles.Small);
    private readonly SceneObject vfxCoinObject = CoinFlight.Build();
    private int coins;

    protected PurchaseSuccessPopup() { }

    protected override AnimationStateMachine Clips => StateMachine;

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => Build(new PurchaseSuccessPopup());

    public void Initialize(IPurchasableItem itemConfig)
    {
        UpdateUI(itemConfig);
        Tween.Delay(Offers.AutoPopupCloseDelay, Close, this);
    }

    public override void AppearSound() => AudioService.PlaySFX("shop_purchase_success");

    public void PlayCoinAnimation()
    {
        if (coins > 0)
        {
            vfxCoinObject.Get<CoinFlight>()!.Fly(emblem.Box, coins);
        }
    }

    /// <summary>
    /// Refreshes all wallets. Usually not needed, because wallets refresh by themselves when the coins arrive.
    /// </summary>
    [Unused]
    public void UpdateCoinWallet() => EventManager.Instance.Notify(new CoinWalletUpdateEvent());

    /// <summary>
    /// Called when the rewards are granted, just after the popup has opened. Excludes the coins from the displayed
    /// balance until their animation arrives. The popup of a deferred purchase opens later and doesn't receive this
    /// event, so wallets already show its coins.
    /// </summary>
    public void OnNotify(ItemPurchasedEvent purchased) => vfxCoinObject.Get<CoinFlight>()!.Load(coins);

    /// <remarks>The coins start at the emblem on the card's upper edge, so that they don't cover any text.</remarks>
    protected static SceneObject Build(PurchaseSuccessPopup popUp) =>
        popUp.BuildTree(
            Card.Notice(
                popUp.emblem,
                LocallyKeys.PURCHASE_SUCCESS,
                popUp.goods,
                popUp.noAdsRewardsText,
                popUp.purchaseGracePeriodText
            ),
            popUp.vfxCoinObject
        );

    protected virtual void UpdateUI(IPurchasableItem purchasableItem)
    {
        PurchasedGoods.Show(goods, purchasableItem);
        coins = purchasableItem.GetAmount(ShopRewardType.Coins);
        var days = purchasableItem.GetAmount(ShopRewardType.NoAds);
        noAdsRewardsText.Active = days > 0;
        noAdsRewardsText.Get<Caption>()!.SetTextByKey(LocallyKeys.NO_ADS_PURCHASED_DESC, ("{X}", $"{days}"));
        PurchaseGracePeriodText.Show(
            purchaseGracePeriodText,
            LocallyKeys.AD_GRACE_PURCHASE_DESCRIPTION,
            isDue: !noAdsRewardsText.Active
        );
    }
}
