/*
 * Assembles the scene tree of the gameplay screen in one call to Build and connects its parts. The
 * controller receives the clicks on the pause and shop buttons, while GameplayLayout gets
 * references to the bars, the board, the hint button and the markers, which it arranges.
 */
namespace Lexora.Gameplay;

/// <summary>Builds the gameplay screen: the top bar, the board and the bottom bar.</summary>
public static class GameplayScreen
{
    private const string Canvas = "Canvas";
    private const string BottomBar = "Bottom bar";

    /// <summary>
    /// The tracks name their targets, so the two constants must also name the scene objects created
    /// in Build.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new("Appear")
            {
                Clip = new(0.25f) { Track.Fade(0, 1).On(Canvas), Track.Fade(0, 1).On(BottomBar) },
            },
        ],
    };

    public static SceneObject Build()
    {
        // Created first because its click handlers are passed to the top bar and the shop button.
        var screen = new GameplayController();
        // The same instance goes into the tree and into GameplayLayout; with two, the layout would
        // move a box that isn't on screen.
        var bottomBar = new SafePaddingBottom();
        var topBar = TopUIView.Build(screen.OnSettingButtonClicked);
        var board = GridController.Build();
        var hint = HintButton.Build();
        var markers = MarkerBar.Build();
        return new("Gameplay")
        {
            screen,
            new GameplayLayout
            {
                TopBar = topBar.Get<TopUIView>()!,
                Board = board.Get<GridController>()!,
                BottomBar = bottomBar,
                Hint = hint.Get<HintButton>()!,
                Markers = markers.Get<MarkerBar>()!,
            },
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new SceneObject(Canvas) { Box.Canvas(), topBar, board, WordIconTooltipUI.Build() },
            new SceneObject(BottomBar)
            {
                Box.Sized(HintButton.RowSize.X, HintButton.RowSize.Y),
                bottomBar,
                hint,
                markers,
                RightToLeftMirror.AddTo(
                    ShopFloatingButton.Build(Box.Square(136, Anchor.Right), screen.OnShopButtonClicked)
                ),
            },
            hint.Get<HintButton>()!.NoHintsTooltip,
        };
    }
}
