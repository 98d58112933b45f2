using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// The game that real windows are compared with. It has a manual clock and no window. The test code plays it, and the
/// real windows repeat every pointer movement.
/// </summary>
/// <param name="compare">
/// Waits until the windows have reached the same state. The argument is true while a tile is being dragged.
/// </param>
internal sealed class ReferenceGame(TestGame player, IReadOnlyList<GameWindow> windows, Action<bool> compare)
{
    private double lastWaitTime;

    /// <summary>Number of pointer movements since the last press.</summary>
    private int moves;

    /// <summary>Makes the real windows repeat every pointer movement from now on.</summary>
    public void StartMirroring() => player.Screen.PointerMoved += MirrorPointer;

    /// <summary>
    /// Waits until the real windows have caught up, because they run in real time and this game doesn't. Waits 30%
    /// longer than the time that was simulated since the last call, in case the machine is busy.
    /// </summary>
    public void WaitForWindows()
    {
        Thread.Sleep(TimeSpan.FromSeconds(1.3 * (player.Screen.Time.Seconds - lastWaitTime)));
        lastWaitTime = player.Screen.Time.Seconds;
        compare(false);
    }

    /// <summary>Wins the current level and continues to the next one.</summary>
    public void Win()
    {
        var number = TestGame.Level;
        player.Solve();
        player.WaitFor(() => TestGame.Level > number, $"the end of level {number}");
        ContinueToNextLevel();
    }

    /// <summary>Continues from a completed level to the next one, and closes the popups that the lobby opens.</summary>
    public void ContinueToNextLevel()
    {
        if (TestGame.Level >= ConfigController.Instance.GetConfig<GameplaySettings>().SkipLobbyUntilLevel)
        {
            player.GoToLobby();

            // Wait, because popups may open a little later in the real windows.
            player.Wait(3);
            player.CloseLobbyPopups();
        }

        player.GoToBoard();
    }

    private void MirrorPointer(Vector2 position, bool isDown)
    {
        if (!isDown)
        {
            moves = 0;
        }
        else if (moves++ == 0)
        {
            WaitForWindows();
        }

        foreach (var window in windows)
        {
            window.MoveMouse(position, isDown);
        }

        // Compare the windows once during each drag: at the second movement, because the drag has started by then.
        if (moves == 2)
        {
            compare(true);
        }
    }
}
