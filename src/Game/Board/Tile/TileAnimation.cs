using static Lexora.Engine.Condition;
using static Lexora.Gameplay.WordAnimationController;

namespace Lexora.Gameplay;

/// <summary>
/// The animation states of a tile. They don't include the movement to another slot, which a tween runs at the same
/// time.
/// </summary>
internal static class TileAnimation
{
    private const string Face = "Tile";
    private const float Hop = 14;
    private const float Rise = 60;

    private static readonly Channel Height = new(
        nameof(Height),
        static tile => new(tile.Box.Offset.Y, 0, 0, 0),
        static (tile, value) => tile.Box.Offset = tile.Box.Offset with { Y = value.X }
    );

    private static readonly Channel Size = Of(nameof(Size), face => face.Size, (face, value) => face.Size = value);
    private static readonly Channel Lift = Of(nameof(Lift), face => face.Lift, (face, value) => face.Lift = value);
    private static readonly Channel Fan = Of(nameof(Fan), face => face.Fan, (face, value) => face.Fan = value);
    private static readonly Channel DropHighlight = Of(
        nameof(DropHighlight),
        face => face.DropHighlight,
        (face, value) => face.DropHighlight = value
    );
    private static readonly Channel Refusal = Of(
        nameof(Refusal),
        face => face.Refusal,
        (face, value) => face.Refusal = value
    );
    private static readonly Channel Pulse = Progress(
        nameof(Pulse),
        face => face.Pulse,
        (face, value) => face.Pulse = value
    );
    private static readonly Channel Spread = Progress(
        nameof(Spread),
        face => face.Spread,
        (face, value) => face.Spread = value
    );
    private static readonly Channel Fold = Progress(
        nameof(Fold),
        face => face.Fold,
        (face, value) => face.Fold = value
    );

