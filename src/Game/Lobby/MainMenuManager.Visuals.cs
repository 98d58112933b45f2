/*
 * Builds the lobby's object tree once, in the constructor, and keeps the components that the rest
 * of the class drives. The tree starts inactive. Reload activates it, calls Appear to select the
 * entry animation, and then has the path's container filled with levels. Independently of that,
 * expanding or collapsing the daily goals fades the bar and the lobby buttons out or in.
 */
using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <content>The layout of the lobby and its animations.</content>
public sealed partial class MainMenuManager
{
    private const string IS_INITIAL_LOAD = "IsInitialLoad";
    private const string LOGO = "Logo";
    private const string APPEAR = "Appear";

    /// <summary>
    /// Paths from the lobby object, which carries the animator, to the objects that the clips fade.
    /// An object that is renamed or moved in the tree needs the same change here.
    /// </summary>
    private const string Path = "Path";
    private const string Canvas = "Canvas";
    private const string WordMarkPath = "Canvas/Word mark";
    private const string LobbyButtonsPath = "Canvas/Main/Buttons";
    private const string Play = "Canvas/Play";

    /// <summary>
    /// Distance from the top of the canvas down to the middle of the path, not the path's own
    /// height, which is 260.
    /// </summary>
    private const float PathHeight = 1148;

    /// <summary>
    /// The two flags select the entry animation. Without LOGO neither condition holds, so the first
    /// state plays whatever IS_INITIAL_LOAD is. With LOGO, IS_INITIAL_LOAD decides between the
    /// other two. For example, the first time the lobby is shown with no door visible, "Arrive"
    /// holds the word mark at full opacity and fades in the path only late in the clip.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [IS_INITIAL_LOAD, LOGO],
        States =
        [
            new(APPEAR)
            {
                // The fade from 0 to 0 keeps the word mark invisible, because a door stands in its
                // place whenever this state is kept.
                Clip = new(0.3f)
                {
                    Track.Fade(0, 0).On(WordMarkPath),
                    Track.Fade(0, 1).On(Path),
                    Track.Fade(0, 1).On(LobbyButtonsPath),
                    Track.Fade(0, 1).On(Play),
                },
            },
            // At the start of the game, the logo keeps its position from the splash screen.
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
    /// <summary>
    /// The current level sits at this box's origin and the others at multiples of Step. ShowPath
    /// destroys all children before it adds new ones, so nothing lasting can be kept in here.
    /// </summary>
    private readonly SceneObject levelButtonContainer = new("Levels") { Box.Square(0) };
    private readonly LevelScrollRect levelScrollRect;
    private readonly PlayButton playButton;
    private readonly LevelSelectScreen levelSelectScreen;
    private readonly DailyGoalsUIController dailyGoals;

    /// <summary>Group of all lobby elements that the expanded daily goals cover.</summary>
    private readonly Group coveredByGoals = new();
    private readonly ProgressBarGiftLobbyView progressBarGift;
    private readonly SceneObject giftMilestoneLobbyCallout;

    public MainMenuManager()
    {
        var play = PlayButton.Build(Box.At(220, 1392, 640, PlayButtonView.Height));
        // The clips find the button under this name, through the Play constant.
        play.Name = "Play";
        playButton = play.Get<PlayButton>()!;
        var levelList = LevelSelectScreen.Build();
        levelSelectScreen = levelList.Get<LevelSelectScreen>()!;
        levelScrollRect = new() { rectTransform = levelButtonContainer.Box };
        var bar = ProgressBarGiftLobbyView.Build(Box.At(32, 320, 1016, 108));
        progressBarGift = bar.Get<ProgressBarGiftLobbyView>()!;
        var goals = DailyGoalsUIController.Build(Box.At(32, 176, 1016, 128));
        dailyGoals = goals.Get<DailyGoalsUIController>()!;
        // The group acts on the bar and the lobby buttons together. The goals and the play button
        // are siblings of this object, so they stay visible and usable while the goals are
        // expanded.
        var barAndButtons = new SceneObject("Main") { coveredByGoals, bar, BuildLobbyButtons() };
        dailyGoals.ExpandedChanged += OnGoalsExpandedChanged;
        giftMilestoneLobbyCallout = GiftMilestoneLobbyCallout.Build();
        mainMenu = new("Lobby")
        {
            new Group { IgnoresBlocker = true },
            new MainMenu(),
            animator,
            new SceneObject(Path)
            {
                // Make the path as wide as the window.
                new Box
                {
                    // The anchors span the window from left to right, so the width of 0 below adds
                    // nothing to the window's width.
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
                barAndButtons,
                goals,
                play,
                RemoteBonusLevelButton.Build(Box.At(220, 1612, 640, RemoteBonusLevelButton.Height)),
            },
            // Anchor the callout of the next gift, the wallet, the no-ads button and the settings button to the edges of the
            // window.
            giftMilestoneLobbyCallout,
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
            levelList,
        };
        // Other methods read this flag to tell whether the lobby is shown, and skip rebuilding the
        // path or opening popups while it is false.
        mainMenu.Active = false;
    }

    /// <summary>The visible part of the lobby. This manager stays active while the lobby is hidden.</summary>
    public SceneObject mainMenu { get; }

    private void OnGoalsExpandedChanged(bool isExpanded)
    {
        const float FadeTime = 0.2f;
        var alpha = isExpanded ? 0 : 1;
        coveredByGoals.Interactable = !isExpanded;
        coveredByGoals.BlocksPointer = !isExpanded;
        // Ends a fade still running from the previous change, so that two tweens don't set Alpha
        // at once. If it was stopped halfway, Alpha differs from the target and a new fade starts;
        // if the target was already reached, none is needed.
        Tween.Kill(coveredByGoals);
        if (coveredByGoals.Alpha != alpha)
        {
            Tween.Fade(coveredByGoals, alpha, FadeTime, target: coveredByGoals, clock: Time.Unscaled);
        }
    }

    /// <summary>
    /// Restarts the entry animation from the first state, from which the flags lead on to the
    /// matching one. The stored LOGO value also serves RefreshLogo, which compares it with
    /// IsLogoShown and calls this again only when they differ.
    /// </summary>
    private void Appear(bool isFirst)
    {
        animator.CrossFade(APPEAR, 0);
        animator.Set(IS_INITIAL_LOAD, isFirst);
        animator.Set(LOGO, IsLogoShown);
    }
}
