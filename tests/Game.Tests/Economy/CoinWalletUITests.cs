/*
 * Earns coins in one of five ways, performs one of four actions after a delay and then compares
 * the text of each wallet on the screen with the saved balance. Cases pairs the ways and actions,
 * and each pair runs through all Delays in the same game. Earn and Do therefore have to leave the
 * game in a state from which the next round can start, and each round ends on the board, where
 * Earn can solve a level. The game and the purchase helper come from ShopTest.
 */
namespace Lexora.Game.Tests.Economy;

/// <summary>
/// Tests that every wallet shows the full balance, whatever the player does right after earning coins.
/// </summary>
public sealed class CoinWalletUITests : ShopTest
{
    /// <summary>Seconds between earning the coins and the player's next action.</summary>
    private static readonly double[] Delays = [0, 0.3, 0.7, 1.2, 2];

    /// <summary>
    /// Five ways times four actions give 20 cases, each with five delays.
    /// </summary>
    public static TheoryData<string, string> Cases =>
        new(
            from earned in (string[])["bought", "free", "won", "doubled", "gift"]
            from next in (string[])["Escape", "Play", "shop", "language"]
            select (earned, next)
        );

    [Theory]
    [MemberData(nameof(Cases))]
    public void Every_coin_display_shows_the_full_balance_after_coins_were_earned(string earned, string next)
    {
        SaveManager.IsColorLevelSplashShown = true;
        GiveCoinsAtEveryLevel();
        game.EnableAds();
        foreach (var delay in Delays)
        {
            var before = SaveManager.Coins;
            Earn(earned);
            // The balance must grow at once, independent of any animation. Otherwise the wallets
            // would be compared with an old amount and pass without proof.
            Assert.True(SaveManager.Coins > before);
            game.Wait(delay);
            Do(next);
            game.Wait(1.5);
            // "gift" followed by "Escape" skips this check, while "gift" followed by "shop" does
            // not. The check in the main menu below applies to each pair.
            if (next is "Play" or "shop" || earned is "bought" or "free")
            {
                // Wallets next to prices show the full balance immediately. Elsewhere, coins from an unopened gift may
                // still be missing.
                AssertWalletsShowBalance();
            }

            game.GoTo(ScreenType.MainMenu);
            game.CloseLobbyPopups();
            AssertWalletsShowBalance();
            game.GoToBoard();

            void AssertWalletsShowBalance()
            {
                var balances = game
                    .Screen.Stage.FindAll<CoinWalletUI>()
                    .Select(static wallet => wallet.Object.Find("Balance")!.Get<Label>()!.Text)
                    .ToList();
                // TrueForAll is true for an empty list, so the count makes sure that a wallet was
                // found. The balance is formatted like the label before the comparison.
                Assert.True(
                    balances.Count > 0
                        && balances.TrueForAll(static balance => balance == Locally.Number(SaveManager.Coins)),
                    $"Wallets show {string.Join(" and ", balances)} instead of {SaveManager.Coins}: "
                        + $"{next} {delay} s after the coins were earned"
                );
            }
        }
    }

    /// <summary>
    /// Gives each of the levels 1 to 50 a milestone with a reward of 150 coins. The two lists
    /// belong together through the milestone number, so both are built from the same levels.
    /// Without this, a win in "won", "doubled" or "gift" might bring no coins.
    /// </summary>
    private static void GiveCoinsAtEveryLevel()
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().giftLevelMilestone = 1;
        var levels = Enumerable.Range(1, 50).ToList();
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones =
        [
            .. levels.Select(static level => new GiftMilestoneConfig
            {
                milestoneId = level,
                isActive = true,
                level = level,
            }),
        ];
        ConfigController.Instance.GetConfig<GiftMilestoneRewardsCollection>().rewards =
        [
            .. levels.Select(static level => new GiftMilestoneRewardsConfig
            {
                milestoneID = level,
                rewards = [new(RewardType.Coins, 150)],
            }),
        ];
    }

    private void Earn(string how)
    {
        switch (how)
        {
            case "bought":
                game.GoTo(ScreenType.MainMenu);
                game.CloseLobbyPopups();
                Order("$0.99", "Buy for $0.99", isQuick: true);
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSuccessPopup>(), "the success popup");
                break;
            case "free":
                game.GoTo(ScreenType.MainMenu);
                game.CloseLobbyPopups();
                // The free coins were already taken in the previous round, so the timer is reset
                // to offer them again.
                FreeCoinsController.Instance.ResetTimer();
                ShopRouter.OpenShop();
                game.Wait(0.5);
                game.Tap("Free");
                game.WatchAd();
                break;
            // "won", "doubled" and "gift" share the solved level. "doubled" collects through an
            // ad, and "gift" collects normally but then goes on to the lobby.
            default:
                game.Solve();
                game.WaitForPopup();
                game.Tap(how == "doubled" ? "Collect ×2" : "Collect");
                if (how == "doubled")
                {
                    game.WatchAd();
                }
                else if (how == "gift")
                {
                    game.GoToLobby();
                }

                break;
        }
    }

    private void Do(string next)
    {
        switch (next)
        {
            case "Escape":
                // Several quick presses close whatever is open one after another, possibly while
                // coins are still on their way.
                for (var press = 0; press < 4; press++)
                {
                    game.Screen.PressBack();
                    game.Wait(0.1);
                }

                break;
            case "Play":
                game.GoToBoard();
                // Opens a popup over the board right away, so that the wallets are checked there
                // too.
                game.Open(PopUpType.OutOfEnergy);
                break;
            case "shop":
                ShopRouter.OpenShop();
                break;
            default:
                // Changes the language and returns to English, because later steps look for
                // buttons by English texts such as "Collect".
                Locally.ChangeSelectedLanguageId(Locally.SelectedLanguage == "en" ? "de" : "en");
                game.Wait(0.5);
                Locally.ChangeSelectedLanguageId("en");
                break;
        }
    }
}
