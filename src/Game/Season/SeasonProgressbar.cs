/*
 * Shows the completed share of the event as a bar and the progress to the next gift as a separate
 * counter. SetInstant jumps to a value, while AnimateAdd triggers the animation, waits for its
 * fill event and then moves the slider with a tween. The animation's events raise two cues, which
 * other code can also await. SetInstant, AnimateAdd and disabling the component stop a fill that
 * is already running.
 */
using static Lexora.Engine.Condition;

namespace Lexora.SeasonEvent;

/// <summary>Progress bar for all levels of the event. Its counter shows the progress to the next gift.</summary>
public sealed class SeasonProgressbar : Component
{
    private const string ADD = "Add";
    /// <summary>
    /// Fallback times for the waits on the two cues. Both are longer than the clip of 0.75, so its
    /// events normally come first.
    /// </summary>
    private const double _fillCueFallback = 0.8;
    private const double _giftCueFallback = 1.2;
    private const float _fillDuration = 0.5f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [ADD],
        States =
        [
            new("Rest"),
            new(ADD)
            {
                When = { On(ADD) },
                Clip = new(0.75f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.3f, 1.03f), (1, 1)),
                    { 0.1f, nameof(AnimEvent_StartFill) },
                    { 0.65f, nameof(AnimEvent_GiftReached) },
                },
                Next = "Rest",
            },
        ],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Slider _slider = new() { From = Slider.End.Reading };
    private readonly VexMultipleText _counterText;
    private readonly Cue _fillCue = new();
    private readonly Cue _giftReachedCue = new();
    private Tween? _fillTween;

    private SeasonProgressbar(Label counter) => _counterText = new() { Texts = [counter] };

    /// <summary>
    /// The counter isn't added to this object, so the caller has to place the label itself.
    /// </summary>
    public static SceneObject Build(Box box, Label counter)
    {
        var bar = new SeasonProgressbar(counter);
        return new("Way") { box, bar, bar._animator, bar._slider };
    }

    /// <summary>
    /// A total below 1 gives 0 instead of a division by zero. The cast avoids integer division: 3
    /// of 12 gives 0.25, and 13 of 12 is limited to 1.
    /// </summary>
    public static float Fill(int completed, int total) => total < 1 ? 0 : Math.Clamp((float)completed / total, 0, 1);

    /// <summary>Applies the event's colors.</summary>
    public void ApplyTheme(Mode mode) => _slider.Track = mode.BarTrack;

    /// <summary>
    /// The running fill is stopped first, because its next step would overwrite the value set here.
    /// </summary>
    public void SetInstant(int completed, int total, int counterTarget)
    {
        _fillTween?.Kill();
        _slider.Value = Fill(completed, total);
        SetCounter(completed, counterTarget);
    }

    public void SetCounter(int completed, int counterTarget) =>
        _counterText.text = string.Create(CultureInfo.InvariantCulture, $"{completed}/{counterTarget}");

    /// <summary>
    /// Plays the animation for a completed level. The bar starts to fill at the animation event
    /// <see cref="AnimEvent_StartFill"/>. The counter changes when the bar is filled, or not at all if the animation is
    /// interrupted.
    /// </summary>
    public async Task AnimateAdd(int completed, int total, int counterTarget)
    {
        _animator.Trigger(ADD);
        _fillTween?.Kill();
        await WaitFillCueAsync();
        // Read after the wait, so the fill starts where the slider stands now, even if SetInstant
        // has moved it meanwhile. From 0.25 to 0.5, the slider is at 0.375 when t is 0.5.
        var from = _slider.Value;
        var to = Fill(completed, total);
        _fillTween = Tween.Run(
            this,
            _fillDuration,
            t => _slider.Value = from + (to - from) * t,
            completed: () => SetCounter(completed, counterTarget),
            clock: Time.Unscaled
        );
        // A killed tween ends with a cancellation. It is swallowed here, so an interrupted fill
        // looks like a normal end to the caller. The wait for the cue is outside this block, so a
        // cancellation there isn't caught.
        try
        {
            await _fillTween.Finished;
        }
        catch (OperationCanceledException) { }
    }

    public Task WaitFillCueAsync() => _fillCue.Wait(_fillCueFallback, Destruction);

    public Task WaitGiftReachedCueAsync(CancellationToken ct) => _giftReachedCue.Wait(_giftCueFallback, ct);

    public void AnimEvent_StartFill() => _fillCue.Raise();

    public void AnimEvent_GiftReached() => _giftReachedCue.Raise();

    /// <summary>
    /// Also ends an AnimateAdd that is waiting for the fill. The slider stays where it was.
    /// </summary>
    protected override void OnDisabled() => _fillTween?.Kill();
}
