namespace Lexora.Engine;

/// <summary>
/// Detects quick presses in a row, such as a double or triple click, which count as one. A burst ends after 0.9 s, so
/// that players who always click quickly aren't ignored.
/// </summary>
public sealed class PressBurst
{
    private const double MaxTime = 0.9;

    private double start = double.NegativeInfinity;
    private double last = double.NegativeInfinity;

    /// <summary>Starts a burst with the current press.</summary>
    public void Start() => start = last = Clock.Frame;

    /// <summary>Records the current press. Returns whether it belongs to the burst. If not, it starts another one.</summary>
    public bool Continue()
    {
        if (Clock.Frame - last >= Pointer.DoubleClickTime || Clock.Frame - start >= MaxTime)
        {
            Start();
            return false;
        }

        last = Clock.Frame;
        return true;
    }
}
