/*
 * Shows one line of text for the selected day: Initialize asks DailyChallengeManager for the
 * holiday, writes it to the label and, if the text changes, can trigger a short fade and slide
 * that falls back to Rest.
 */
using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>Shows the name of the selected day's holiday below the month.</summary>
public sealed class DailyChallengeHolidayView : Component
{
    private const string Swap = "Swap";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [Swap],
        States =
        [
            new("Rest"),
            new(Swap)
            {
                When = { On(Swap) },
                Clip = new(0.25f) { Track.Fade(0, 1), Track.Move(new(0, -14), Vector2.Zero) },
                Next = "Rest",
            },
        ],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Label holidayText = new("", TextStyles.Help with { Size = 36, MaxLines = 1 });

    public static SceneObject Build(Box box)
    {
        var view = new DailyChallengeHolidayView();
        return new("Holiday")
        {
            box,
            new Group { BlocksPointer = false },
            view,
            view._animator,
            view.holidayText,
        };
    }

    public string? Initialize(string dayKey, bool instant)
    {
        if (!DailyChallengeManager.ParseDateKey(dayKey, out var year, out var month, out var day))
        {
            // An unreadable key leaves the previous text in place, and the caller gets null just
            // as for a day without a holiday.
            return null;
        }

        var holiday = DailyChallengeManager.Instance.GetHolidayForDate(new(year, month, day));
        var text = holiday == null ? "" : $"{EventParameters.ToInvariantString(day)} · {holiday}";
        // Must run before the label is overwritten below, or no change would be found. Going
        // between two days without holidays compares "" with "", so nothing moves.
        if (!instant && holidayText.Text != text)
        {
            _animator.Trigger(Swap);
        }

        holidayText.Text = text;
        return holiday;
    }
}