    public static AnimationStateMachine StateMachine { get; } =
        new()
        {
            Bools = [SKIP_ANIM, TOP_ANIMATION_BOOL, BOTTOM_ANIMATION_BOOL],
            Ints = [STATE_ANIM, DRAG_STATE_ANIM, SWAP_DIRECTION_ANIM],
            Triggers =
            [
                LEVEL_START_BOUNCE_TRIGGER,
                START_DRAGGING_TRIGGER,
                LINK_ANIMATION_TRIGGER,
                UNLINK_ANIMATION_TRIGGER,
            ],
            SkipParameter = SKIP_ANIM,
            States =
            [
                Rest("Idle", WordItemAnimationState.Idle),
                // Level start: tiles stay hidden until their row appears.
                new("LevelStart.LevelStart")
                {
                    When = { IsState(WordItemAnimationState.LevelStart) },
                    Clip = new(0) { Track.Fade(0, 0), Track.Of(Height, -Rise, -Rise) },
                },
                new("LevelStart.Rise")
                {
                    When = { On(LEVEL_START_BOUNCE_TRIGGER) },
                    Clip = new(0.35f)
                    {
                        Track.Fade(0, 1, end: 0.6f),
                        Track.Of(Height, -Rise, 0, Ease.OutBack),
                        { 0.35f, nameof(WordItem.LevelStartAnimationCompleted) },
                    },
                    Next = "Idle",
                },
                // States of dragged, dropped and swapped tiles.
                new("Dragging")
                {
                    When =
                    {
                        { On(START_DRAGGING_TRIGGER), Is(DRAG_STATE_ANIM, WordDragState.Dragging) },
                        IsState(WordItemAnimationState.Dragging),
                    },

                    // Start above 0, so that the first frame after the press already shows the lift.
                    Clip = new(0.12f) { Track.Of(Lift, 0.3f, 1).On(Face) },
                },
                new("Dropped")
                {
                    When = { Is(DRAG_STATE_ANIM, WordDragState.Dropped) },
                    Blend = 0.15f,
                    Speed = AnimationSpeeds.WordDrop,
                    Clip = new(1) { Track.Keyframes(Size, (0, 1), (0.7f, 0.975f), (1, 1)).On(Face) },
                    Next = "Idle",
                },
                new("TileSwap.SwapEmpty")
                {
                    When = { IsState(WordItemAnimationState.TileSwap) },
                    Speed = AnimationSpeeds.TileSwap,
                    Clip = new(1)
                    {
                        Track.Keyframes(Size, (0, 1), (0.5f, 0.96f), (1, 1)).On(Face),
                        { 1, nameof(WordItem.SwapAnimationCompleted) },
                    },
                    Next = "Idle",
                },
                // States of a tile while another one is dragged. "Locked" is only used during the search for the extra
                // category.
                new("Hover")
                {
                    When = { IsState(WordItemAnimationState.Hover) },
                    Clip = new(0.1f) { Track.Of(DropHighlight, 0, 1).On(Face) },
                },
                new("Highlight") { Clip = new(0.1f) { Track.Of(DropHighlight, 0, 1).On(Face) } },
                new("Locked") { Clip = new(0.15f) { Track.Fade(1, 0.55f) } },
                // Show the refusal longer on wrongly painted tiles, because they are harder to notice than the tile
                // under the pointer.
                Refused("Refused", 0.5f),
                Refused("WrongPaint", 1.2f),
                // States that change the color of a tile.
                new("Hint")
                {
                    When = { IsState(WordItemAnimationState.Hint) },
                    Clip = Pulses(),
                    Next = "Idle",
                },
                new("ExtraCategoryHint") { Clip = Pulses(), Next = "Idle" },
                new("RevealColorGroup.RevealColorCategory")
                {
                    When = { IsState(WordItemAnimationState.Reveal) },
                    Clip = BuildRevealClip(),
                    Next = "Idle",
                },
                new("RevealColorMerge")
                {
                    When = { IsState(WordItemAnimationState.Merge) },
                    Clip = BuildRevealClip(),
                    Next = "Idle",
                },
                new("Wash")
                {
                    Clip = new(0.2f) { Track.Of(Spread, 0, 1).On(Face) },
                    Next = "Idle",
                },
                new("PaintAdd")
                {
                    Clip = new(0.2f)
                    {
                        Track.Of(Spread, 0, 1).On(Face),
                        Track.Keyframes(Size, (0, 1), (0.4f, 0.97f), (1, 1)).On(Face),
                    },
                    Next = "Idle",
                },
                new("PaintRemove")
                {
                    Clip = new(0.25f)
                    {
                        Track.Of(Spread, 0, 1).On(Face),
                        Track.Keyframes(Channel.OffsetX, (0, 0), (0.25f, 5), (0.5f, -5), (0.75f, 3), (1, 0)),
                    },
                    Next = "Idle",
                },
                // States of tiles in completed rows.
                Chip("CategoryCompleteGroup.CategoryComplete", WordItemAnimationState.Complete),
                Chip("ExtraCategoryNormalComplete"),
                Chip("ExtraCategoryCompleteP1"),
                Chip("ExtraCategoryCompleteP2"),
                Chip("ExtraCategoryNormalReveal"),
                Chip("ExtraCategoryReveal", WordItemAnimationState.ExtraCategoryModeReveal),
                // Tiles of a picture category merge into its icon and are then hidden.
                new("MergeSlide")
                {
                    When = { IsState(WordItemAnimationState.MergeSlide) },
                    Speed = AnimationSpeeds.WordMergeSlide,
                    Clip = new(1) { Track.Of(Fan, 0, 1).On(Face) },
                    Next = "Merged",
                },
                new("Merged") { Clip = Vanish() },
                new("MergeStack") { Clip = Vanish() },
                new("IconReveal")
                {
                    When = { IsState(WordItemAnimationState.IconReveal) },
                    Clip = new(0.4f) { Track.Of(Size, 0.6f, 1, Ease.OutBack).On(Face), Track.Fade(0, 1, end: 0.12f) },
                    Next = "Idle",
                },
                new("Waiting") { Clip = new(0) { Track.Fade(0, 0) } },
                new("NewTile")
                {
                    When = { IsState(WordItemAnimationState.NewTile) },
                    Speed = AnimationSpeeds.WordNewTile,
                    Clip = new(0.3f) { Track.Of(Size, 0.8f, 1, Ease.OutBack).On(Face), Track.Fade(0, 1, end: 0.6f) },
                    Next = "Idle",
                },
                new("MoveDown")
                {
                    Speed = AnimationSpeeds.WordMoveDown,
                    Clip = new(1) { Track.Keyframes(Size, (0.57f, 1), (0.66f, 0.97f), (0.9f, 1)).On(Face) },
                    Next = "Idle",
                },
                // States of tiles that are glued together or separated.
                new("Linked")
                {
                    When = { On(LINK_ANIMATION_TRIGGER) },
                    From = ["Idle"],
                    Clip = new(0.25f) { Track.Keyframes(Height, (0, 0), (0.5f, 6), (1, 0)) },
                    Next = "Idle",
                },
                new("Unlinked")
                {
                    When = { On(UNLINK_ANIMATION_TRIGGER) },
                    From = ["Idle"],
                    Clip = new(0.25f) { Track.Keyframes(Size, (0, 1), (0.4f, 0.97f), (1, 1)).On(Face) },
                    Next = "Idle",
                },
            ],
        };

