namespace Lexora.Managers;

/// <content>The board in the log, for those who work on the game.</content>
public sealed partial class WordManager
{
    /// <summary>Writes down the board as the rules know it, and as its tiles show it.</summary>
    public void DebugDumpBoard()
    {
        Log.Info($"[BoardModel] Manual dump:{BoardText.Dump(BoardModel)}");
        Log.Info($"[WordManager] Live tiles:{BoardText.Dump(this)}");
    }
}
