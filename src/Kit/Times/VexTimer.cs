namespace OrreryGames.UI;

/// <summary>
/// Shows the remaining time that a callback returns, and keeps it up to date, even after it has reached zero.
/// </summary>
public sealed class VexTimer : Component
{
    private Func<TimeSpan>? GetTimeFunc;
    private Routine? countdown;

    public enum TimerElementType
    {
        Days,
        Hours,
        Minutes,
        Seconds,
        Milliseconds,
    }

    /// <summary>Formats a time as "14:22:08".</summary>
    public static IReadOnlyList<TimerElement> HoursMinutesSeconds { get; } =
    [
        new(TimerElementType.Hours, "{0:00}:"),
        new(TimerElementType.Minutes, "{0:00}:"),
        new(TimerElementType.Seconds, "{0:00}"),
    ];

    public VexMultipleTextLocally? _TimerText => field ??= Get<VexMultipleTextLocally>();

    /// <summary>
    /// Whether to use the game's standard format with one or two units instead of <see cref="Elements"/>.
    /// </summary>
    public bool Auto { get; init; }

    public int ComponentCount { get; init; } = 2;

    /// <summary>
    /// The units to show, such as hours and minutes. The first one contains the total time, each further one only the
    /// remainder.
    /// </summary>
    public IReadOnlyList<TimerElement> Elements { get; init; } = HoursMinutesSeconds;

    public Action? OnTimerEnd { get; set; }

    public bool Running { get; private set; }

    public void Initialize(Func<TimeSpan> getTimeFunc)
    {
        GetTimeFunc = getTimeFunc;
        Restart();
    }

    public void Uninitialize()
    {
        GetTimeFunc = null;
        Restart();
    }

    protected override void OnEnabled() => Restart();

    private static double PartOf(TimeSpan time, TimerElementType type, bool isWhole) =>
        type switch
        {
            TimerElementType.Days => isWhole ? Math.Floor(time.TotalDays) : time.Days,
            TimerElementType.Hours => isWhole ? Math.Floor(time.TotalHours) : time.Hours,
            TimerElementType.Minutes => isWhole ? Math.Floor(time.TotalMinutes) : time.Minutes,
            TimerElementType.Seconds => isWhole ? Math.Floor(time.TotalSeconds) : time.Seconds,
            TimerElementType.Milliseconds => isWhole ? Math.Floor(time.TotalMilliseconds) : time.Milliseconds,
            _ => throw new NotImplementedException($"A timer can't show {type}."),
        };

    private void Restart()
    {
        countdown?.Stop();
        countdown = GetTimeFunc != null && IsActiveAndEnabled ? Run(RunCountdown) : null;
    }

    private async Task RunCountdown(CancellationToken token)
    {
        while (GetTimeFunc != null)
        {
            var left = GetTimeFunc();
            if (left <= TimeSpan.Zero)
            {
                left = TimeSpan.Zero;
            }

            _TimerText?.SetTextByValue(TextOf(left));
            var hasEnded = Running && left == TimeSpan.Zero;
            Running = left > TimeSpan.Zero;
            if (hasEnded)
            {
                OnTimerEnd?.Invoke();
            }

            // Wait until the displayed second changes, so that an idle game renders no unnecessary frames.
            var isQuick = !Auto && Elements.Any(static element => element.Type == TimerElementType.Milliseconds);
            await Frame.Delay(
                isQuick ? 0
                    : Running ? left.TotalSeconds % 1 + 0.001
                    : 1,
                Time.Unscaled,
                token
            );
        }
    }

    private string TextOf(TimeSpan time) =>
        this switch
        {
            { Auto: true, ComponentCount: < 2 } => time.FromTimeSpanToString(),
            { Auto: true } => time.FromTimeSpanToString2Components(),
            _ => string.Concat(
                Elements.Select(
                    (element, place) =>
                        PartOf(time, element.Type, isWhole: place == 0) is var part && part == 0 && element.IsOptional
                            ? ""
                            : string.Format(CultureInfo.InvariantCulture, element.Format, part)
                )
            ),
        };

    /// <summary>A unit of the time and its format.</summary>
    /// <param name="IsOptional">Whether to hide the unit while its value is 0.</param>
    public sealed record TimerElement(TimerElementType Type, string Format, bool IsOptional = false);
}
