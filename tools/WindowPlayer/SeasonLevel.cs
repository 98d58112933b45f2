namespace Lexora.WindowPlayer;

/// <summary>Wins the first level of a season event in a real window, starting in the lobby.</summary>
internal static class SeasonLevel
{
    /// <summary>A main level at which season events are unlocked.</summary>
    private const int Unlocked = 18;

    /// <param name="days">Number of days by which the game's calendar is set forward, to select an event.</param>
    /// <returns>A message for the console.</returns>
    public static string Win(string program, string pictures, string language, int days)
    {
        using var session = new ReturningPlayer(program, pictures, language, Unlocked, days);
        return $"Won the first level of {Win(session, language)}";
    }

    /// <returns>The prefix of the screenshots' file names, with the language and the event's ID.</returns>
    public static string Win(ReturningPlayer session, string language)
    {
        var player = session.Player;
        player.GoToLobby();
        player.CloseLobbyPopups();
        var name = $"season-{language}-{SeasonEventManager.Instance.EventId}";
        session.Tap<SeasonEventLobbyView>();
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is SeasonHowToPlayPopUp { InputEnabled: true },
            "the event's introduction"
        );
        player.Wait(1);
        session.Tap(PopUpsManager.CurrentPopUp!.Object.Find<Button>()!);
        player.WaitFor(static () => !PopUpsManager.IsOpen<SeasonHowToPlayPopUp>(), "the event's window");
        player.Wait(1);
        player.Tap(Locally.GetLocal(LocallyKeys.LEVEL_NO).Replace("{X}", "1", StringComparison.Ordinal));
        player.WaitFor(
            static () =>
                GameMode.Current is SeasonEventMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the event's level"
        );
        player.Wait(3);
        player.ClosePopupsUntil(static () => !PopUpsManager.PopUpOpen, "the board");
        session.Save($"{name}-board");
        player.Solve();
        player.WaitFor(static () => SaveManager.SeasonEvent!.completedLevels == 1, "the win");
        session.Save($"{name}-won");
        return name;
    }
}
