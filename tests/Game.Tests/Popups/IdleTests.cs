/*
 * Takes one game through the popup states in PopUpCatalog and notes each popup after which the
 * game does not come to rest. Names are gathered in a list instead of being asserted one by one,
 * so a single run reports all of them.
 */
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Popups;

public sealed class IdleTests : IDisposable
{
    private readonly TestFiles files = new();

    [Fact]
    public void Game_renders_no_frames_three_seconds_after_any_popup_has_closed()
    {
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        DailyChallengeManager.Instance.IsSplashShown = true;
        var busy = new List<string>();
        foreach (var states in PopUpCatalog.States)
        {
            PopUpCatalog.GoThrough(game, [states], static () => { });
            // The name is read before Close, because CurrentPopUp may be gone or another popup
            // afterwards.
            var popUp = PopUpsManager.CurrentPopUp!.Object.Name;
            PopUpsManager.CurrentPopUp.Close();
            game.Wait(0.5);
            PopUpCatalog.CloseEverything(game);
            game.Wait(2);
            if (!game.IsAtRest())
            {
                busy.Add(popUp);
            }
        }

        Assert.True(busy.Count == 0, $"The game is still rendering after {string.Join(", ", busy)}");
    }

    public void Dispose()
    {
        files.Dispose();

        // Restore the default settings for other tests.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }
}
