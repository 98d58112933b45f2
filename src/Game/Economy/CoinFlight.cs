namespace Lexora.CoinEconomy;

/// <summary>Animates coins that fly from where they are earned to the visible wallet.</summary>
public sealed class CoinFlight : Component
{
    private readonly Particles coins = new()
    {
        Picture = "coin",
        Size = 64,
        Speed = new(100, 600),
        Spread = 80,
        Clock = Time.Unscaled,
    };

    /// <summary>
    /// Whether the new coins are still flying to the wallet. Until the first ones arrive, the displayed balance
    /// excludes them.
    /// </summary>
    private bool isAwaited;

    /// <summary>
    /// Builds the flying coins of a popup. Add the object as the last child to draw the coins above the popup's
    /// content, or as the first child to draw them below it.
    /// </summary>
    public static SceneObject Build()
    {
        var flight = new CoinFlight();
        return new("Coins under way") { Box.Square(80), new IgnoreLayout(), flight, flight.coins };
    }

    /// <summary>
    /// Excludes newly granted coins from the displayed balance until the first flying coins arrive or the popup closes.
    /// </summary>
    public void Load(int amount)
    {
        isAwaited = IsActiveAndEnabled;
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, amount)], () => isAwaited);
    }

    /// <param name="amount">
    /// The number of coins that the player earned. The animation shows between 5 and 20 coins, depending on this
    /// number.
    /// </param>
    public void Fly(Box from, int amount)
    {
        if (
            Object.Stage!.FindAll<CoinWalletUI>().LastOrDefault(static wallet => wallet.IsActiveAndEnabled)
            is not { } wallet
        )
        {
            Land();
            return;
        }

        coins.Box.Position = coins.Box.PositionAt(from.CanvasPosition);
        coins.Target = wallet.Coin;
        coins.Bursts.Clear();
        coins.Bursts.Add(Burst.Chain(Math.Clamp((int)Math.Sqrt(amount), 5, 20), 0.04f));
        coins.Play();
    }

    protected override void OnCreated() => coins.Arrived += _ => Land();

    protected override void OnDisabled() => Land();

    private void Land() => isAwaited = false;
}
