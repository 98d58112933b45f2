namespace Lexora.Engine;

/// <summary>The clock that a wait or an animation uses.</summary>
public enum Time
{
    /// <summary>
    /// Game time: frame time multiplied by <see cref="Clock.Scale"/>. It is paused while the scale is 0.
    /// </summary>
    Scaled,

    /// <summary>
    /// Frame time: constant within a frame and independent of the scale. It is paused while the machine sleeps.
    /// </summary>
    Unscaled,

    /// <summary>Real time. It also passes during a long frame and while the machine sleeps.</summary>
    Real,
}

/// <summary>The current time of the running stage, on each of the clocks in <see cref="Time"/>.</summary>
public static class Clock
{
    /// <summary>
    /// Tolerance in seconds for due times: sums of frame times can be slightly less than a round number.
    /// </summary>
    internal const float Tolerance = 0.001f;

    /// <summary>
    /// Maximum time in seconds by which an animation advances per frame, so that a long frame doesn't skip parts of it.
    /// </summary>
    private const double MaxStep = 0.1;

    private static ITimeSource source = new SystemTime();
    private static double lastSeconds = source.Seconds;

    /// <summary>Speed of game time; 0 pauses it.</summary>
    public static float Scale { get; set; } = 1;

    public static double Game { get; private set; }

    public static double Frame { get; private set; }

    public static double Real => source.Seconds;

    /// <summary>
    /// Added to the machine's date and time to test other days. Doesn't affect the clocks that count seconds.
    /// </summary>
    public static TimeSpan CalendarOffset { get; set; }

    public static DateTime UtcNow => source.UtcNow + CalendarOffset;

    /// <summary>
    /// Seconds by which animations in game time advance in this frame. Limited, so that a long frame doesn't skip parts
    /// of them.
    /// </summary>
    public static float Delta { get; private set; }

    /// <summary>
    /// Seconds by which animations in frame time advance in this frame. Limited, so that a long frame doesn't skip
    /// parts of them.
    /// </summary>
    public static float UnscaledDelta { get; private set; }

    public static double Now(Time clock) =>
        clock switch
        {
            Time.Scaled => Game,
            Time.Unscaled => Frame,
            _ => Real,
        };

    /// <summary>Seconds by which an animation on this clock advances in the current frame.</summary>
    internal static float DeltaOf(Time clock) => clock == Time.Scaled ? Delta : UnscaledDelta;

    /// <summary>Speed of a clock relative to real time; 0 while it is paused.</summary>
    internal static float ScaleOf(Time clock) => clock == Time.Scaled ? Scale : 1;

    internal static void Reset(ITimeSource newSource)
    {
        source = newSource;
        lastSeconds = source.Seconds;
        Game = Frame = 0;
        Delta = UnscaledDelta = 0;
        Scale = 1;
        CalendarOffset = default;
    }

    /// <summary>
    /// Advances frame and game time, at most by <see cref="MaxStep"/> after a normal frame, and by
    /// <see cref="Stage.MaxIdleTime"/> after an idle period. A much longer gap means that the machine slept. Only real
    /// time includes the whole gap.
    /// </summary>
    /// <returns>Seconds for which the machine slept; 0 if it didn't.</returns>
    internal static double Advance(bool wasIdle)
    {
        var seconds = source.Seconds;
        var step = Math.Max(0, seconds - lastSeconds);
        var slept = step > 2 * Stage.MaxIdleTime ? step : 0;
        lastSeconds = seconds;
        step = Math.Min(step, wasIdle ? Stage.MaxIdleTime : MaxStep);

        UnscaledDelta = (float)Math.Min(step, MaxStep);
        Delta = UnscaledDelta * Scale;
        Frame += step;
        Game += step * Scale;
        return slept;
    }
}
