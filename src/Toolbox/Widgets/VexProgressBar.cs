/*
 * Extends the base progress bar with followers. Each OnBarUpdate copies CurrentFill to the linked
 * bars and places the pointers along the main bar. The pointer positions depend on BarSize, which
 * is measured on creation and not on each update, so call ResetBarSize after the main bar changes
 * its size.
 */
namespace Vex.UI;

/// <summary>
/// A progress bar that also updates linked bars to the same value, and moves other objects to the end of its filled
/// part.
/// </summary>
public class VexProgressBar : VexSliderProgressBar
{
    public Slider? MainProgressbar
    {
        get => ProgressBar;
        init => ProgressBar = value;
    }

    public Slider? PreviewProgressionBar
    {
        get => PreviewProgressBar;
        init => PreviewProgressBar = value;
    }

    public List<Slider> LinkedBars { get; init; } = [];

    /// <summary>Boxes that are moved to the end of the filled part.</summary>
    public List<Box> ProgressBarPointers { get; init; } = [];

    public Vector2 BarSize { get; private set; }

    public void ResetBarSize() => BarSize = MainProgressbar?.Box.ActualSize ?? Vector2.Zero;

    /// <summary>
    /// Keeps the alpha of the current fill's start color, so only the hue changes and the preview
    /// stays as translucent as before.
    /// </summary>
    public void SetPreviewBarColor(SKColor color) =>
        PreviewProgressionBar?.Fill = color.WithAlpha(PreviewProgressionBar.Fill.From.Alpha);

    public void SetProgress(
        int currentProgress,
        bool instant,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None,
        Action? onComplete = null,
        Ease? ease = null
    ) => SetProgressBar(currentProgress, instant, time, tweenType, onComplete, ease);

    public void SetProgressPointerPosition(float progress, Slider progressBar) =>
        ProgressBarPointers.ForEach(pointer => pointer.Position = GetPositionInBar(progress, pointer, progressBar));

    /// <summary>
    /// Changes only the coordinate along the bar and keeps the other one. The sign points away from
    /// the end where the filling starts: with a BarSize of (200, 20) and a progress of 0.25, X
    /// becomes 50 from the left and -50 from the right. Progress outside 0 to 1 is clamped, so
    /// pointers stay within the bar's length.
    /// </summary>
    public Vector2 GetPositionInBar(float progress, Box pointer, Slider progressBar)
    {
        var offset = Math.Clamp(progress, 0, 1) * BarSize;
        return progressBar.From switch
        {
            Slider.End.Left => pointer.Position with { X = offset.X },
            Slider.End.Right => pointer.Position with { X = -offset.X },
            Slider.End.Bottom => pointer.Position with { Y = offset.Y },
            _ => pointer.Position with { Y = -offset.Y },
        };
    }

    protected override void OnCreated()
    {
        // Must come first: BarSize is zero until then, and all pointers would be placed at the
        // start of the bar.
        ResetBarSize();
        OnBarUpdate();
    }

    protected override void OnBarUpdate()
    {
        LinkedBars.ForEach(bar => bar.Value = CurrentFill);
        // Linked bars are updated even without a main bar, but pointers need one for their
        // direction.
        if (MainProgressbar != null)
        {
            SetProgressPointerPosition(CurrentFill, MainProgressbar);
        }
    }
}
