namespace Lexora.Managers;

/// <content>Starts, completes and restarts levels.</content>
public sealed partial class GameManager
{
    private const int TutorialLevel = 1;

    public void OnNotify(LevelSelectedEvent selected) => StartLevel(selected.levelIndex, selected.gameType).Forget();

    /// <summary>Returns to the normal game state once the board is ready.</summary>
    public void OnNotify(LevelStartedEvent started)
    {
        if (IsLoadingSave || IsCompleted)
        {
            CurrentGameState = GameState.Normal;
        }
    }

    /// <summary>Blocks input while the last rows are revealed.</summary>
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
        // Don't restart a level that is already won. The request can arrive while its last rows are still being
        // revealed, for example after the player has changed the language.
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

    /// <summary>Shows an error message and returns to the lobby.</summary>
    public void OnNotify(LevelErrorEvent error)
    {
        if (
            PopUpsManager.ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LexoraKeys.LEVEL_UNREADABLE, LexoraKeys.HOME) is
            { } popUp
        )
        {
            popUp.OnClosed += static _ => GoHome();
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

        // Block input until the board is loaded. Otherwise the player could open a popup on top of those that the level
        // starts with.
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

    /// <summary>
    /// Completes the level and opens the win popup. The player's level number increases only afterwards.
    /// </summary>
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
            // The player must be able to use the popup, which covers the board anyway, so allow all input again.
            Input.ReleaseAll();
        }

        EventManager.Instance.Notify(new LevelCompletedEvent(CurrentGameType));
    }

    /// <summary>Ends the attempt and starts the next one.</summary>
    /// <param name="levelOverType">The reason for the end of the attempt.</param>
    /// <param name="language">The attempt's language if the level restarts because the player changed it.</param>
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
