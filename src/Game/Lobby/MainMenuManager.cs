namespace Lexora.UI;

/// <summary>The place to come home to, from which the player goes on to the next level.</summary>
public sealed class MainMenuManager : Component
{
    private readonly PlayButton playButton;

    public MainMenuManager()
    {
        var play = PlayButton.Build(Box.At(220, 1392, 640, 196));
        playButton = play.Get<PlayButton>()!;
        mainMenu = new("Lobby")
        {
            new Group { IgnoresBlocker = true },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                Button.Build(Box.At(936, 40, 112, 112), "", OnSettingButtonClicked, Coat.Porcelain, "gear"),
                play,
            },
        };
        mainMenu.Active = false;
    }

    /// <summary>All that is seen of the lobby. It comes and goes, and this manager stays.</summary>
    public SceneObject mainMenu { get; }

    public void Show()
    {
        mainMenu.Active = true;
        playButton.Initialize(LevelManager.CurrentLevelIndex(GameType.MainGame));
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Lobby, "");
    }

    public void Hide() => mainMenu.Active = false;

    public void OnSettingButtonClicked()
    {
        PopUpsManager.ShowPopUp(PopUpType.Settings);
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Settings, "");
    }
}
