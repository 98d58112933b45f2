using Jint;

namespace PlayableLevel.Pages;

/// <summary>
/// Ends a script that goes on for too long. On a busy machine an honest one may take long too, which then has done little: so both its
/// time and its steps count.
/// </summary>
internal sealed class PagePatience : Constraint
{
    private const int ManySteps = 2_000_000;
    private const long Long = 500;
    private const long TooLong = 4000;

    private long start;
    private int steps;

    public override void Reset() => (start, steps) = (Environment.TickCount64, 0);

    public override void Check()
    {
        steps++;
        var time = Environment.TickCount64 - start;
        if (time > TooLong || (time > Long && steps > ManySteps))
        {
            throw new TimeoutException("The script never ends");
        }
    }
}
