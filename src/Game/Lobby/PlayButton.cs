namespace Lexora.UI;

/// <summary>The lobby's way into a level.</summary>
public sealed class PlayButton : Component
{
    private readonly LocallyAlphaNumericText levelText = new();

    /// <summary>The level that was last started here, until the button is shown again; 0 when none.</summary>
    public static int LevelToLoad { get; set; }

    /// <summary>Whether a start was decided on; until the button is shown again, nothing else can be started.</summary>
    public static bool LevelStartInProgress { get; set; }

    /// <summary>The level that the button names.</summary>
    public int Level { get; private set; }

    public static SceneObject Build(Box box)
    {
        var play = new PlayButton();
        var words = new SceneObject("Text") { Box.Square(0), new Label("", TextStyles.Button(Coat.Sun, 196)), play.levelText };
        var button = Button.Build(
            box, Coat.Sun, play.OnClick,
            new SceneObject("Level")
            {
                new Line { Text = words, Spacing = 28, Padding = new(40, 0, 40, 0) },
                new SceneObject("Icon") { Box.Square(92), new Picture("play", Coat.Sun.Text) },
                words,
            });
        button.Add(play);
        return button;
    }

    /// <summary>The one rule for whether a level may start now.</summary>
    public static bool CanStartLevel()
    {
        Log.Info($"[LevelOverFlow] CanStartLevel: {ScreenTransitionManager.CurrentScreen}");
        return !LevelStartInProgress && !PopUpsManager.PopUpOpen && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby;
    }

    public void Initialize(int level)
    {
        Level = level;
        levelText.SetTextByKeyInt(
            SaveManager.Instance.HasBoardState(level, GameType.MainGame) ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO, level);
    }

    public void OnClick()
    {
        if (CanStartLevel())
        {
            AdsManager.Instance.PlayButtonClicked(Level, _ => StartLevel());
        }
    }

    protected override void OnEnabled() => (LevelToLoad, LevelStartInProgress) = (0, false);

    private void StartLevel()
    {
        if (!CanStartLevel())
        {
            return;
        }

        (LevelStartInProgress, LevelToLoad) = (true, Level);
        GameManager.Instance.GameTypeSelected(GameType.MainGame);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }
}
