using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>What most players are spared, met in a real window that was opened with a link: a break, a banner in the lobby, an advert after Play.</summary>
internal static class AdSegment
{
    private const string Link = $"{LinkScheme.Name}://debugTools?segment=adverts";

    /// <summary>The main game's level: it has all of them, and no small game comes first.</summary>
    private const int Level = 12;

    /// <summary>Seconds after which an advert may come, and a little more.</summary>
    private const double AdCooldown = 32;

    public static void Run(string program, string pictures, string language)
    {
        using var files = new OwnFiles();
        files.LayOver(typeof(MediationSettings), """{ "latency": [0.1, 0.1], "fillRate": 1 }""");
        using var known = new ReturningPlayer(program, pictures, language, Level, link: Link);
        var player = known.Player;
        player.Calm = 1;
        player.GoToBoard();
        player.Wait(AdCooldown);
        while (!PopUpsManager.IsOpen<AdBreakPopup>() && ClumsyHand.GoodMove is var (word, target))
        {
            player.Drag(word.SequenceIndex, target.SequenceIndex);
            player.Rest();
        }

        WatchAd(known, AdsManager.AD_BREAK_INT_AD_PLACEMENT, language);
        known.Tap<PauseButton>();
        player.WaitForPopup();
        player.Tap(Locally.GetLocal(LexoraKeys.HOME));
        player.GoToLobby();
        player.AnswerLobby();
        player.Wait(AdCooldown);
        known.Save($"{language}-banner");
        known.Window.WaitForLog("[BannerAdsManager] Banner ad shown");
        known.Tap<PlayButton>();
        WatchAd(known, AdsManager.PLAY_BUTTON_INT_AD_PLACEMENT, language);
        player.GoToBoard();
        known.Save($"{language}-board");
    }

    private static void WatchAd(ReturningPlayer known, string placement, string language)
    {
        known.Player.WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the advert");
        known.Save($"{language}-{placement}");
        known.Window.WaitForLog($"Sending ad started event for Interstitial with placement {placement}");
        known.Player.WatchAdvert();
    }
}
