namespace Lexora.Managers;

/// <content>The way from one level to the next.</content>
public sealed partial class GameManager
{
    private const int TutorialLevel = 1;

    public void OnNotify(LevelSelectedEvent selected) => StartLevel(selected.levelIndex, selected.gameType).Forget();

    /// <summary>The board has come to rest.</summary>
    public void OnNotify(LevelStartedEvent started)
    {
        if (IsLoadingSave || IsCompleted)
        {
            CurrentGameState = GameState.Normal;
        }
    }

    /// <summary>The last reveals can be watched, nothing more.</summary>
    public void OnNotify(AllCategoriesFoundEvent found) => Input.Block(nameof(GameManager));

    public void OnNotify(CategoryRevealedEvent revealed)
    {
        Log.Info(
            $"[GameManager] CategoryRevealedEvent: {revealed.categoryName},  remainingCategories: {revealed.remainingCategories}"
        );
        if (revealed.remainingCategories == 0)
        {
            LevelCompleted();
        }
    }

    public void OnNotify(LevelRestartEvent restart)
    {
        // A change of the language may end only after the last move, whose rows may still light up.
        if (IsGameActive && !IsCompleted && !CategoryManager.Instance.AllCategoriesFound)
        {
            RestartLevel(restart.levelOverType, restart.language);
        }
        else
        {
            Log.Warning("[GameManager] There is no level to restart");
        }
    }

    public void OnNotify(ScreenTransitionEvent transition) => IsGameActive &= transition.screen == ScreenType.Gameplay;

    /// <summary>The player is told, and comes back to where another level can be chosen.</summary>
    public void OnNotify(LevelErrorEvent error)
    {
        if (
            PopUpsManager.ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LexoraKeys.LEVEL_UNREADABLE, LexoraKeys.HOME) is
            { } message
        )
        {
            message.OnClosed += static _ => GoHome();
        }
        else
        {
            GoHome();
        }

        static void GoHome() =>
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
    }

    public void StartNewGame()
    {
        IsGameActive = true;
        IsPaused = false;
        SetTimeScale();
        Input.ReleaseAll();
        CurrentGameState = GameState.Normal;
    }

    public async Task StartLevel(int levelToLoad, GameType gameType)
    {
        StartNewGame();

        // What is opened before the board has come would lie over whatever that begins with, if only the card of a win that is still to be shown.
        Input.Block(nameof(StartLevel));
        var isLoaded = await LevelManager.Instance.LoadLevel(levelToLoad, gameType);
        if (!isLoaded || !CategoryManager.Instance.AllCategoriesFound)
        {
            Input.Release(nameof(StartLevel));
        }

        if (isLoaded)
        {
            var difficulty = LevelManager.Instance.GetCurrentLevelDifficulty();
            AudioService.Instance.PlayMusic(AudioService.GetMusicNameForDifficulty(difficulty), fadeInDuration: 1);
        }
    }

    /// <summary>The level is won. Its number is still the current one while the popup opens.</summary>
    public void LevelCompleted()
    {
        if (IsCompleted)
        {
            return;
        }

        Input.Block(nameof(GameManager));
        CurrentGameState = GameState.Completed;
        if (PopUpsManager.IsOpen(PopUpType.Pause, out var settings))
        {
            Log.Info("[GameManager] LevelCompleted: SettingsPopup is open, closing it");
            settings!.Close();
        }

        var isTutorial =
            !FTUEManager.Instance.skipFTUE
            && CurrentGameType == GameType.MainGame
            && LevelManager.CurrentLevelIndex(CurrentGameType) == TutorialLevel;
        if (PopUpsManager.ShowPopUp(isTutorial ? PopUpType.TutorialComplete : PopUpType.LevelComplete) != null)
        {
            // The popup covers the board, and must itself be touched.
            Input.ReleaseAll();
        }

        EventManager.Instance.Notify(new LevelCompletedEvent(CurrentGameType));
    }

    /// <param name="levelOverType">Why the attempt ends.</param>
    /// <param name="language">The language of the attempt, when it is restarted for a new one.</param>
    public void RestartLevel(LevelOverType levelOverType, string? language)
    {
        LevelManager.Instance.LevelRestarted(levelOverType, CurrentGameType, language);
        AdsManager.Instance.RestartButtonClicked(_ => StartNextAttempt().Forget());
    }

    private Task StartNextAttempt()
    {
        SaveManager.TotalAttempts++;
        Numbers.SendUserProperty(UserPropertyKeys.LevelAttemptsTotal, SaveManager.TotalAttempts);
        SaveManager.WinStreak = 0;
        LevelManager.Instance.AdvanceSequence(CurrentGameType);
        WordManager.Instance.Grid.FadeOutTiles();
        return StartLevel(GameMode.Current.LevelInPlay, CurrentGameType);
    }
}
