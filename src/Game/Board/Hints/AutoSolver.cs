using Lexora.Engine;

namespace Lexora.Managers;

/// <summary>Plays the level by itself, for those who test the game.</summary>
public sealed partial class AutoSolver : Component
{
    public void StartAutoSolve()
    {
    }

    public void StopAutoSolve()
    {
    }
}
