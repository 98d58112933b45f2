/*
 * Plays the game in child processes, kills them and checks in the next child that the save still
 * matches independently kept totals. The test method has two roles: the parent starts, checks and
 * kills children, while a child runs PlayUntilKilled. A child first compares the state left by its
 * predecessor, then repeats random steps and prints the step count after each. Parent and children
 * share the data folder, so progress, orders and totals carry over from one child to the next.
 */
using Lexora.Game.Tests.Analytics;
using Lexora.Game.Tests.Save;
using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Economy;

/// <summary>
/// Kills the game at random times during purchases, rewards, ads and spending, with and without a network. After the
/// next start, the player must have everything that was paid for or earned exactly once.
/// </summary>
public sealed class MoneyCrashTests : IDisposable
{
    /// <summary>
    /// FinishStep prints this prefix and the parent searches the child's output for it, so both
    /// must use the same text.
    /// </summary>
    private const string SavedStepsPrefix = "Child game kept ";
    /// <summary>
    /// Also identifies hint purchases among the coin transactions, so no other expense in these
    /// steps may cost exactly this much.
    /// </summary>
    private const int HintPrice = 400;
    private const int FirstLevel = 5;

    private readonly TestFiles files = new();
    private readonly Random random = TestRandom.Create();

    // Expected totals. They are saved in the same write as the player's progress, so both stay consistent after a
    // crash.
    private static int Earned
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int Spent
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int Packs
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int Wins
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int Hints
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int Steps
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }

    /// <summary>
    /// Holds one character for each reward that an ad has reported, so its length is the count. It
    /// is written separately from the save and can therefore lag behind it.
    /// </summary>
    private static string Rewards => Path.Combine(Files.DataFolder, "rewards");

    private static string Offline => Path.Combine(Files.DataFolder, "offline");

    [Fact]
    public void Everything_paid_for_or_earned_is_delivered_exactly_once_even_if_the_game_is_killed()
    {
        // The child is started with the name of this test and so arrives here too. Everything
        // below is the parent's work.
        if (ChildGame.IsChildProcess())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        // The last step count received from any child. It outlives the single child, because the
        // next one must find at least as many steps.
        var saved = 0;

        // On a slow machine, the first processes may be killed before they have saved anything. In this case, kill up
        // to eight more.
        for (var kills = ChildGame.GetKillCount(2); kills > (saved > 0 ? 0 : -8); kills--)
        {
            using var childGame = new ChildGame(
                GetType(),
                nameof(Everything_paid_for_or_earned_is_delivered_exactly_once_even_if_the_game_is_killed),
                random.Next()
            );
            var found = int.Parse(childGame.AssertStateIsValid());
            // More steps than reported are fine: a child may be killed after saving a step and
            // before printing it. Fewer would mean that saved progress was lost.
            Assert.True(found >= saved, $"Only {found} of {saved} saved steps are left after a kill");
            // The marker is created only after the state check, in about one of three runs, and
            // deleted after the kill. The next child therefore starts without it.
            if (random.Next(3) == 0)
            {
                File.Create(Offline).Dispose();
            }

            Thread.Sleep(random.Next(1000));
            childGame.Kill();
            File.Delete(Offline);
            // Reads all remaining output after the kill, so the last number printed wins. If the
            // child printed none, the previous value stays.
            while (childGame.ReadNumber(SavedStepsPrefix) is { } steps)
            {
                saved = steps;
            }
        }

        Assert.True(saved > 0, "No process saved anything before it was killed");
    }

    public void Dispose()
    {
        LevelServer.Close();
        files.Dispose();
    }

    private void PlayUntilKilled()
    {
        files.ReloadValues();
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }"""
        );
        files.OverrideSettings(typeof(LocalStoreSettings), """{ "delay": 0.02, "laterDelay": 2, "region": "US" }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "giftLevelMilestone": 0, "welcomeBackOffer": 0, "colorLevels": 0, "skipLobbyUntilLevel": 1000 }"""
        );
        LevelServer.Open(AnalyticsPlaythroughTests.SmallLevel);
        var game = new TestGame(BootScene.Build());
        // Must come before the game goes on: a purchase paid before the last kill can be delivered
        // during this start, and its event has to be counted.
        TrackExpectedValues();
        AdNetwork.Instance.Screen.RewardReady += static () => File.AppendAllText(Rewards, "1");
        game.GoToBoard();
        // True only until a child has saved this level. Later children keep their totals;
        // resetting them would hide what a kill has lost.
        if (TestGame.Level < FirstLevel)
        {
            game.Open(FirstLevel);
            Wins = 0;
            Hints = SaveManager.Hints;
            SaveManager.IsFirstOutOfMovesCompleted = true;
        }

        // Orders paid before the kill are delivered first. Otherwise FindDifference could report a
        // pack as missing that is only late.
        game.WaitFor(static () => Purchaser.Instance is { ArePurchasesChecked: true, CanDeliver: true }, "the store");
        game.EnableAds();
        game.Wait(3);
        // The difference and the step count are determined once, before the first step. What this
        // child does is therefore checked by the next one.
        ChildGame.ReportAndPlay(FindDifference(), Steps, () =>
        {
            try
            {
                Act(game);
            }
            finally
            {
                // Runs even if Act throws, so that the next step starts on the board without open
                // pop-ups.
                FinishStep(game);
            }
        });
    }

    private static void FinishStep(TestGame game)
    {
        foreach (var popUp in game.Screen.Stage.FindAll<PopUp>().ToList())
        {
            popUp.Closed();
        }

        game.GoToBoard();
        Steps++;
        game.Wait();
        // Printed last, after the game had time to save the new count. If it were printed earlier,
        // a kill could leave fewer steps than the parent was told.
        Console.WriteLine(SavedStepsPrefix + Steps);
    }

    private static void TrackExpectedValues()
    {
        EventManager.Instance.Subscribe(new EventListener<ItemPurchasedEvent>(static _ => Packs++));
        EventManager.Instance.Subscribe(new EventListener<HintUsedEvent>(static _ => Hints--));
        EventManager.Instance.Subscribe(new EventListener<LevelCompletedEvent>(static _ => Wins++));
        EventManager.Instance.Subscribe(
            new EventListener<CoinTransactionEvent>(static transaction =>
            {
                if (transaction.isAddition)
                {
                    Earned += transaction.amount;
                    return;
                }

                Spent += transaction.amount;
                // Buying hints is recognized by its price: 400 coins add two hints, while any
                // other amount changes only Spent.
                Hints += transaction.amount == HintPrice ? 2 : 0;
            })
        );
    }

    /// <summary>Describes the first difference between the save and the expected values, or returns null.</summary>
    private static string? FindDifference()
    {
        // Counted before any comparison, so that the list of paid orders is updated even if the
        // coins already differ.
        var paid = CountPaidOrders();
        return SaveManager.Coins != Earned - Spent ? $"{SaveManager.Coins} coins instead of {Earned} - {Spent}"
            : Packs != paid ? $"{Packs} delivered packs instead of {paid}"
            : PlayerSave.Instance.PendingPurchases!.orders.Count > 0 ? "a paid order is still pending"
            : !HasRewards(SaveManager.RewardedAdCount)
                ? $"{SaveManager.RewardedAdCount} ad rewards instead of {File.ReadAllText(Rewards).Length}"
            : SaveManager.Hints != Hints + SaveManager.RewardedAdCount
                ? $"{SaveManager.Hints} hints instead of {Hints} and {SaveManager.RewardedAdCount} from ads"
            : TestGame.Level != FirstLevel + Wins ? $"level {TestGame.Level} after {Wins} wins"
            : null;
    }

    /// <summary>
    /// Whether every reward that an ad has reported was granted. One additional reward is valid, because the game may
    /// have been killed after saving it and before reporting it.
    /// </summary>
    private static bool HasRewards(int granted)
    {
        var reported = File.Exists(Rewards) ? File.ReadAllText(Rewards).Length : 0;
        // Brings the file level with the save, so that the one tolerated reward can't add up over
        // several kills. With 4 reported and 5 granted, the file then holds 5.
        File.WriteAllText(Rewards, new('1', granted));
        return granted == reported || granted == reported + 1;
    }

    /// <summary>
    /// Counts all orders that were ever paid. They are kept in a file, because the store deletes old ones.
    /// </summary>
    private static int CountPaidOrders()
    {
        var known = Path.Combine(Files.DataFolder, "paid");
        // Deferred orders aren't paid yet and count only once their state changes. Union drops
        // duplicates: B and C in the store and A and B in the file make three.
        var paid = new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { })
            .Orders.Where(static order => order.State != LocalStore.OrderState.Deferred)
            .Select(static order => order.TransactionId)
            .Union(File.Exists(known) ? File.ReadAllLines(known) : [])
            .ToList();
        File.WriteAllLines(known, paid);
        return paid.Count;
    }

    private void Act(TestGame game)
    {
        // Purchases and ads each get two of the eight numbers, so each comes up twice as often as
        // any other action.
        switch (random.Next(8))
        {
            case 0 or 1:
                ShopRouter.OpenShop();
                game.Wait(0.5);
                game.Tap("$0.99");
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
                game.Wait(0.4);
                game.Tap(
                    random.Next(5) switch
                    {
                        0 => "Cancel",
                        1 => "Pay later",
                        _ => "Buy for $0.99",
                    }
                );
                game.Wait(random.NextDouble() * 3);
                break;
            case 2:
                game.Open<HintPurchasePopup>().Initialize(new());
                game.Tap($"{HintPrice}");
                game.Wait(random.NextDouble());
                break;
            case 3:
                game.Open<OutOfEnergyPopup>();
                game.Tap($"{new ReviveController().GetCurrentReviveCost()}");
                game.Wait(random.NextDouble());
                break;
            case 4:
                // No subscribed event reports granted hints, so this one is counted by hand. The
                // 25 coins are left to the coin transaction event.
                Hints++;
                RewardGranter.Grant([new(RewardType.Hints, 1), new(RewardType.Coins, 25)], "test");
                game.Wait(random.NextDouble());
                break;
            case 5 or 6:
                game.WaitFor(static () => AdsManager.Instance.IsHintRewardedAdAvailable, "an ad");
                AdsManager.Instance.HintButtonClicked(
                    game.Screen.Stage.FindAll<HintButton>(includeInactive: true).First().HandleHintCallback
                );
                game.WatchAd();
                break;
            default:
                game.Win();
                break;
        }
    }
}
