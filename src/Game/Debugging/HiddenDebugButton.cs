namespace Lexora.Services;

/// <summary>An invisible button that reacts to three quick clicks.</summary>
public sealed class HiddenDebugButton(Action onOpened) : Component, IPointerClick
{
    private const int RequiredClicks = 3;

    /// <summary>Maximum time in seconds between two clicks.</summary>
    private const double MaxInterval = 0.5;

    private int clicks;
    private double lastClick;

    public void OnPointerClick(PointerEvent press)
    {
        clicks = Clock.Real - lastClick <= MaxInterval ? clicks + 1 : 1;
        lastClick = Clock.Real;
        if (clicks == RequiredClicks)
        {
            clicks = 0;
            onOpened();
        }
    }
}
