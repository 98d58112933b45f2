namespace Lexora.CoinEconomy;

/// <summary>The player's coins as a counter.</summary>
public sealed class CoinWalletUI : Component
{
    private readonly Label coinBalanceText = new("", TextStyles.Badge with { Size = 46, Fill = Palette.Ink });

    public static SceneObject Build(Box box)
    {
        var wallet = new CoinWalletUI();
        var balance = new SceneObject("Balance") { Box.Square(0), wallet.coinBalanceText };
        return new("Wallet")
        {
            box,
            wallet,
            new Shape(Bodies.Card(Mode.Normal, 56)),
            new Line { Text = balance, Spacing = 18 },
            new SceneObject("Coin") { Box.Square(64), new Picture("coin") },
            balance,
        };
    }

    public void ForceCoinBalance(int balance) => coinBalanceText.Text = balance.ToString("N0", CultureInfo.InvariantCulture);
}
