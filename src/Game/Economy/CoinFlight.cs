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

    /// <summary>Whether wallets leave out the new coins until the first ones arrive.</summary>
    private bool isAwaited;

    /// <summary>
    /// Builds the coins for a popup. Add them last to draw them above the popup's content, or first to draw them below
    /// it.
    /// </summary>
    public static SceneObject Build()
    {
        var flight = new CoinFlight();
        return new("Coins under way") { Box.Square(80), new IgnoreLayout(), flight, flight.coins };
    }

    /// <summary>
    /// Keeps coins that are being granted out of the wallets until the first ones arrive, or until the popup closes.
    /// </summary>
    public void Load(int amount)
    {
        isAwaited = IsActiveAndEnabled;
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, amount)], () => isAwaited);
    }

    /// <param name="amount">The amount of coins. The number of flying coins grows with it, from 5 to 20.</param>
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
