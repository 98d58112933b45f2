using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>A game without a window, which goes ahead. Several windows do what its hand does.</summary>
/// <param name="compare">Looks whether the windows have come as far; told whether the hand is carrying something.</param>
internal sealed class ReferenceGame(PlayedGame player, IReadOnlyList<GameWindow> windows, Action<bool> compare)
{
    private double time;
    private int moves;

    /// <summary>From now on the windows follow.</summary>
    public void StartMirroring() => player.Screen.PointerMoved += MirrorPointer;

    /// <summary>The twin has run ahead in its own time; the real game needs as long, and a little more on a busy machine.</summary>
    public void WaitForWindows()
    {
        Thread.Sleep(TimeSpan.FromSeconds(1.3 * (player.Screen.Time.Seconds - time)));
        time = player.Screen.Time.Seconds;
        compare(false);
    }

    /// <summary>Wins the level at hand, and goes on.</summary>
    public void Win()
    {
        var number = PlayedGame.Level;
        player.Solve();
        player.WaitFor(() => PlayedGame.Level > number, $"the end of level {number}");
        ContinueToNextLevel();
    }

    /// <summary>Goes on from a level that is won to the next, and answers what the lobby opens by itself after a while, to the windows a little later.</summary>
    public void ContinueToNextLevel()
    {
        if (PlayedGame.Level >= ConfigController.Instance.GetConfig<GameplaySettings>().SkipLobbyUntilLevel)
        {
            player.GoToLobby();
            player.Wait(3);
            player.AnswerLobby();
        }

        player.GoToBoard();
    }

    private void MirrorPointer(Vector2 place, bool isDown)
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
            window.MoveMouse(place, isDown);
        }

        if (moves == 2)
        {
            compare(true);
        }
    }
}
