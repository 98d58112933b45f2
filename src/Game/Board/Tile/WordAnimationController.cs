/*
 * Turns each request for a tile animation into a call on the tile's animator, by entering a named
 * state, setting a parameter or raising a trigger. Nearly all requests end in Play, which does
 * nothing without an animator and otherwise logs the tile's word before acting. Most arrive there
 * through Fade, which blends into a state. The skip setting goes straight to the animator and
 * leaves no log entry. The class also remembers whether the entrance animation is running, from
 * PlayLevelStartAnimation until LevelStartFinished is called.
 */
namespace Lexora.Gameplay;

/// <summary>Starts the animations of a tile and logs each of them.</summary>
public sealed class WordAnimationController(WordItem wordItem, Animator? animator)
{
    /// <summary>
    /// These strings go to the animator unchanged as parameter names, so they have to match the
    /// names it knows.
    /// </summary>
    public const string STATE_ANIM = "State";
    public const string DRAG_STATE_ANIM = "DragState";
    public const string SWAP_DIRECTION_ANIM = "SwapDirection";
    public const string LEVEL_START_BOUNCE_TRIGGER = "LevelStartBounce";
    public const string START_DRAGGING_TRIGGER = "StartDragging";
    public const string SKIP_ANIM = "Skip";
    public const string LINK_ANIMATION_TRIGGER = "Link";
    public const string UNLINK_ANIMATION_TRIGGER = "Unlink";
    public const string TOP_ANIMATION_BOOL = "Top";
    public const string BOTTOM_ANIMATION_BOOL = "Bottom";

    /// <summary>
    /// Last requested setting, stored even without an animator so that Init can send it again.
    /// </summary>
    private bool _skip;
    private bool _isLevelStart;

    /// <summary>
    /// Duration of the blend between two states, as a fraction of the new state's length. 0 while a board is restored.
    /// </summary>
    private static float fadeValue => GameManager.Instance.IsLoadingSave ? 0 : 0.1f;

    /// <summary>
    /// Sends false unless SkipAnimations was called earlier.
    /// </summary>
    public void Init() => SkipAnimations(_skip);

    public void SkipAnimations(bool skip)
    {
        _skip = skip;
        animator?.Set(SKIP_ANIM, skip);
    }

    public void LevelStartFinished() => _isLevelStart = false;

    [Unused]
    public bool CanPlayLinkAnimation() => !_isLevelStart;

    public void PlayStateAnimation(WordItemAnimationState animationState) =>
        Play(nameof(PlayStateAnimation), $"{animationState}", to => to.Set(STATE_ANIM, (int)animationState));

    public void PlayDragAnimation(WordDragState dragState) =>
        Play(nameof(PlayDragAnimation), $"{dragState}", to => to.Set(DRAG_STATE_ANIM, (int)dragState));

    /// <summary>
    /// The animator gets the number of the enum member, while the log shows its name. Left is 0,
    /// LeftNear 4 and DownNear 7, so reordering TileSwapDirection would select different
    /// animations.
    /// </summary>
    public void UpdateSwapDirection(TileSwapDirection swapDirection) =>
        Play(nameof(UpdateSwapDirection), $"{swapDirection}", to => to.Set(SWAP_DIRECTION_ANIM, (int)swapDirection));

    /// <summary>
    /// The log text is built before Play checks for an animator, so this call reads
    /// GameManager.Instance even when there is none.
    /// </summary>
    public void PlayIdleAnimation() => Fade("Idle", nameof(PlayIdleAnimation), $"Idle with fade value = {fadeValue}");

    public void PlayHighlightAnimation() => Fade("Highlight", nameof(PlayHighlightAnimation));

    public void PlayLockedAnimation() => Fade("Locked", nameof(PlayLockedAnimation));

    /// <summary>Shakes a tile that can't be picked up or was dropped on an invalid target.</summary>
    public void PlayRefusedAnimation() => Fade("Refused", nameof(PlayRefusedAnimation));

    /// <summary>Shakes a tile whose category differs from the others with the same paint.</summary>
    public void PlayWrongPaintAnimation() => Fade("WrongPaint", nameof(PlayWrongPaintAnimation));

    /// <summary>Fades out the color that a hint has given to the tile.</summary>
    public void PlayHintRemovedAnimation() => Fade("Wash", nameof(PlayHintRemovedAnimation));

    /// <summary>Hides a new tile until its entrance animation starts.</summary>
    public void PlayWaitingAnimation() =>
        Play(nameof(PlayWaitingAnimation), "Waiting", static to => to.Play("Waiting"));

    public void PlayHintAnimation() => Fade("Hint", nameof(PlayHintAnimation));

    public void PlayExtraCategoryHintAnimation() => Fade("ExtraCategoryHint", nameof(PlayExtraCategoryHintAnimation));

    public void PlayMoveDownAnimation() => Fade("MoveDown", nameof(PlayMoveDownAnimation));

    public void PlayMergeSlideAnimation() => Fade("MergeSlide", nameof(PlayMergeSlideAnimation));

