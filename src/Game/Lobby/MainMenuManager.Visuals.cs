using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <content>The lobby as it looks from top to bottom.</content>
public sealed partial class MainMenuManager
{
    private const string IS_INITIAL_LOAD = "IsInitialLoad";
    private const string LOGO = "Logo";
    private const string APPEAR = "Appear";

    private const string Path = "Path";
    private const string Canvas = "Canvas";
    private const string WordMarkPath = "Canvas/Word mark";
    private const string LobbyButtonsPath = "Canvas/Beside/Doors";
    private const string Play = "Canvas/Play";

    private const float PathHeight = 1148;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [IS_INITIAL_LOAD, LOGO],
        States =
        [
            new(APPEAR)
            {
                Clip = new(0.3f)
                {
                    Track.Fade(0, 0).On(WordMarkPath),
                    Track.Fade(0, 1).On(Path),
                    Track.Fade(0, 1).On(LobbyButtonsPath),
                    Track.Fade(0, 1).On(Play),
                },
            },
            // The word mark of the splash stays, in the place of the doors.
            new("Arrive")
            {
                When = { { If(IS_INITIAL_LOAD), If(LOGO) } },
                Clip = new(0.5f)
                {
                    Track.Fade(1, 1).On(WordMarkPath),
                    Track.Fade(0, 1, start: 0.4f).On(Path),
                    Track.Fade(0, 1, start: 0.4f).On(Play),
                },
            },
            new("Appear with word mark")
            {
                When = { { If(LOGO), IfNot(IS_INITIAL_LOAD) } },
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1).On(WordMarkPath),
                    Track.Fade(0, 1).On(Path),
                    Track.Fade(0, 1).On(LobbyButtonsPath),
                    Track.Fade(0, 1).On(Play),
                },
            },
        ],
    };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly SceneObject levelButtonContainer = new("Levels") { Box.Square(0) };
    private readonly LevelScrollRect levelScrollRect;
    private readonly PlayButton playButton;
    private readonly LevelSelectScreen levelSelectScreen;
    private readonly DailyGoalsUIController dailyGoals;

    /// <summary>What the open goals cover.</summary>
    private readonly Group nextToGoals = new();
    private readonly ProgressBarGiftLobbyView progressBarGift;
    private readonly SceneObject giftMilestoneLobbyCallout;

    public MainMenuManager()
    {
        var (play, list) = (PlayButton.Build(Box.At(220, 1392, 640, PlayButtonView.Height)), LevelSelectScreen.Build());
        play.Name = "Play";
        (playButton, levelSelectScreen) = (play.Get<PlayButton>()!, list.Get<LevelSelectScreen>()!);
        levelScrollRect = new() { rectTransform = levelButtonContainer.Box };
        var bar = ProgressBarGiftLobbyView.Build(Box.At(32, 320, 1016, 108));
        progressBarGift = bar.Get<ProgressBarGiftLobbyView>()!;
        var goals = DailyGoalsUIController.Build(Box.At(32, 176, 1016, 128));
        dailyGoals = goals.Get<DailyGoalsUIController>()!;
        var beside = new SceneObject("Beside") { nextToGoals, bar, BuildLobbyButtons() };
        dailyGoals.ExpandedChanged += OnGoalsExpandedChanged;
        giftMilestoneLobbyCallout = GiftMilestoneLobbyCallout.Build();
        mainMenu = new("Lobby")
        {
            new Group { IgnoresBlocker = true },
            new MainMenu(),
            animator,
            new SceneObject(Path)
            {
                // It goes on to the sides of any window.
                new Box
                {
                    Anchor = new(new(0, 0.5f), new(1, 0.5f), new(0.5f)),
                    Size = new(0, 260),
                    Position = new(0, Stage.CanvasHeight / 2 - PathHeight),
                },
                levelScrollRect,
                levelButtonContainer,
            },
            new SceneObject(Canvas)
            {
                Box.Canvas(),
                WordMark.Build(WordMark.SplashHeight),
                beside,
                goals,
                play,
                giftMilestoneLobbyCallout,
                RemoteBonusLevelButton.Build(Box.At(220, 1612, 640, RemoteBonusLevelButton.Height)),
            },
            // In the corners of any window.
            RightToLeftMirror.AddTo(CoinWalletUI.Build(CoinWalletUI.Corner, opensShop: true)),
            RightToLeftMirror.AddTo(
                NoAdsFloatingButton.Build(Box.Sized(220, 112, Anchor.Right, -162, Stage.CanvasHeight / 2 - 96))
            ),
            RightToLeftMirror.AddTo(
                Button.Build(
                    Box.Square(112, Anchor.Right, -32, Stage.CanvasHeight / 2 - 96),
                    "",
                    OnSettingButtonClicked,
                    SurfaceStyle.Porcelain,
                    "gear"
                )
            ),
            list,
        };
        mainMenu.Active = false;
    }

    /// <summary>All that is seen of the lobby. It comes and goes, and this manager stays.</summary>
    public SceneObject mainMenu { get; }

    private void OnGoalsExpandedChanged(bool isNeeded)
    {
        const float FadeTime = 0.2f;
        (nextToGoals.Interactable, nextToGoals.BlocksPointer) = (!isNeeded, !isNeeded);
        Tween.Kill(nextToGoals);
        if (nextToGoals.Alpha != (isNeeded ? 0 : 1))
        {
            Tween.Fade(nextToGoals, isNeeded ? 0 : 1, FadeTime, target: nextToGoals, clock: Time.Unscaled);
        }
    }

    private void Appear(bool isFirst)
    {
        animator.CrossFade(APPEAR, 0);
        animator.Set(IS_INITIAL_LOAD, isFirst);
        animator.Set(LOGO, IsLogoShown);
    }
}
