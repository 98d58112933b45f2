/*
 * Holds back newly received hints from the displayed amount until pictures of them have flown to
 * the badge. QueueNewHintsAnimation adds to a static count, which PlayNewHintsAnimation consumes
 * before it waits for its turn in the PresentationQueue and starts the flights one by one.
 */
namespace Lexora.Gameplay;

/// <content>Animation of hints that the player received outside the level.</content>
public sealed partial class HintButton
{
    private const int MaxFlyingHints = 5;
    private const float FlightTime = 0.6f;
    private const float Interval = 0.12f;

    private static int queuedHints;

    private Routine? newHintsAnimation;

    /// <summary>Plays an animation of new hints flying to the button when the next level has loaded.</summary>
    public static void QueueNewHintsAnimation(int hints) =>
        queuedHints = int.CreateSaturating((long)queuedHints + hints);

    private void PlayNewHintsAnimation()
    {
        var hints = Math.Min(queuedHints, SaveManager.Hints);
        // Cleared before the check below, so hints that cannot be shown now are dropped and not
        // replayed later.
        queuedHints = 0;
        newHintsAnimation?.Stop();
        if (hints < 1 || NoHintsTooltip.Parent is not { } screen)
        {
            return;
        }

        // With 3 saved hints that are all new, this shows 0, which hides the badge until the first
        // picture lands.
        ShowAmount(SaveManager.Hints - hints);
        newHintsAnimation = Run(async token =>
        {
            await PresentationQueue.Instance.Free(PresentationPriority.Flight, token);
            // A gift of 12 hints launches 5 pictures, 0.12 seconds apart, so several are in the
            // air at once.
            for (var index = 0; index < Math.Min(hints, MaxFlyingHints); index++)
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
        PresentationQueue.Instance.BlockWhileActive(hint);
        var from = screen.Box.CanvasCenter;
        var to = amountBadge.Box.CanvasCenter;
        Tween.Run(
            hint,
            FlightTime,
            part =>
            {
                hint.Box.Position = hint.Box.PositionAt(
                    Vector2.Lerp(from, to, part) - new Vector2(0, 180 * MathF.Sin(MathF.PI * part))
                );
                hint.Box.Scale = new(1.2f - (0.6f * part));
            },
            Ease.InOut,
            () =>
            {
                hint.Destroy();
                // The first landing already shows the full saved amount. Later ones repeat it, and
                // the badge does not bump again unless the amount has grown.
                ShowAmount(SaveManager.Hints);
            },
            Time.Unscaled
        );
    }
}
