namespace Lexora.Observer;

/// <summary>The coin balance was changed or loaded.</summary>
/// <param name="amount">The new balance.</param>
public record struct CoinBalanceChangedEvent(int amount);

/// <summary>Coins were added or spent.</summary>
/// <param name="amount">The amount asked for, even where the balance had no room for all of it.</param>
public record struct CoinTransactionEvent(int amount, bool isAddition);

/// <summary>The player has seen coins come, or go, and the counters follow. <see cref="EconomyManager"/> sends it for all who pay.</summary>
public record struct CoinWalletUpdateEvent;

/// <summary>An item was bought. Its rewards are granted by those who hear of it.</summary>
public record struct ItemPurchasedEvent(IPurchasableItem itemConfig, PurchaseContext purchaseContext);

/// <summary>A time without ads has begun or was extended.</summary>
public record struct GainedNoAdsEvent;

/// <summary>A time without ads has ended, bought or free.</summary>
public record struct PurchasedNoAdsEndsEvent;

/// <summary>There may now be a rewarded ad to watch, or no longer one.</summary>
public record struct RewardedAdLoadedEvent;
