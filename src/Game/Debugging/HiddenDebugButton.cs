namespace Lexora.Services;

/// <summary>A place that looks like nothing and opens when it is pressed three times in a row.</summary>
public sealed class HiddenDebugButton(Action opened) : Component, IPointerClick
{
    private const int Presses = 3;

    /// <summary>The most seconds between two of them.</summary>
    private const double Pause = 0.5;

    private int presses;
    private double last;

    public void OnPointerClick(PointerEvent press)
    {
        presses = Clock.Real - last <= Pause ? presses + 1 : 1;
        last = Clock.Real;
        if (presses == Presses)
        {
            presses = 0;
            opened();
        }
    }
}
