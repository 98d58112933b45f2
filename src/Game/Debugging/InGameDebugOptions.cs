/*
 * Offers shortcuts for the level being played, each of which hands its work to a manager or a
 * component on the stage. Those that act on the game set HidesPanel, while the test button at the
 * end has an empty callback and leaves it unset.
 */
namespace Lexora.Services;

/// <summary>Debug options for the current level.</summary>
public sealed class InGameDebugOptions : IDebugOptions
{
    private const string Level = "Level";

    /// <summary>
    /// Targets are looked up on click, not when the list is built. Auto Solve does nothing if the
    /// stage has no AutoSolver, but it needs a current stage.
    /// </summary>
    public IEnumerable<DebugOption> Options =>
        [
            new DebugAction(Level, "Complete Level", 2, static () => GameManager.Instance.LevelCompleted())
            {
                HidesPanel = true,
            },
            new DebugAction(Level, "Auto Solve", 2, static () =>
                Stage.Current!.FindAll<AutoSolver>().FirstOrDefault()?.StartAutoSolve()
            )
            {
                HidesPanel = true,
            },
            new DebugAction(Level, "Reveal All Categories", 2, static () =>
                CategoryManager.Instance.DebugRevealAllCategoriesWithoutCompletion()
            )
            {
                HidesPanel = true,
            },
            new DebugAction(Level, "Consume Energy", 2, static () => EnergyManager.Instance.Test_RunOutOfEnergy())
            {
                HidesPanel = true,
            },
            new DebugAction(Level, "Do Nothing - Just Test button", 4, static () => { }),
        ];
}