    private static Channel Of(string name, Func<TileFace, float> read, Action<TileFace, float> write) =>
        Channel.Of(name, read, write);

    private static Channel Progress(string name, Func<TileFace, float> read, Action<TileFace, float> write) =>
        Of(name, read, write) with
        {
            Blends = false,
        };

    private static Condition IsState(WordItemAnimationState state) => Is(STATE_ANIM, state);

    private static State Rest(string name, WordItemAnimationState state) =>
        new(name) { When = { IsState(state) }, Blend = 0.1f };

    /// <summary>The category color spreads over the tile while it hops. Also releases the tile's screwdriver.</summary>
    private static Clip BuildRevealClip() =>
        new(0.3f)
        {
            Track.Of(Spread, 0, 1, end: 0.67f).On(Face),
            Track.Keyframes(Height, (0, 0), (0.4f, Hop), (1, 0)),
            { 0.2f, nameof(WordItem.TryUnscrewAnimationEvent) },
        };

    /// <summary>The hint color spreads over the tile, then its outline pulses three times.</summary>
    private static Clip Pulses() =>
        new(2.4f)
        {
            Track.Of(Spread, 0, 1, end: 0.08f).On(Face),
            Track.Of(Pulse, 0, 3, Ease.Linear, start: 0.08f).On(Face),
        };

    /// <summary>Shakes the tile for 0.25 s and shows the refusal icon for the whole duration.</summary>
    private static State Refused(string name, float seconds)
    {
        var second = 1 / seconds;
        return new(name)
        {
            Clip = new(seconds)
            {
                Track.Keyframes(Refusal, (0, 0), (0.05f * second, 1), (1 - (0.08f * second), 1), (1, 0)).On(Face),
                Track.Keyframes(
                    Channel.OffsetX,
                    (0, 0),
                    (0.04f * second, 8),
                    (0.085f * second, -8),
                    (0.125f * second, 8),
                    (0.165f * second, -8),
                    (0.21f * second, 4),
                    (0.25f * second, 0),
                    (1, 0)
                ),
            },
            Next = "Idle",
        };
    }

    private static Clip Vanish() =>
        new(0.3f)
        {
            Track.Of(Fan, 1, 1).On(Face),
            Track.Fade(1, 0, start: 0.4f).On(Face),
            { 0.3f, nameof(WordItem.HideMergedTile) },
        };

    private static State Chip(string name, WordItemAnimationState? state = null)
    {
        var complete = new State(name)
        {
            Clip = new(0.35f) { Track.Of(Fold, 0, 1).On(Face), { 0, nameof(WordItem.TryUnscrewAnimationEvent) } },
            Next = "Idle",
        };
        if (state != null)
        {
            complete.When.Add(IsState(state.Value));
        }

        return complete;
    }
}
