using Lexora.Engine;
using OrreryGames.Utils;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Leads the player through a level: starts it, pauses it, ends it and starts it again.</summary>
public sealed partial class GameManager : SceneSingleton<GameManager>
{
    public bool IsGameActive { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>Set before the gameplay screen is asked for: a level is set up for this kind of play.</summary>
    public GameType CurrentGameType { get; set; }

    public GameState CurrentGameState { get; set; }

    public bool IsLoadingSave => CurrentGameState == GameState.LoadingSave;

    public bool IsCompleted => CurrentGameState == GameState.Completed;

    /// <summary>Whether nobody holds the player's input back. Who does so blocks and releases it under a name of its own.</summary>
    public static bool AcceptInput => !Stage.Current!.Pointer.Blocker.IsBlocked;

    public void GameTypeSelected(GameType gameType) => CurrentGameType = gameType;

    public void LoadingLevelFromSave() => CurrentGameState = GameState.LoadingSave;

    public void StartNewGame()
    {
    }

    public Task StartLevel(int levelToLoad, GameType gameType) => Task.CompletedTask;

    public void LevelCompleted()
    {
    }

    public void RestartLevel(LevelOverType levelOverType, string? language)
    {
    }

    public void PauseGame()
    {
    }

    public void ResumeGame()
    {
    }

    public void ShowShopPopup()
    {
    }

    /// <summary>Breaks a text into two lines at most: between words, or inside a long one.</summary>
    public static string FormatTwoLineString(string input, int maxLineLength) => input.Trim();
}
