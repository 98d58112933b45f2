using Lexora.Configs;
using Lexora.Managers;

namespace Lexora.Gameplay;

/// <content>The boards in play, one for each kind of play.</content>
public partial class SaveManager
{
    public BoardState GetBoardState(GameType gameType) => gameType switch
    {
        GameType.DailyChallenge => Save.DailyChallengeBoardState,
        GameType.SeasonEvent => Save.SeasonEventBoardState,
        _ => Save.BoardState,
    };

    /// <summary>Keeps a board, or none.</summary>
    public void SaveBoardState(BoardState? boardState, GameType gameType)
    {
        if (!Enabled)
        {
            return;
        }

        switch (gameType)
        {
            case GameType.DailyChallenge:
                Save.DailyChallengeBoardState = boardState;
                break;
            case GameType.SeasonEvent:
                Save.SeasonEventBoardState = boardState;
                break;
            default:
                Save.BoardState = boardState;
                break;
        }
    }

    /// <summary>Forgets the level in play and what was counted in it.</summary>
    public void ClearLevelProgress(GameType gameType)
    {
        SaveBoardState(null, gameType);
        Save.ResetLevelStatistics(gameType);
    }
}
