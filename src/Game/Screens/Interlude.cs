/*
 * Reacts to a won level with a sound and a light that sweeps over the board, then requests the
 * transition to the next screen. One PassingLight instance is both shown in the masked beam and
 * sampled to raise the rows, so the two stay in step. The component receives wins only while it is
 * enabled.
 */
namespace Lexora.App;

/// <summary>Leads on from a won level for as long as the game has no popup that does.</summary>
public sealed class Interlude : Component, IEventObserver<LevelCompletedEvent>
{
    private const float CelebrationTime = 1.2f;
    private const float Hop = 14;
    private const int FirstHints = 3;

    private readonly PassingLight light = new();

    public static SceneObject Build()
    {
        var interlude = new Interlude();
        return new("Interlude")
        {
            Box.Canvas(),
            new Group { Order = 1 },
            interlude,
            new SceneObject("Light") { GridController.Tray, new Mask { Corner = Bodies.Tray(Mode.Normal).Corner }, new SceneObject("Beam") { interlude.light } },
        };
    }

    public void OnNotify(LevelCompletedEvent won)
    {
        // An open popup is left to lead on by itself. This is checked once per win, so a popup
        // that opens later doesn't stop the celebration.
        if (PopUpsManager.PopUpOpen)
        {
            return;
        }

        if (won.gameType == GameType.MainGame && LevelManager.CurrentLevelIndex(GameType.MainGame) == 1)
        {
            HintsManager.Instance.SetHints(FirstHints, "TutorialGift");
        }

        var sound = LevelManager.Instance.GetCurrentLevelType() switch
        {
            LevelType.Emoji => "emoji_level_complete",
            LevelType.Color => "color_level_complete",
            _ => "level_complete_appear",
        };
        Celebrate(sound).Forget();
    }

    protected override void OnEnabled() => EventManager.Instance.Subscribe(this);

    protected override void OnDisabled() => EventManager.Instance.Unsubscribe(this);

    private async Task Celebrate(string sound)
    {
        AudioService.PlaySFX(sound);
        Tween.Run(this, CelebrationTime, Shine, Ease.InOut);
        // Ends before the tween does, by the cover time, so the transition is requested while the
        // light is still finishing its sweep.
        await Frame.Delay(CelebrationTime - TransitionScreen.CoverTime, Destruction);
        GameManager.Input.ReleaseAll();
        // The limit itself no longer skips the lobby: with a limit of 5, level 4 leads straight to
        // gameplay and level 5 to the main menu.
        var skipsLobby = SaveManager.CurrentLevel < ConfigController.Instance.GetConfig<GameplaySettings>().SkipLobbyUntilLevel;
        PlayButton.LevelToLoad = SaveManager.CurrentLevel;
        EventManager.Instance.Notify(new ScreenTransitionEvent(
            skipsLobby ? ScreenType.Gameplay : ScreenType.MainMenu, playAnimation: true));
    }

    /// <summary>The rows rise to the light.</summary>
    private void Shine(float way)
    {
        light.Way = way;
        var grid = WordManager.Instance.Grid;
        for (var row = 0; row < grid.VisibleRows; row++)
        {
            // Samples the light at the middle of the row: with 4 visible rows at 0.125, 0.375,
            // 0.625 and 0.875. The offset is replaced each time, not added to, so it doesn't build
            // up over the frames.
            grid.GetRow(row).Box.Offset = new(0, Hop * light.On((row + 0.5f) / grid.VisibleRows));
        }
    }
}
