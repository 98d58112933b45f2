namespace Lexora.CoinEconomy;

/// <summary>The player's coin balance. All changes to it go through this class.</summary>
public sealed class CoinWallet
{
    /// <summary>Raised when the balance was changed or loaded, with the current balance.</summary>
    public event Action<int>? OnBalanceChanged;

    /// <summary>Raised when coins were added or spent, with the amount and whether it was added.</summary>
    public event Action<int, bool>? OnCoinTransaction;

    public int Balance => SaveManager.Coins;

    /// <summary>
    /// The balance that wallets show. It excludes coins in unopened gifts and coins that are still flying to the
    /// wallet.
    /// </summary>
    public int DisplayedBalance => Math.Max(0, Balance - UnseenRewards.Instance.GetAmount(RewardType.Coins));

    public bool AddCoins(int amount)
    {
        if (amount < 1)
        {
            Log.Warning($"[CoinWallet] Attempted to add invalid amount: {amount}");
            return false;
        }

        if (Balance > int.MaxValue - amount)
        {
            Log.Warning($"[CoinWallet] Coin balance would overflow. Capping at {int.MaxValue}");
        }

        SaveManager.Coins = int.CreateSaturating((long)Balance + amount);
        Log.Info($"[CoinWallet] Added {amount} coins. New balance: {Balance}");
        NotifyTransaction(amount, isAddition: true);
        return true;
    }

    /// <summary>
    /// Takes coins from the player without delivering goods. Use <see cref="EconomyManager.Charge"/> to sell something
    /// for coins.
    /// </summary>
    public bool SpendCoins(int amount)
    {
        if (amount < 1)
        {
            Log.Warning($"[CoinWallet] Attempted to spend invalid amount: {amount}");
            return false;
        }

        if (!HasEnoughCoins(amount))
        {
            Log.Warning($"[CoinWallet] Insufficient coins. Required: {amount}, Available: {Balance}");
            return false;
        }

        SaveManager.Coins -= amount;
        Log.Info($"[CoinWallet] Spent {amount} coins. New balance: {Balance}");
        NotifyTransaction(amount, isAddition: false);
        AudioService.PlaySFX("coins_spent");
        HapticsManager.Instance.PlayLightImpact();
        return true;
    }

    public bool HasEnoughCoins(int amount) => Balance >= amount;

    /// <summary>Notifies all listeners of the current balance. Called after the save was loaded.</summary>
    public void LoadCoins()
    {
        Log.Info($"[CoinWallet] Loaded coin balance: {Balance}");
        NotifyBalanceChanged();
    }

    private void NotifyTransaction(int amount, bool isAddition)
    {
        OnCoinTransaction?.Invoke(amount, isAddition);
        EventManager.Instance.Notify(new CoinTransactionEvent(amount, isAddition));
        NotifyBalanceChanged();
    }

    private void NotifyBalanceChanged()
    {
        OnBalanceChanged?.Invoke(Balance);
        EventManager.Instance.Notify(new CoinBalanceChangedEvent(Balance));
    }
}
