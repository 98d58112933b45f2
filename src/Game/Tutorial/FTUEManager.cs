namespace Lexora.FTUE;

/// <summary>Teaches new players the game.</summary>
public sealed class FTUEManager : SceneSingleton<FTUEManager>
{
    /// <summary>Whether the game does without its first lessons.</summary>
    public bool skipFTUE = true;
}
