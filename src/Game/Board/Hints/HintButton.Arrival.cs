namespace Lexora.Gameplay;

/// <content>Hints that the player was given elsewhere are seen coming.</content>
public sealed partial class HintButton
{
    private const int MostFlying = 5;
    private const float FlightTime = 0.6f;
    private const float Interval = 0.12f;

    /// <summary>Seconds in which the level comes into sight.</summary>
    private const float FirstLook = 0.7f;

    private static int coming;

    /// <summary>Lets new hints fly here as soon as the button can be seen.</summary>
    public static void Expect(int hints) => coming += hints;

    private void ShowArrival()
    {
        var hints = Math.Min(coming, SaveManager.Hints);
        coming = 0;
        if (hints < 1 || Tip.Parent is not { } screen)
        {
            return;
        }

        ShowAmount(SaveManager.Hints - hints);
        for (var place = 0; place < Math.Min(hints, MostFlying); place++)
        {
            Tween.Delay(FirstLook + (place * Interval), () => Fly(screen), this);
        }
    }

    private void Fly(SceneObject screen)
    {
        // A lesson may have darkened the level by now.
        var hint = new SceneObject("New hint") { Box.Square(110), new Group { Order = Layers.Popups + 1, BlocksPointer = false }, new Picture("bulb", Palette.Sun) };
        screen.Add(hint);
        var (from, to) = (screen.Box.CanvasMiddle, Box.CanvasMiddle);
        Tween.Run(
            hint,
            FlightTime,
            part =>
            {
                hint.Box.Position = hint.Box.PositionAt(Vector2.Lerp(from, to, part) - new Vector2(0, 180 * MathF.Sin(MathF.PI * part)));
                hint.Box.Scale = new(1.2f - (0.6f * part));
            },
            Ease.InOut,
            () =>
            {
                hint.Destroy();
                ShowAmount(SaveManager.Hints);
            },
            Time.Unscaled);
    }
}
