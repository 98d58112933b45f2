namespace Lexora.Gameplay;

/// <summary>The screen on which a level is played, as it looks from top to bottom.</summary>
public static class GameplayScreen
{
    private const string Canvas = "Canvas";
    private const string BottomBar = "Bottom bar";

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
        var (screen, foot) = (new GameplayController(), new SafePaddingBottom());
        var (bar, board, hint, markers) = (
            TopUIView.Build(screen.OnSettingButtonClicked),
            GridController.Build(),
            HintButton.Build(),
            MarkerBar.Build()
        );
        return new("Gameplay")
        {
            screen,
            new GameplayLayout
            {
                TopBar = bar.Get<TopUIView>()!,
                Board = board.Get<GridController>()!,
                BottomBar = foot,
                Hint = hint.Get<HintButton>()!,
                Markers = markers.Get<MarkerBar>()!,
            },
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new SceneObject(Canvas) { Box.Canvas(), bar, board, WordIconTooltipUI.Build() },
            new SceneObject(BottomBar)
            {
                Box.Sized(HintButton.RowSize.X, HintButton.RowSize.Y),
                foot,
                hint,
                markers,
                ShopFloatingButton.Build(Box.Square(136, Anchor.Right), screen.OnShopButtonClicked),
            },
            hint.Get<HintButton>()!.NoHintsTooltip,
        };
    }
}
