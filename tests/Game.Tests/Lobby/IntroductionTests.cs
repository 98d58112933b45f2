namespace Lexora.Game.Tests.Lobby;

/// <summary>Tests how many popups open during the first levels, and when they open.</summary>
public sealed class IntroductionTests : IDisposable
{
    /// <summary>The last level that is tested. The levels up to here introduce all common features.</summary>
    private const int LastLevel = 23;

    /// <summary>
    /// Max seconds from the arrival in the lobby to its first popup. Players who see no popup by then click Play.
    /// </summary>
    private const double MaxDelay = 2;

    /// <summary>Popups that open at every won or hard level and introduce nothing.</summary>
    private static readonly Type[] Recurring = [typeof(LevelCompletePopup), typeof(HardModeSplashPopup)];

    private readonly TestFiles files = new();
    private readonly SortedDictionary<int, List<string>> shown = [];

    /// <summary>The time at which the lobby appeared, or null if a popup has opened since.</summary>
    private double? lobbyShownAt;

    [Fact]
    public void New_features_are_introduced_at_most_every_second_level()
    {
        using var game = new TestGame(BootScene.Build()) { IsNewPlayer = true };
        var delays = new Dictionary<string, double>();
        game.ClosePopupsUntil(
            static () =>
                Stage.Current!.SceneName == "Gameplay"
                && WordManager.Instance.visibleWords.Count > 0
                && GameManager.AcceptInput,
            "the first board"
        );
        game.PlayTutorial();
        game.GoToBoard();
        PopUpsManager.OnPopupShow += Record;
        try
        {
            while (TestGame.Level <= LastLevel)
            {
                var level = TestGame.Level;
                game.Solve();
                game.WaitFor(() => TestGame.Level > level, "the end of the level");
                if (level >= 3)
                {
                    game.GoToLobby();
                    lobbyShownAt = game.Screen.Time.Seconds;
                    game.CloseLobbyPopups();
                    lobbyShownAt = null;
                }

                game.GoToBoard();
            }
        }
        finally
        {
            PopUpsManager.OnPopupShow -= Record;
        }

        var list = string.Join('\n', shown.Select(static level => $"{level.Key}: {string.Join(", ", level.Value)}"));
        Assert.All(shown.Keys.Zip(shown.Keys.Skip(1)), pair => Assert.True(pair.Second - pair.First > 1, list));

        // Each level may have at most two popups: one in the lobby and a tutorial on the board.
        Assert.All(shown.Values, popUps => Assert.True(popUps.Count <= 2, list));
        Assert.All(delays, static popUp => Assert.True(popUp.Value < MaxDelay, $"{popUp.Key}: {popUp.Value:0.0} s"));
        Assert.Empty(game.Errors);

        void Record()
        {
            var popUp = PopUpsManager.CurrentPopUp!.GetType();
            if (TestGame.Level > 2 && !Recurring.Contains(popUp))
            {
                shown.TryAdd(TestGame.Level, []);
                shown[TestGame.Level].Add(popUp.Name);
                if (lobbyShownAt is { } start)
                {
                    delays.Add($"{popUp.Name} at level {TestGame.Level}", game.Screen.Time.Seconds - start);
                    lobbyShownAt = null;
                }
            }
        }
    }

    public void Dispose() => files.Dispose();
}
