namespace Lexora.Shop;

/// <summary>
/// Picture of a product: piles of coins, or several icons of other rewards. It grows with the amount for sale.
/// </summary>
public sealed class RewardPile : Graphic
{
    private const float Thickness = 15;
    private const float PileWidth = 66;

    /// <summary>
    /// Number of coins in each pile of each picture, from the smallest amount for sale to the largest.
    /// </summary>
    private static readonly int[][] Piles =
    [
        [2],
        [4, 3],
        [5, 7, 4],
        [7, 9, 7],
        [6, 8, 10, 5],
        [8, 10, 10, 9],
    ];

    /// <summary>
    /// Position and side length of the icons in each picture, from the smallest amount for sale to the largest. The
    /// icon at the back comes first.
    /// </summary>
    private static readonly (float X, float Y, float Side)[][] Places =
    [
        [(0, 0, 110)],
        [(-34, -8, 92), (30, 8, 100)],
        [(-50, -4, 88), (50, -4, 88), (0, 10, 104)],
        [(0, -30, 84), (-56, 8, 88), (56, 8, 88), (0, 26, 100)],
        [(-44, -30, 80), (44, -30, 80), (-64, 20, 88), (64, 20, 88), (0, 26, 100)],
        [(0, -40, 80), (-58, -24, 80), (58, -24, 80), (-68, 26, 88), (68, 26, 88), (0, 28, 104)],
    ];

    private static readonly SKPaint Side = new() { Color = 0xFFB8741A, IsAntialias = true };
    private static readonly SKPaint Face = new() { Color = 0xFFFFCF60, IsAntialias = true };

    private ShopRewardType kind;
    private int size;

    /// <param name="size">
    /// Size of the picture, from 0 for the smallest. Values that are too large select the largest picture.
    /// </param>
    public void Show(ShopRewardType kind, int size)
    {
        Set(ref this.kind, kind);
        Set(ref this.size, Math.Clamp(size, 0, Piles.Length - 1));
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (kind == ShopRewardType.Coins)
        {
            DrawCoins(canvas, box);
            return;
        }

        var picture = RewardIconFactory.GetIconForReward(kind);
        foreach (var (x, y, side) in Places[size])
        {
            Pictures.Draw(
                canvas,
                picture,
                SKRect.Create(box.MidX + x - side / 2, box.MidY + y - side / 2, side, side),
                SKColors.White
            );
        }
    }

    private void DrawCoins(SKCanvas canvas, SKRect box)
    {
        var piles = Piles[size];
        var bottom = box.Bottom - 8;
        var left = box.MidX - piles.Length * PileWidth * 0.46f - (piles.Length == 1 ? 26 : 0);
        foreach (var (pile, count) in piles.Index())
        {
            for (var layer = 0; layer < count; layer++)
            {
                // Shift each coin a little, so that the piles look natural.
                var shift = (layer * 7 + pile * 5) % 5 - 2;
                var x = left + pile * PileWidth * 0.92f + shift;
                var y = bottom - (layer + 1) * (Thickness - 1);
                canvas.DrawRoundRect(x, y, PileWidth, Thickness, Thickness / 2, Thickness / 2, Side);
                canvas.DrawRoundRect(x, y, PileWidth, Thickness - 5, Thickness / 2, Thickness / 2, Face);
            }
        }

        // Draw a single coin in front of the piles.
        var offset = piles.Length switch
        {
            1 => 20,
            2 or 4 => 12,
            _ => 4,
        };
        Pictures.Draw(canvas, "coin", SKRect.Create(box.MidX + offset - 36, bottom - 66, 72, 72), SKColors.White);
    }
}
