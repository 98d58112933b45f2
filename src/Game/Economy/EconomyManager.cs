namespace Lexora.CoinEconomy;

/// <summary>Manages the player's coins: whether they are unlocked, and how they are granted and spent.</summary>
public sealed class EconomyManager
    : SceneSingleton<EconomyManager>,
        IEventObserver<ItemPurchasedEvent>,
        IEventObserver<LevelLoadedEvent>,
        ILateUpdated
{
    /// <summary>The displayed balance when wallets were last notified.</summary>
    private int lastNotifiedBalance;

    public event Action? OnInitialize;

    public bool IsInitialized { get; private set; }

    public CoinWallet CoinWallet { get; private set; } = null!;

    public EconomyConfig Config => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Text of a price button. A price of 0 is shown as "Free".</summary>
    public static string FormatPrice(int price) => price == 0 ? Locally.GetLocal(LocallyKeys.FREE) : $"{price}";

    public void Initialize()
    {
        if (IsInitialized)
        {
            Log.Warning("[EconomyManager] Already initialized");
            return;
        }

        CoinWallet = new();
        CoinWallet.LoadCoins();
        IsInitialized = true;
        Log.Info("[EconomyManager] Initialized successfully");
        OnInitialize?.Invoke();
    }

    /// <summary>Whether the settings enable coins.</summary>
    public bool IsEconomyEnabled() => Settings.IsCoinEconomyEnabled;

    /// <summary>Whether the player has reached the level that unlocks coins.</summary>
    public bool IsFeatureUnlocked() => IsFeatureUnlocked(SaveManager.CurrentLevel);

    public bool IsFeatureUnlocked(int currentLevel) =>
        IsEconomyEnabled() && currentLevel >= Settings.CoinEconomyUnlockLevel;

    /// <summary>Whether hints are sold for coins.</summary>
    public bool AreHintsForSale => IsFeatureUnlocked() && Config.GetHintQuantity() > 0;

    /// <summary>
    /// Sells goods for coins. Takes the price and delivers the goods in a single save, so that neither change is lost
    /// if the game is killed. Returns false and takes no coins if the player can't pay or the delivery fails.
    /// </summary>
    /// <param name="price">The price in coins; 0 if the goods are free.</param>
    /// <param name="goods">
    /// Delivers the goods and sends the analytics event. If it throws, the exception is logged and the player gets the
    /// coins back.
    /// </param>
    public bool Charge(int price, Action goods)
    {
        if (price < 0 || !CoinWallet.HasEnoughCoins(price))
        {
            return false;
        }

        var isDelivered = false;
        PlayerSave.Instance.SaveAtomically(() =>
        {
            isDelivered = LogService.Try(() =>
            {
                if (price > 0)
                {
                    CoinWallet.SpendCoins(price);
                }

                PlayerSave.Instance.DeliverPurchase(goods);
            });
            if (!isDelivered && price > 0)
            {
                // The save has already recorded the price as spent. Record the refund as a purchase, so that a merge
                // with another device keeps it.
                PlayerSave.Instance.DeliverPurchase(() => CoinWallet.AddCoins(price));
            }
        });
        return isDelivered;
    }

    public ReviveMode GetReviveMode() => Config.GetReviveMode();

    /// <summary>Grants coins that weren't bought with money.</summary>
    /// <param name="reason">Analytics value for the reason why the player receives the coins.</param>
    /// <param name="sourceId">
    /// ID of the source for analytics if several sources have the same reason, for example the ID of a season event.
    /// Otherwise null.
    /// </param>
    public void GainCoins(int amount, string reason, string? sourceId)
    {
        if (amount < 1)
        {
            return;
        }

        CoinWallet.AddCoins(amount);
        CoinAnalyticsHelper.SendCurrencyReceived(amount, reason, sourceId);
        Log.Info($"[EconomyManager] Gained {amount} coins (reason: {reason})");
    }

    /// <summary>Grants coins that were bought with money.</summary>
    public void GainPurchasedCoins(int amount, string reason)
    {
        if (CoinWallet.AddCoins(amount))
        {
            CoinAnalyticsHelper.SendCurrencyReceived(amount, reason, sourceId: null);
            Log.Info($"[EconomyManager] Rewarded {amount} coins from IAP purchase (reason: {reason})");
        }
    }

    /// <summary>Grants the rewards of a purchased item. Only the first reward of each type counts.</summary>
    public void OnNotify(ItemPurchasedEvent purchased)
    {
        foreach (var reward in purchased.itemConfig.Rewards.DistinctBy(static reward => reward.type))
        {
            LogService.Try(() =>
                ShopRewardKind
                    .Of(reward.type)
                    .Grant(reward.value, purchased.purchaseContext == PurchaseContext.HolidayOffer)
            );
        }
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (
            loaded.gameType != GameType.MainGame
            || SaveManager.StartingCoinsGranted
            || !IsFeatureUnlocked()
            || Config.startingCoins < 1
        )
        {
            return;
        }

        SaveManager.StartingCoinsGranted = true;
        GainCoins(Config.startingCoins, "default", sourceId: null);
        Log.Info($"[EconomyManager] Granted {Config.startingCoins} starting coins on first unlock");
    }

    /// <summary>
    /// Notifies wallets when the displayed balance has changed, so that code that grants or takes coins doesn't have
    /// to.
    /// </summary>
    void ILateUpdated.OnLateUpdate()
    {
        var balance = CoinWallet.DisplayedBalance;
        if (balance != lastNotifiedBalance)
        {
            lastNotifiedBalance = balance;
            EventManager.Instance.Notify(new CoinWalletUpdateEvent());
        }
    }

    protected override void OnEnabled()
    {
        Initialize();
        Subscribe(
            SendBalance,
            on => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += on,
            off => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= off
        );
        Subscribe(LogTransaction, on => CoinWallet.OnCoinTransaction += on, off => CoinWallet.OnCoinTransaction -= off);
    }

    private void SendBalance()
    {
        if (IsEconomyEnabled())
        {
            Numbers.SendUserProperty(UserPropertyKeys.COINS_BALANCE, CoinWallet.Balance);
        }
    }

    private void LogTransaction(int amount, bool isAddition) =>
        Log.Info(
            $"[EconomyManager] {(isAddition ? "ADDED" : "SPENT")} {amount} coins from Transaction. Balance: {CoinWallet.Balance}"
        );
}
