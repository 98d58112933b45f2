namespace Lexora.Engine;

/// <summary>Which clock a wait or an animation follows.</summary>
public enum Time
{
    /// <summary>Game time: frame time at the pace of <see cref="Clock.Scale"/>, standing still at 0.</summary>
    Scaled,

    /// <summary>Frame time: the same for everybody within one frame, whatever the scale. It sleeps when the machine does.</summary>
    Unscaled,

    /// <summary>Real time, also while a frame takes long or the machine sleeps.</summary>
    Real,
}

/// <summary>The three clocks of the running stage.</summary>
public static class Clock
{
    /// <summary>A frame this close before a due time is on time: sums of frame times miss a round number by a hair.</summary>
    internal const float Tolerance = 0.001f;

    /// <summary>The longest step that one frame may show, so that a hitch doesn't skip what should be seen.</summary>
    private const double MaxStep = 0.1;

    private static ITimeSource source = new SystemTime();
    private static double lastSeconds = source.Seconds;

    /// <summary>The pace of game time; 0 stops it.</summary>
    public static float Scale { get; set; } = 1;

    public static double Game { get; private set; }

    public static double Frame { get; private set; }

    public static double Real => source.Seconds;

    /// <summary>How far the calendar is ahead of the machine's, so that days can be tried. What counts seconds doesn't know of it.</summary>
    public static TimeSpan CalendarOffset { get; set; }

    public static DateTime UtcNow => source.UtcNow + CalendarOffset;

    /// <summary>Game time since the last frame, as far as it is to be seen: a rest counts as one long step.</summary>
    public static float Delta { get; private set; }

    /// <summary>Frame time since the last frame.</summary>
    public static float UnscaledDelta { get; private set; }

    public static double Now(Time clock) =>
        clock switch
        {
            Time.Scaled => Game,
            Time.Unscaled => Frame,
            _ => Real,
        };

    /// <summary>What one frame of an animation shows of a clock.</summary>
    internal static float DeltaOf(Time clock) => clock == Time.Scaled ? Delta : UnscaledDelta;

    /// <summary>Seconds that a clock goes on in one second of real time; 0 while it stands still.</summary>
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
    /// Moves frame and game time on. After a rest the pause counts too, since waits were due in it; but no loop rests
    /// longer than <see cref="Stage.MaxIdleTime"/>, and a machine that slept has only real time go on.
    /// </summary>
    /// <returns>How long the machine slept; 0 when it didn't.</returns>
    internal static double Advance(bool rested)
    {
        var seconds = source.Seconds;
        var step = Math.Max(0, seconds - lastSeconds);
        var slept = step > 2 * Stage.MaxIdleTime ? step : 0;
        lastSeconds = seconds;
        step = Math.Min(step, rested ? Stage.MaxIdleTime : MaxStep);

        UnscaledDelta = (float)Math.Min(step, MaxStep);
        Delta = UnscaledDelta * Scale;
        Frame += step;
        Game += step * Scale;
        return slept;
    }
}
