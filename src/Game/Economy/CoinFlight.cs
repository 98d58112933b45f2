namespace Lexora.CoinEconomy;

/// <summary>Lets coins fly from where they are earned to the counter that the player sees, and tells when they arrive.</summary>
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

    /// <summary>Called when the first ones arrive.</summary>
    private Action? landed;

    /// <summary>For the top of a popup's content, so that nothing covers them, or for its bottom, so that they cover nothing.</summary>
    public static SceneObject Build()
    {
        var flight = new CoinFlight();
        return new("Coins under way") { Box.Square(80), new IgnoreLayout(), flight, flight.coins };
    }

    /// <param name="amount">More coins fly for a larger one.</param>
    /// <param name="landed">Called once, whether there is a counter to fly to or not.</param>
    public void Fly(Box from, int amount, Action? landed = null)
    {
        this.landed = landed;
        if (Object.Stage!.FindAll<CoinWalletUI>().LastOrDefault(static wallet => wallet.IsAwake) is not { } wallet)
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

    /// <summary>Whoever closes the popup before they have arrived must not miss them.</summary>
    protected override void OnDisabled() => Land();

    private void Land()
    {
        var call = landed;
        landed = null;
        call?.Invoke();
    }
}
