namespace Lexora.WindowPlayer;

/// <summary>The first level of the season event, won from the lobby in a real window.</summary>
internal static class SeasonLevel
{
    /// <summary>The main game's level at which the event is open.</summary>
    private const int Unlocked = 18;

    /// <summary>Gives a sentence about it.</summary>
    /// <param name="days">How far ahead the calendar is, by which the event is chosen.</param>
    public static string Win(string program, string pictures, string language, int days)
    {
        using var known = new ReturningPlayer(program, pictures, language, Unlocked, days);
        return $"{Win(known, language)}: the first level was won in the real window with the mouse";
    }

    /// <summary>Gives the name of the event.</summary>
    public static string Win(ReturningPlayer known, string language)
    {
        var player = known.Player;
        player.GoToLobby();
        player.AnswerLobby();
        var name = $"season-{language}-{SeasonEventManager.Instance.EventId}";
        known.Tap<SeasonEventLobbyView>();
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is SeasonHowToPlayPopUp { InputEnabled: true },
            "how it works"
        );
        player.Wait(1);
        known.Tap(PopUpsManager.CurrentPopUp!.Object.Find<Button>()!);
        player.WaitFor(static () => !PopUpsManager.IsOpen<SeasonHowToPlayPopUp>(), "the event's window");
        player.Wait(1);
        player.Tap(Locally.GetLocal(LocallyKeys.LEVEL_NO).Replace("{X}", "1", StringComparison.Ordinal));
        player.WaitFor(
            static () =>
                GameMode.Current is SeasonEventMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the event's level"
        );
        player.Wait(3);
        player.AnswerUntil(static () => !PopUpsManager.PopUpOpen, "the board");
        known.Save($"{name}-board");
        player.Solve();
        player.WaitFor(static () => SaveManager.SeasonEvent!.completedLevels == 1, "the win");
        known.Save($"{name}-won");
        return name;
    }
}
