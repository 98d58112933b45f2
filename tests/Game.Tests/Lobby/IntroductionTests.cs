namespace Lexora.Game.Tests.Lobby;

/// <summary>Tests how many new features the first levels introduce at once.</summary>
public sealed class IntroductionTests : IDisposable
{
    /// <summary>Popups that open at every won or hard level and introduce nothing.</summary>
    private static readonly Type[] Recurring = [typeof(LevelCompletePopup), typeof(HardModeSplashPopup)];

    private readonly TestFiles files = new();
    private readonly SortedDictionary<int, List<string>> shown = [];

    [Fact]
    public void Popups_introduce_something_new_at_most_every_second_level()
    {
        using var game = new TestGame(BootScene.Build()) { IsNewPlayer = true };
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
            while (TestGame.Level <= 16)
            {
                var level = TestGame.Level;
                game.Solve();
                game.WaitFor(() => TestGame.Level > level, "the end of the level");
                if (level >= 3)
                {
                    game.GoToLobby();
                    game.CloseLobbyPopups();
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
        Assert.All(shown.Values, popUps => Assert.True(popUps.Count <= 2, list));
        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    private void Record()
    {
        var popUp = PopUpsManager.CurrentPopUp!.GetType();
        if (TestGame.Level > 2 && !Recurring.Contains(popUp))
        {
            shown.TryAdd(TestGame.Level, []);
            shown[TestGame.Level].Add(popUp.Name);
        }
    }
}
