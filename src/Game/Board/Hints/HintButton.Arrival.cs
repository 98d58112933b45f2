/*
 * Counts hints announced through Expect and later shows them flying from the middle of the screen
 * to the amount badge. ShowArrival takes over the static count, lowers the displayed amount and
 * launches the pictures through Fly, whose landing restores the saved amount.
 */
namespace Lexora.Gameplay;

/// <content>Hints that the player was given elsewhere are seen coming.</content>
public sealed partial class HintButton
{
    private const int MostFlying = 5;
    private const float FlightTime = 0.6f;
    private const float Interval = 0.12f;

    /// <summary>
    /// Static, so the count does not depend on a particular button instance. The sum is made in
    /// long and clamped, so it stays at int.MaxValue instead of wrapping.
    /// </summary>
    private static int coming;

    private Routine? arrival;

    /// <summary>Lets new hints fly here as soon as the button can be seen.</summary>
    public static void Expect(int hints) => coming = int.CreateSaturating((long)coming + hints);

    private void ShowArrival()
    {
        // Hints that are no longer in the save are not shown: with 3 coming and 2 saved, 2 count
        // as new.
        var hints = Math.Min(coming, SaveManager.Hints);
        coming = 0;
        arrival?.Stop();
        if (hints < 1 || Tip.Parent is not { } screen)
        {
            return;
        }

        ShowAmount(SaveManager.Hints - hints);
        arrival = Run(async token =>
        {
            await StageOrder.Instance.Free(StageTurn.Flight, token);
            for (var place = 0; place < Math.Min(hints, MostFlying); place++)
            {
                Fly(screen);
                await Frame.Delay(Interval, token);
            }
        });
    }

    private void Fly(SceneObject screen)
    {
        var hint = new SceneObject("New hint")
        {
            Box.Square(110),
            new Group { BlocksPointer = false },
            new Picture("bulb", Palette.Sun),
        };
        screen.Add(hint);
        StageOrder.Instance.Fly(hint);
        var (from, to) = (screen.Box.CanvasMiddle, amountBadge.Box.CanvasMiddle);
        Tween.Run(
            hint,
            FlightTime,
            part =>
            {
                // The sine is 0 at both ends and 1 halfway, which bends the straight path by up to
                // 180 units.
                hint.Box.Position = hint.Box.PositionAt(
                    Vector2.Lerp(from, to, part) - new Vector2(0, 180 * MathF.Sin(MathF.PI * part))
                );
                hint.Box.Scale = new(1.2f - (0.6f * part));
            },
            Ease.InOut,
            () =>
            {
                hint.Destroy();
                ShowAmount(SaveManager.Hints);
            },
            Time.Unscaled
        );
    }
}