    /// <summary>
    /// The log shows "PlayMergeAnimation: Merge", so a search for this method's name won't find its
    /// entries.
    /// </summary>
    public void PlayMergeStackAnimation() => Fade("MergeStack", "PlayMergeAnimation", "Merge");

    public void PlayIconRevealAnimation() => Fade("IconReveal", nameof(PlayIconRevealAnimation));

    public void PlayCategoryCompleteAnimation() =>
        Fade("CategoryCompleteGroup.CategoryComplete", nameof(PlayCategoryCompleteAnimation), "CategoryComplete");

    public void PlayExtraCategoryCompleteAnimation() =>
        Fade("ExtraCategoryNormalComplete", nameof(PlayExtraCategoryCompleteAnimation), "ExtraCategoryComplete");

    /// <summary>
    /// True selects the state ending in P2, false the one ending in P1.
    /// </summary>
    public void PlayExtraCategoryRevealAnimation(bool isBottomToTop) =>
        Fade(
            isBottomToTop ? "ExtraCategoryCompleteP2" : "ExtraCategoryCompleteP1",
            nameof(PlayExtraCategoryRevealAnimation),
            $"ExtraCategoryReveal : isBottomToTop = {isBottomToTop}"
        );

    public void PlayExtraCategoryNormalRevealAnimation() =>
        Fade("ExtraCategoryNormalReveal", nameof(PlayExtraCategoryNormalRevealAnimation));

    public void PlayExtraCategoryModeRevealAnimation() =>
        Fade("ExtraCategoryReveal", nameof(PlayExtraCategoryModeRevealAnimation), "ExtraCategoryModeReveal");

    public void PlayTileSwapAnimation() => Fade("TileSwap.SwapEmpty", nameof(PlayTileSwapAnimation), "TileSwap");

    public void PlayRevealColorAnimation() =>
        Fade("RevealColorGroup.RevealColorCategory", "PlayRevealAnimation", "Reveal");

    public void PlayRevealColorMergeAnimation() =>
        Fade("RevealColorMerge", nameof(PlayRevealColorMergeAnimation), "RevealMerge");

    /// <summary>
    /// Sound and vibration are outside Play, so they also occur for a tile without an animator.
    /// </summary>
    public void PlayPaintAddAnimation()
    {
        Fade("PaintAdd", nameof(PlayPaintAddAnimation));
        AudioService.PlaySFX("color_level_add_paint");
        HapticsManager.Instance.PlayHaptic(HapticPreset.LightImpact);
    }

    public void PlayPaintRemoveAnimation() => Fade("PaintRemove", nameof(PlayPaintRemoveAnimation));

    /// <summary>
    /// Enters the state directly instead of through Fade, so there is no blend even on a normal
    /// start. The flag is raised only if an animator exists, because otherwise no entrance has
    /// begun.
    /// </summary>
    public void PlayLevelStartAnimation()
    {
        Play(nameof(PlayLevelStartAnimation), "LevelStart", static to => to.Play("LevelStart.LevelStart"));
        _isLevelStart = animator != null;
    }

    public void PlayLevelStartBounceAnimation() =>
        Play(nameof(PlayLevelStartBounceAnimation), "LevelStartBounce", static to =>
            to.Trigger(LEVEL_START_BOUNCE_TRIGGER)
        );

    public void PlayStartDraggingAnimation() =>
        Play(nameof(PlayStartDraggingAnimation), "StartDragging", static to => to.Trigger(START_DRAGGING_TRIGGER));

    public void LinkTrigger(bool top, bool bottom) => Link(LINK_ANIMATION_TRIGGER, top, bottom);

    public void UnlinkTrigger(bool top, bool bottom) => Link(UNLINK_ANIMATION_TRIGGER, top, bottom);

    /// <summary>
    /// Both sides are set before the trigger, so that the animator already has the new values when
    /// it reacts. The trigger's name also forms the logged method name: "Link" becomes
    /// "LinkTrigger".
    /// </summary>
    private void Link(string trigger, bool top, bool bottom)
    {
        Play($"{trigger}Trigger", $"{trigger} : top = {top}, bottom = {bottom}", to =>
        {
            to.Set(TOP_ANIMATION_BOOL, top);
            to.Set(BOTTOM_ANIMATION_BOOL, bottom);
            to.Trigger(trigger);
        });
    }

    /// <summary>
    /// The optional text changes only the log entry; without it, the state's name is logged. With a
    /// fade value of 0 the new state replaces the old one at once.
    /// </summary>
    private void Fade(string state, string method, string? text = null) =>
        Play(method, text ?? state, to => to.CrossFade(state, fadeValue));

    /// <summary>
    /// Logging comes first, so the entry exists even if the animator call throws.
    /// </summary>
    private void Play(string method, string text, Action<Animator> play)
    {
        if (animator == null)
        {
            return;
        }

        Log.Detail($"[WordAnimation] [{wordItem.WordText}] {method}: {text}");
        play(animator);
    }
}
