using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Leads the player from one level to the next.</summary>
public sealed partial class GameManager : SceneSingleton<GameManager>
{
    public GameType CurrentGameType { get; set; }

    public GameState CurrentGameState { get; set; }
}
