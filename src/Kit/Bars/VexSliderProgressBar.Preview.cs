/*
 * Sets the preview bar's fill from a progress number, at once or through a tween. It shares
 * TotalProgress, Part and GetTime with the main bar, but keeps its own progress number.
 */
namespace Vex.UI;

/// <content>A preview bar behind the progress bar. It shows the progress after an upcoming change.</content>
public partial class VexSliderProgressBar
{
    public Slider? PreviewProgressBar { get; init; }

    public int PreviewProgress { get; private set; }

    public void SetPreviewProgress(
        int currentProgress,
        int totalProgress,
        bool instant = true,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None
    )
    {
        if (PreviewProgressBar == null)
        {
            return;
        }

        PreviewProgress = currentProgress;
        // The overloads without a total reuse this value, as do SetProgressBar and AddProgress.
        TotalProgress = totalProgress;
        // A tween that is still running would overwrite the new value.
        Tween.Kill(PreviewProgressBar);
        // Part caps the fill but not the number: 12 of 10 fills the bar to 1, while
        // PreviewProgress stays 12.
        var fill = Part(currentProgress, totalProgress);
        if (instant)
        {
            PreviewProgressBar.Value = fill;
            return;
        }

        // Only animate the preview forward: if it has to become shorter, start from zero.
        var from = fill < PreviewProgressBar.Value ? 0 : PreviewProgressBar.Value;
        PreviewProgressBar.Value = from;
        var duration = GetTime(fill, time, tweenType);
        Tween.Run(PreviewProgressBar, duration, t => PreviewProgressBar.Value = from + (fill - from) * t);
    }

    public void SetPreviewProgress(
        int currentProgress,
        bool instant,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None
    ) => SetPreviewProgress(currentProgress, TotalProgress, instant, time, tweenType);

    public void AddPreviewProgress(int progress, bool instant) =>
        SetPreviewProgress(PreviewProgress + progress, instant);
}
