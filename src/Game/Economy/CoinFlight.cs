namespace Lexora.CoinEconomy;

/// <summary>Lets coins fly from where they are earned to the counter that the player sees.</summary>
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

    /// <summary>Whether the counters wait for them.</summary>
    private bool isAwaited;

    /// <summary>For the top of a popup's content, so that nothing covers them, or for its bottom, so that they cover nothing.</summary>
    public static SceneObject Build()
    {
        var flight = new CoinFlight();
        return new("Coins under way") { Box.Square(80), new IgnoreLayout(), flight, flight.coins };
    }

    /// <summary>Coins that are paid just now count when the first ones arrive, and at the latest when the flight ends with its popup.</summary>
    public void Load(int amount)
    {
        isAwaited = IsActiveAndEnabled;
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, amount)], () => isAwaited);
    }

    /// <param name="amount">More coins fly for a larger one.</param>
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
