/*
 * Checks that the coin balances on screen agree with the saved balance after coins were earned and
 * the player goes on to something else. Each case pairs one way to earn with one next action, and
 * the same running game plays that pair once for each delay in Moments. A round earns, waits,
 * acts, waits again and compares where there is something to compare. It then compares in the main
 * menu and ends on the board, where the next round can solve a level.
 */
namespace Lexora.Game.Tests.Economy;

/// <summary>Whatever the player does in the moments after coins were earned, every counter shows what is there.</summary>
public sealed class CounterTests : ShopTest
{
    private static readonly double[] Moments = [0, 0.3, 0.7, 1.2, 2];

    /// <summary>
    /// Five ways to earn times four actions give 20 cases. "won" and "language" have no branch of
    /// their own: Earn and Do handle them in their default branches, as they would a misspelled
    /// name.
    /// </summary>
    public static TheoryData<string, string> Cases =>
        new(
            from earned in (string[])["bought", "free", "won", "doubled", "gift"]
            from next in (string[])["Escape", "Play", "shop", "language"]
            select (earned, next)
        );

    [Theory]
    [MemberData(nameof(Cases))]
    public void Counters_show_what_the_player_has(string earned, string next)
    {
        SaveManager.IsColorLevelSplashShown = true;
        GiveCoinsAtEveryLevel();
        game.BringAdverts();
        foreach (var moment in Moments)
        {
            var before = SaveManager.Coins;
            Earn(earned);
            // The saved balance must have grown by the time Earn returns; otherwise counters that
            // never changed would pass the comparison.
            Assert.True(SaveManager.Coins > before);
            game.Wait(moment);
            Do(next);
            game.Wait(1.5);
            // For example, "won" with "Escape" is compared only in the main menu, but "bought"
            // with "Escape" is compared here as well.
            if (next is "Play" or "shop" || earned is "bought" or "free")
            {
                // There are prices beside them, or no gift is still to be opened.
                Compare();
            }

            game.GoTo(ScreenType.MainMenu);
            game.AnswerLobby();
            Compare();
            game.GoToBoard();

            void Compare()
            {
                var counters = game
                    .Screen.Stage.FindAll<CoinWalletUI>()
                    .Select(static counter => counter.Object.Find("Balance")!.Get<Label>()!.Text)
                    .ToList();
                // TrueForAll is true for an empty list, so the count has to be checked too.
                Assert.True(
                    counters.Count > 0
                        && counters.TrueForAll(static counter => counter == Locally.Number(SaveManager.Coins)),
                    $"{next}, {moment} s later: {string.Join(" and ", counters)} for {SaveManager.Coins}"
                );
            }
        }
    }

    /// <summary>
    /// Gives each level from 1 to 50 an active milestone with 150 coins. Milestone and rewards both
    /// carry the level's number as their ID.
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
                game.AnswerLobby();
                Order("$0.99", "Buy for $0.99", isQuick: true);
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSuccessPopup>(), "the thanks");
                break;
            case "free":
                game.GoTo(ScreenType.MainMenu);
                game.AnswerLobby();
                // Each round claims the free coins again in the same game, so the timer is reset
                // every time.
                FreeCoinsController.Instance.ResetTimer();
                ShopRouter.OpenShop();
                game.Wait(0.5);
                game.Tap("Free");
                game.WatchAdvert();
                break;
            default:
                game.Solve();
                game.WaitFor(
                    static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { InputEnabled: true },
                    "the card"
                );
                game.Wait(0.1);
                game.Tap("Collect");
                if (how == "doubled")
                {
                    game.Tap("Collect ×2");
                    game.WatchAdvert();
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
                for (var press = 0; press < 4; press++)
                {
                    game.Screen.PressBack();
                    game.Wait(0.1);
                }

                break;
            case "Play":
                game.GoToBoard();
                game.Open(PopUpType.OutOfEnergy);
                break;
            case "shop":
                ShopRouter.OpenShop();
                break;
            default:
                // Ends in English whatever was selected: "en" goes to "de" and back, any other
                // language goes straight to "en".
                Locally.ChangeSelectedLanguageId(Locally.SelectedLanguage == "en" ? "de" : "en");
                game.Wait(0.5);
                Locally.ChangeSelectedLanguageId("en");
                break;
        }
    }
}
