using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// Watches the ads that only one segment of players gets, in a real window: an ad break, a banner in the lobby, and an
/// ad after Play. A link selects the segment.
/// </summary>
internal static class AdSegment
{
    private const string Link = $"{LinkScheme.Name}://debugTools?segment=adverts";

    /// <summary>
    /// A main level at which the segment's players get all three kinds of ads, and which has no bonus level.
    /// </summary>
    private const int Level = 12;

    /// <summary>The minimum time between two ads in seconds, with a small margin.</summary>
    private const double AdCooldown = 32;

    public static void Run(string program, string pictures, string language)
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(MediationSettings), """{ "latency": [0.1, 0.1], "fillRate": 1 }""");
        using var session = new ReturningPlayer(program, pictures, language, Level, link: Link);
        var player = session.Player;
        player.ButtonPressDelay = 1;
        player.GoToBoard();
        player.Wait(AdCooldown);
        while (!PopUpsManager.IsOpen<AdBreakPopup>() && SimulatedPlayer.GoodMove is { } move)
        {
            player.Drag(move.Word.SequenceIndex, move.Target.SequenceIndex);
            player.Rest();
        }

        WatchAd(session, AdsManager.AD_BREAK_INT_AD_PLACEMENT, language);
        session.Tap<PauseButton>();
        player.WaitForPopup();
        player.Tap(Locally.GetLocal(LexoraKeys.HOME));
        player.GoToLobby();
        player.CloseLobbyPopups();
        player.Wait(AdCooldown);
        session.Save($"{language}-banner");
        session.Window.WaitForLog("[BannerAdsManager] Banner ad shown");
        session.Tap<PlayButton>();
        WatchAd(session, AdsManager.PLAY_BUTTON_INT_AD_PLACEMENT, language);
        player.GoToBoard();
        session.Save($"{language}-board");
    }

    private static void WatchAd(ReturningPlayer session, string placement, string language)
    {
        session.Player.WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the ad");
        session.Save($"{language}-{placement}");
        session.Window.WaitForLog($"Sending ad started event for Interstitial with placement {placement}");
        session.Player.WatchAd();
    }
}
