namespace Vex.UI;

/// <summary>Shows progress as a filled bar and as text, such as "3 / 10". Changes can be animated.</summary>
public partial class VexSliderProgressBar : Component
{
    private Animator? _Animator;

    /// <summary>
    /// How the length of an animation is given: as a duration in seconds, or as a speed in full bars per second.
    /// </summary>
    public enum BarTweenType
    {
        None,
        Time,
        Speed,
    }

    public Slider? ProgressBar { get; init; }

    public List<Label> ProgressionTexts { get; init; } = [];

    public bool ClampCurrentProgress { get; init; } = true;

    /// <summary>Default animation type, used together with <see cref="TimeOrSpeed"/>.</summary>
    public BarTweenType TweenType { get; init; } = BarTweenType.Time;

    public float TimeOrSpeed { get; init; } = 0.5f;

    public int CurrentProgress { get; private set; } = -1;

    public int TotalProgress { get; private set; }

    public bool BarAnimating { get; private set; }

    public float CurrentFill => ProgressBar?.Value ?? 0;

    protected Animator? Animator => Object.ComponentNullCheckGetter(ref _Animator);

    /// <param name="text">Labels that show the progress as text. The caller adds them to the scene.</param>
    public static SceneObject Build(
        Box box,
        int current,
        int total,
        Fill? fill = null,
        Fill? track = null,
        params List<Label> text
    )
    {
        var slider = new Slider { Fill = fill ?? Palette.Moves, Track = track ?? Mode.Normal.BarTrack };
        var bar = new VexSliderProgressBar { ProgressBar = slider, ProgressionTexts = text };
        var root = new SceneObject("Bar") { box, slider, bar };
        bar.SetProgress(current, total);
        return root;
    }

    /// <param name="forceTriggerComplete">Whether to call onComplete even if the progress hasn't changed.</param>
    public void SetProgress(
        int currentProgress,
        int totalProgress,
        bool instant = true,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None,
        Action? onComplete = null,
        Ease? ease = null,
        bool forceTriggerComplete = false
    )
    {
        var limit = Math.Max(0, totalProgress);
        var current = ClampCurrentProgress ? Math.Clamp(currentProgress, 0, limit) : currentProgress;
        Change(current, totalProgress, instant, time, tweenType, onComplete, ease, forceTriggerComplete);
    }

    /// <summary>Changes the current progress without clamping it to the total.</summary>
    public void SetProgressBar(
        int currentProgress,
        bool instant,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None,
        Action? onComplete = null,
        Ease? ease = null
    ) => Change(currentProgress, TotalProgress, instant, time, tweenType, onComplete, ease);

    public void AddProgress(int progress, bool instant, Ease? ease = null)
    {
        SetProgress(CurrentProgress + progress, TotalProgress, instant, ease: ease);
        AddAnimation();
    }

    /// <summary>Fills a part of the bar without changing the progress numbers.</summary>
    public void SetFill(
        float fill,
        bool instant = true,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None,
        Action? onComplete = null,
        Ease? ease = null
    )
    {
        if (ProgressBar == null)
        {
            return;
        }

        Tween.Kill(ProgressBar);
        if (instant)
        {
            Show(fill);
            OnBarComplete(onComplete);
            return;
        }

        BarAnimating = true;
        var from = CurrentFill;
        var duration = GetTime(fill, time, tweenType);
        Tween.Run(
            ProgressBar,
            duration,
            t => Show(from + (fill - from) * t),
            ease ?? Ease.Linear,
            completed: () => OnBarComplete(onComplete)
        );
    }

    public bool IsBarDoneAnimating() => !BarAnimating;

    /// <summary>
    /// Plays the animation for added progress. The animator parameter "Complete" tells whether the bar is full.
    /// </summary>
    public virtual void AddAnimation()
    {
        Animator?.Set("Complete", CurrentProgress >= TotalProgress);
        Animator?.Play("Add");
    }

    /// <summary>Plays the animation for removed progress. Doesn't change the progress itself.</summary>
    public virtual void RemoveAnimation() => Animator?.Play("Remove");

    protected virtual void SetProgressText(int currentProgress, int totalProgress)
    {
        foreach (var text in ProgressionTexts)
        {
            Tween.Kill(text);
            text.Text = $"{currentProgress} / {totalProgress}";
        }
    }

    protected virtual void AnimateProgressText(int currentProgress, int totalProgress, float duration, Ease ease)
    {
        foreach (var text in ProgressionTexts)
        {
            Tween.Kill(text);
            var from = text.Text.Split('/')[0].ToInt();
            int At(float t) => (int)MathF.Round(from + (currentProgress - from) * t);
            Tween.Run(text, duration, t => text.Text = $"{At(t)} / {totalProgress}", ease);
        }
    }

    /// <summary>Called whenever the filled part changes.</summary>
    protected virtual void OnBarUpdate() { }

    protected virtual void OnBarComplete(Action? onComplete)
    {
        BarAnimating = false;
        onComplete?.Invoke();
    }

    private static float Part(int current, int total) =>
        current == 0 || total == 0 ? 0 : Math.Min((float)current / total, 1);

    private void Change(
        int current,
        int total,
        bool instant,
        float time = -1,
        BarTweenType tweenType = BarTweenType.None,
        Action? onComplete = null,
        Ease? ease = null,
        bool forceTriggerComplete = false
    )
    {
        var fill = Part(current, total);
        var isNew = (current, total) != (CurrentProgress, TotalProgress);
        CurrentProgress = current;
        TotalProgress = total;
        if (instant)
        {
            SetFill(fill, onComplete: onComplete);
            SetProgressText(current, total);
        }
        else if (isNew)
        {
            AnimateProgressText(current, total, GetTime(fill, time, tweenType), ease ?? Ease.Linear);
            SetFill(fill, instant: false, time, tweenType, onComplete, ease);
        }
        else if (forceTriggerComplete)
        {
            OnBarComplete(onComplete);
        }
    }

    private void Show(float fill)
    {
        ProgressBar!.Value = fill;
        OnBarUpdate();
    }

    private float GetTime(float targetFillAmount, float timeOrSpeed, BarTweenType tweenType)
    {
        var pace = timeOrSpeed == -1 ? TimeOrSpeed : timeOrSpeed;
        return (tweenType == BarTweenType.None ? TweenType : tweenType) switch
        {
            BarTweenType.Time => pace,
            BarTweenType.Speed when pace > 0 => MathF.Abs(targetFillAmount - CurrentFill) / pace,
            _ => 0,
        };
    }
}
