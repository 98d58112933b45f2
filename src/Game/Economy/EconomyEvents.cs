namespace Lexora.Observer;

/// <summary>The coin balance was changed or loaded.</summary>
/// <param name="amount">The new balance.</param>
public record struct CoinBalanceChangedEvent(int amount);

/// <summary>Coins were added or spent.</summary>
/// <param name="amount">The requested amount, even if the balance was capped at its maximum.</param>
public record struct CoinTransactionEvent(int amount, bool isAddition);

/// <summary>
/// The displayed balance has changed, so wallets must refresh. Only <see cref="EconomyManager"/> needs to send this
/// event.
/// </summary>
public record struct CoinWalletUpdateEvent;

/// <summary>An item was bought with money. <see cref="EconomyManager"/> grants its rewards.</summary>
public record struct ItemPurchasedEvent(IPurchasableItem itemConfig, PurchaseContext purchaseContext);

/// <summary>The player's ad-free time has started or was extended.</summary>
public record struct GainedNoAdsEvent;

/// <summary>The player's ad-free time has ended, whether it was purchased or free.</summary>
public record struct PurchasedNoAdsEndsEvent;

/// <summary>The availability of rewarded ads may have changed.</summary>
public record struct RewardedAdLoadedEvent;
