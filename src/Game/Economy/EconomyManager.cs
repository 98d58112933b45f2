namespace Lexora.CoinEconomy;

/// <summary>Knows whether the player has coins yet, and pays them.</summary>
public sealed class EconomyManager : SceneSingleton<EconomyManager>, IEventObserver<ItemPurchasedEvent>, IEventObserver<LevelLoadedEvent>
{
    public event Action? OnInitialize;

    public bool IsInitialized { get; private set; }

    public CoinWallet CoinWallet { get; private set; } = null!;

    public EconomyConfig Config => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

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

    /// <summary>Whether the game has coins at all.</summary>
    public bool IsEconomyEnabled() => Settings.IsCoinEconomyEnabled;

    /// <summary>Whether the player has come to the level from which there are coins.</summary>
    public bool IsFeatureUnlocked() => IsFeatureUnlocked(SaveManager.CurrentLevel);

    public bool IsFeatureUnlocked(int currentLevel) => IsEconomyEnabled() && currentLevel >= Settings.CoinEconomyUnlockLevel;

    public ReviveMode GetReviveMode() => Config.GetReviveMode();

    /// <param name="reason">Why the player receives them, as analytics names it.</param>
    /// <param name="sourceId">What gave them, where there are several of a kind.</param>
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

    public void OnNotify(ItemPurchasedEvent purchased)
    {
        if (purchased.itemConfig.Rewards.FirstOrDefault(static reward => reward.type == ShopRewardType.Coins) is not { } coins
            || !CoinWallet.AddCoins(coins.value))
        {
            return;
        }

        var reason = purchased.purchaseContext == PurchaseContext.HolidayOffer ? "holiday_offer" : "in_shop_buy";
        CoinAnalyticsHelper.SendCurrencyReceived(coins.value, reason, sourceId: null);
        Log.Info($"[EconomyManager] Rewarded {coins.value} coins from IAP purchase (reason: {reason})");
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (loaded.gameType != GameType.MainGame || SaveManager.StartingCoinsGranted || !IsFeatureUnlocked() || Config.startingCoins < 1)
        {
            return;
        }

        SaveManager.StartingCoinsGranted = true;
        GainCoins(Config.startingCoins, "default", sourceId: null);
        Log.Info($"[EconomyManager] Granted {Config.startingCoins} starting coins on first unlock");
    }

    protected override void OnEnabled()
    {
        Initialize();
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += SendBalance;
        CoinWallet.OnCoinTransaction += LogTransaction;
    }

    protected override void OnDisabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= SendBalance;
        CoinWallet.OnCoinTransaction -= LogTransaction;
    }

    private void SendBalance()
    {
        if (IsEconomyEnabled())
        {
            Numbers.SendUserProperty(UserPropertyKeys.COINS_BALANCE, CoinWallet.Balance);
        }
    }

    private void LogTransaction(int amount, bool isAddition) =>
        Log.Info($"[EconomyManager] {(isAddition ? "ADDED" : "SPENT")} {amount} coins from Transaction. Balance: {CoinWallet.Balance}");
}
