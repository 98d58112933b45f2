using static Lexora.Engine.Condition;

namespace Lexora.Categories;

/// <content>
/// Animations of the category strip. The strip waits until the last tile has changed its color, then slides in from the
/// side of the last move.
/// </content>
public sealed partial class WordCategory
{
    public const string REVEAL_TRIGGER = "Reveal";
    public const string SKIP_ANIMATION_BOOL = "Skip";

    private const string Wave = "Wave";
    private const string Landing = "Landing";

    /// <summary>Horizontal distance between the strip's start outside the board and its final position.</summary>
    private const float SlideDistance = 1016;

    /// <summary>
    /// Animation on all levels except emoji levels. The strip slides in below the tiles, which shrink to make room for
    /// the name.
    /// </summary>
    private static readonly AnimationStateMachine BelowTiles = BuildStateMachine(foldAt: 0.1f);

    /// <summary>
    /// Animation on emoji levels. The strip covers the tiles, and their emoji move aside to make room for the name.
    /// </summary>
    private static readonly AnimationStateMachine AboveTiles = BuildStateMachine(
        foldAt: 0.35f,
        Track.Fade(1, 1).On(Emoji),
        Track.Of(
            Channel.Of<WordCategory>(
                nameof(EmojiMoveProgress),
                static strip => strip.EmojiMoveProgress,
                static (strip, part) => strip.EmojiMoveProgress = part
            ),
            0,
            1,
            Ease.InOut,
            end: 0.4f
        )
    );

    private static AnimationStateMachine BuildStateMachine(float foldAt, params Track[] more)
    {
        return new()
        {
            Bools = [SKIP_ANIMATION_BOOL],
            Triggers = [REVEAL_TRIGGER + WordRevealDirection.Left, REVEAL_TRIGGER + WordRevealDirection.Right],
            SkipParameter = SKIP_ANIMATION_BOOL,
            States =
            [
                new("Hidden"),
                WaitFrom(WordRevealDirection.Left),
                WaitFrom(WordRevealDirection.Right),
                LandFrom(WordRevealDirection.Left, -SlideDistance),
                LandFrom(WordRevealDirection.Right, SlideDistance),
            ],
        };

        static State WaitFrom(WordRevealDirection side) =>
            new(Wave + side)
            {
                When = { On(REVEAL_TRIGGER + side) },
                Speed = static () =>
                    AnimationSpeeds.CategoryWave(CategoryManager.Instance.sharedState.GridDimensions.columns),
                Clip = new(1),
                Next = Landing + side,
            };

        State LandFrom(WordRevealDirection side, float outside)
        {
            var clip = new Clip(1)
            {
                Track.Fade(0, 1, end: 0.35f).On(Shadow),
                Track.Fade(1, 1).On(Slab),
                Track.Move(new(outside, 0), default, end: 0.35f).On(Slab),
                Track.Of(ShineEffect.ProgressChannel, 0, 1, Ease.InOut, start: 0.35f).On(Light),
                Track.Fade(0, 1, start: 0.28f, end: 0.5f).On(Name),
                { 0, nameof(TakeEmoji) },
                { foldAt, nameof(StartWordCompleteAnimation) },
                { 0.35f, nameof(BackToOriginalLayer) },
                { 0.35f, nameof(UpdateCategoryUI) },
                { 0.35f, nameof(RevealAnimationFinished) },
            };
            Array.ForEach(more, clip.Add);
            return new(Landing + side) { Speed = AnimationSpeeds.CategoryReveal, Clip = clip };
        }
    }
}
