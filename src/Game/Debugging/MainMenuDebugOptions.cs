/*
 * Lets a tester pick a level number and start it, change hint settings, grant hints and try
 * localization or the rating request. The stepper writes the number to LevelNumber, which
 * StartLevel reads when its button is clicked, so the choice lives as long as this object.
 */
namespace Lexora.Services;

/// <summary>Debug options in the lobby, for example to start any level.</summary>
public sealed class MainMenuDebugOptions : IDebugOptions
{
    private const string Level = "Level";
    private const int LastLevel = 2000;

    /// <summary>
    /// Ad availability is checked while the list is built, so "Hints per Advert" is left out if no
    /// rewarded ad is available then.
    /// </summary>
    public IEnumerable<DebugOption> Options =>
        [
            new DebugField(Level, "Level Number", 10, () =>
                Stepper.Build(Box.Sized(320, 72), 1, LastLevel, LevelNumber, number => LevelNumber = number)
            ),
            new DebugField(Level, "Hint Behaviour", 12, static () =>
                BuildTappableText(new HintBehaviourConfigsUpdater())
            ),
            .. AdsManager.Instance.IsHintRewardedAdAvailable
                ?
                [
                    new DebugField(Level, "Hints per Advert", 12, static () =>
                        BuildTappableText(new HintRewardConfigUpdater())
                    ),
                ]
                : (DebugOption[])[],
            new DebugAction(Level, "Open Level Selector", 9, static () =>
                Stage.Current!.FindAll<MainMenuManager>().FirstOrDefault()?.LoadLevelSelectScreen()
            )
            {
                HidesPanel = true,
            },
            new DebugAction(Level, "Give Hints", 10, GiveHints),
            new DebugAction(Level, "Get locally", 10, TestLocalization),
            new DebugAction(Level, "Start Level", 11, StartLevel) { HidesPanel = true },
            new DebugAction("Rating", "Request Rating", 11, RequestRating) { HidesPanel = true },
        ];

    /// <summary>
    /// Kept within 1 and LastLevel: 0 becomes 1 and 2500 becomes 2000.
    /// </summary>
    public int LevelNumber
    {
        get;
        set => field = Math.Clamp(value, 1, LastLevel);
    } = 1;

    private static SceneObject BuildTappableText(ConfigsUpdater updater)
    {
        var text = DebugField.Text("(x)");
        text.Add(updater);
        return text;
    }

    /// <summary>
    /// Reads the count back after granting, so the message shows the player's total and not the 100
    /// just added.
    /// </summary>
    private static void GiveHints()
    {
        HintsManager.Instance.GainHints(100, "Debug", sourceId: null);
        DebugService.ShowMessage($"Hints: {SaveManager.Hints}");
    }

    private static void TestLocalization() =>
        DebugService.ShowMessage(
            $"Is key exist: {Locally.IsKeyExist(LocallyKeys.PLAY)}. Value: {Locally.GetLocal(LocallyKeys.PLAY)}"
        );

    private static void RequestRating() =>
        InAppRating.AskReview(
            static () => Log.Info("Rating requested"),
            static () => Log.Info("Rating request failed")
        );

    /// <summary>
    /// Both the play button and the level manager receive the number before the transition is
    /// announced, so that observers of the event find the chosen level.
    /// </summary>
    private void StartLevel()
    {
        PlayButton.LevelToLoad = LevelNumber;
        LevelManager.Instance.SetLevelIndex(GameType.MainGame, LevelNumber);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }
}
