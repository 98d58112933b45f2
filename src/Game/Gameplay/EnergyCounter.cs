/*
 * Shows the number of remaining moves or an infinity icon, both in the same color. Build creates
 * the two side by side, and each Refresh fills one and hides the other, depending on whether the
 * count equals EnergyManager.Unlimited.
 */
namespace Lexora.UI;

/// <summary>Shows the remaining moves as a number, or an infinity symbol if they are unlimited.</summary>
public sealed class EnergyCounter : Component
{
    private readonly VexMultipleText movesText = new();
    private readonly Picture infinite = new("endless");

    private SceneObject InfiniteIcon => infinite.Object;

    public SKColor Color
    {
        // Colors both, including the one that is hidden, so that Refresh can switch between them
        // without setting a color.
        set
        {
            movesText.color = value;
            infinite.Tint = value;
        }
    }

    public static SceneObject Build()
    {
        var counter = new EnergyCounter();
        return new("Number")
        {
            Box.Sized(96, 112, Anchor.Left with { Pivot = new(0.25f, 0.5f) }, 136),
            new RightToLeftMirror(),
            counter,
            counter.movesText,
            new Label("", TextStyles.Moves with { Align = SKTextAlign.Left }),
            new Caption(),
            new SceneObject("Infinite")
            {
                Box.Square(100, Anchor.Left, -19),
                new RightToLeftMirror(),
                counter.infinite,
            },
        };
    }

    public void Refresh(int moves)
    {
        // Unlimited is a marker and not a count, so the text is emptied instead of showing its
        // number.
        movesText.SetText(moves == EnergyManager.Unlimited ? "" : $"{moves}");
        InfiniteIcon.Active = moves == EnergyManager.Unlimited;
    }
}
