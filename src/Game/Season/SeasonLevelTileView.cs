/*
 * Draws one numbered level of the event's path and animates its change between locked, selected
 * and completed. Build assembles the scene object, SetContent fills in the number and the gift,
 * and SetStateInstant, PlaySelect or PlayComplete choose the look. All three lead to ApplyState,
 * which switches the child objects, but the two animations reach it through an event in their
 * clip. ProgressCue lets other code wait for the moment in the completion clip at which the
 * progress bar may fill.
 */
namespace Lexora.SeasonEvent;

/// <summary>
/// The numeric values index stateViews and are passed as integers by the clip events. The names are
/// also the animator's bools and resting states. Changing the order therefore requires the same
/// change in stateViews.
/// </summary>
public enum TileState
{
    Locked,
    Selected,
    Completed,
}

/// <summary>A level on the event's path.</summary>
public sealed class SeasonLevelTileView : Component
{
    /// <summary>Distance between the centers of two tiles.</summary>
    public const float Spacing = 180;

    private const string Select = "Select";
    private const string Complete = "Complete";
    private const float Side = 140;
    private const float Depth = 10;

    private static readonly string[] States = Enum.GetNames<TileState>();

    /// <summary>
    /// The resting states have no clip. Select and Complete play once and then move on to the
    /// resting state of their result. Complete switches the look at 0.2 and raises the cue at 0.35,
    /// so the tile already looks completed when the bar is told to fill.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = States,
        States =
        [
            .. States.Select(static state => new State(state)),
            new(Select)
            {
                Clip = new(0.4f)
                {
                    Track.Keyframes(Channel.Scale, (0, 0.7f), (0.6f, 1.08f), (1, 1)),
                    { 0, nameof(ApplyState), (int)TileState.Selected },
                },
                Next = $"{TileState.Selected}",
            },
            new(Complete)
            {
                Clip = new(0.5f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 0.85f), (0.7f, 1.12f), (1, 1)),
                    { 0.2f, nameof(ApplyState), (int)TileState.Completed },
                    { 0.35f, nameof(AnimEvent_ProgressAdd) },
                },
                Next = $"{TileState.Completed}",
            },
        ],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Label _lockedNumber = new("", TextStyles.Title with { Size = 56 });
    private readonly Label _selectedNumber = new("", TextStyles.Title with { Size = 84, Fill = Palette.SunText });
    private readonly SceneObject[] stateViews;
    private readonly SceneObject tick = new("Tick")
    {
        Pill.Corner(48, -8, -8),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Sign") { Box.Square(36), new Picture("tick", Palette.Leaf) },
    };

    // Place the gift over the corner of the previous level, because it is granted for that level.
    private readonly SceneObject _giftRoot = RightToLeftMirror.AddTo(
        SeasonDlcSprite.Build(Box.Square(72, Anchor.TopLeft with { Pivot = new(0.5f) }, -54, 2), "SE_Gift_Marker")
    );

    /// <summary>
    /// The order must match TileState, because ApplyState compares the index with the state: 0 is
    /// locked, 1 is selected, 2 is completed.
    /// </summary>
    private SeasonLevelTileView() =>
        stateViews = [
            SeasonDlcSprite.Build(Box.Square(Side), "SE_Tile_Locked"),
            SeasonDlcSprite.Build(Box.Square(206), "SE_Tile_Next"),
            SeasonDlcSprite.Build(Box.Square(Side), "SE_Tile_Done"),
        ];

    /// <summary>Raised by the completion animation when the progress bar should start to fill.</summary>
    public Cue ProgressCue { get; } = new();

    /// <summary>
    /// Applies neither a number nor a state, so the caller has to use SetContent and
    /// SetStateInstant before the tile is shown.
    /// </summary>
    public static SceneObject Build()
    {
        var view = new SeasonLevelTileView();
        var tile = new SceneObject("Level")
        {
            Box.Square(Side),
            new BitmapCache { IsStretched = true },
            view,
            view._animator,
        };
        Array.ForEach(view.stateViews, tile.Add);
        tile.Add(new SceneObject("Number") { Box.Stretch(bottom: Depth), view._lockedNumber });
        tile.Add(new SceneObject("Next number") { Box.Stretch(bottom: Depth), view._selectedNumber });
        tile.Add(view.tick);
        tile.Add(view._giftRoot);
        return tile;
    }

    /// <summary>
    /// Both labels get the number, although ApplyState shows only one of them, so a later change of
    /// state needs no new text.
    /// </summary>
    public void SetContent(int displayNumber, bool showGift)
    {
        _lockedNumber.Text = _selectedNumber.Text = EventParameters.ToInvariantString(displayNumber);
        _giftRoot.Active = showGift;
    }

    /// <summary>
    /// The resting states have no clip event that would call ApplyState, so the look is set here
    /// directly.
    /// </summary>
    public void SetStateInstant(TileState state)
    {
        SetAnimatorState(state);
        ApplyState((int)state);
        _animator.Play($"{state}", 1);
    }

    public void PlaySelect()
    {
        SetAnimatorState(TileState.Selected);
        _animator.Play(Select);
    }

    /// <summary>
    /// The tile keeps its previous look until the clip's event calls ApplyState.
    /// </summary>
    public void PlayComplete()
    {
        SetAnimatorState(TileState.Completed);
        _animator.Play(Complete);
    }

    public void AnimEvent_ProgressAdd() => ProgressCue.Raise();

    /// <summary>
    /// Leaves exactly one bool true. For Completed, the bools Locked and Selected become false.
    /// </summary>
    private void SetAnimatorState(TileState state)
    {
        foreach (var known in States)
        {
            _animator.Set(known, known == $"{state}");
        }
    }

    /// <summary>
    /// Takes an integer because the clip events pass one. For 2, the third view, the small number
    /// and the tick are visible.
    /// </summary>
    private void ApplyState(int state)
    {
        var tileState = (TileState)state;
        foreach (var (index, view) in stateViews.Index())
        {
            view.Active = index == state;
        }

        _lockedNumber.Object.Active = tileState != TileState.Selected;
        _selectedNumber.Object.Active = tileState == TileState.Selected;
        tick.Active = tileState == TileState.Completed;
        // The small number serves both locked and completed tiles, so its color depends on the
        // state. The season's color is read here, so a later change of it shows only after the
        // next call.
        _lockedNumber.Style = _lockedNumber.Style with
        {
            Fill = tileState == TileState.Completed ? Palette.RevealedInk : Mode.Season.Text,
        };
    }
}
