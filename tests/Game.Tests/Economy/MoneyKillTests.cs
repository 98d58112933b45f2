/*
 * Starts the game as a separate process, kills it after a random time and lets the next process
 * judge what is left. One test method serves both sides: the outer process runs the loop of kills,
 * and the victim goes to PlayUntilKilled. There it compares the save with the books, then acts at
 * random and reports each finished step on the console. The books, the store and the notes in the
 * data folder survive each kill, so errors show up in the next victim.
 */
using Lexora.Game.Tests.Analytics;
using Lexora.Game.Tests.Save;
using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Economy;

/// <summary>
/// The process ends at any moment of a purchase, a reward, an advert or spending, with and without a network. Afterwards the player
/// has all that was paid for or earned, once, and the books are right.
/// </summary>
public sealed class MoneyKillTests : IDisposable
{
    /// <summary>
    /// Links the two processes: Leave writes it before the number of steps, and the outer process
    /// looks for it in the output.
    /// </summary>
    private const string Kept = "Victim kept ";
    /// <summary>
    /// KeepBooks takes every expense of exactly this amount for a purchase of two hints, so no
    /// other price in Act may equal it.
    /// </summary>
    private const int HintPrice = 400;
    /// <summary>
    /// The level expected in the save is this one plus the wins: after three wins it is 8.
    /// </summary>
    private const int FirstLevel = 5;

    private readonly OwnFiles files = new();
    private readonly Random random = TestRandom.Create();

    // The books, which are written together with what they tell of.
    private static int Earned
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }
    private static int Spent
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }
    private static int Packs
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }
    private static int Wins
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }
    private static int Hints
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }
    private static int Steps
    {
        get => Notebook.Read();
        set => Notebook.Write(value);
    }

    /// <summary>
    /// One character stands for one reward that an advert has told of; the length of the text is
    /// their number.
    /// </summary>
    private static string Rewards => Path.Combine(Files.DataFolder, "rewards");

    private static string Offline => Path.Combine(Files.DataFolder, "offline");

    [Fact]
    public void Whatever_was_paid_for_arrives_once_and_the_books_are_right()
    {
        // Separates the two roles. A victim is started with this test's name and would otherwise
        // start victims of its own.
        if (Victim.IsMe())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        var kept = 0;

        // On a busy machine the first may be killed before they have kept anything.
        for (var kills = Victim.Kills(2); kills > (kept > 0 ? 0 : -8); kills--)
        {
            using var victim = new Victim(
                GetType(),
                nameof(Whatever_was_paid_for_arrives_once_and_the_books_are_right),
                random.Next()
            );
            var found = int.Parse(victim.FindAllRight());
            // The victim may find more than was reported, as the kill can fall between saving a
            // step and printing it, but it must not find less.
            Assert.True(found >= kept, $"{kept} steps were kept, {found} were found");
            if (random.Next(3) == 0)
            {
                File.Create(Offline).Dispose();
            }

            // Between 0 and 999 ms pass after the check, so the kill can hit any part of a step,
            // or come before the first is finished.
            Thread.Sleep(random.Next(1000));
            victim.Kill();
            File.Delete(Offline);
            // Only the last number counts. A victim that reported nothing leaves the earlier
            // value, so the demand on the next one doesn't drop.
            while (victim.ReadNumber(Kept) is { } received)
            {
                kept = received;
            }
        }

        // Without a single reported step, the checks above would have compared nothing that a kill
        // could damage.
        Assert.True(kept > 0);
    }

    public void Dispose()
    {
        LevelHost.Close();
        files.Dispose();
    }

    private void PlayUntilKilled()
    {
        files.OpenValues();
        files.LayOver(typeof(LocalBackendSettings), """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.LayOver(typeof(LocalStoreSettings), """{ "delay": 0.02, "laterDelay": 2, "region": "US" }""");
        files.LayOver(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "giftLevelMilestone": 0, "welcomeBackOffer": 0, "colorLevels": 0, "skipLobbyUntilLevel": 1000 }"""
        );
        LevelHost.Open(EveningTests.SmallLevel);
        var game = new PlayedGame(BootScene.Build());
        // The listeners have to be there before the game moves on, as it may deliver what an
        // earlier victim has paid for, and that belongs in the books.
        KeepBooks();
        AdNetwork.Instance.Screen.RewardReady += static () => File.AppendAllText(Rewards, "1");
        game.GoToBoard();
        // Only a new save is below this level. Wins start at zero and Hints at what the player
        // already has; later victims continue with the books they find.
        if (PlayedGame.Level < FirstLevel)
        {
            game.Open(FirstLevel);
            (Wins, Hints, SaveManager.IsFirstOutOfMovesCompleted) = (0, SaveManager.Hints, true);
        }

        // The comparison below expects no pending orders, so the store must first have had the
        // chance to deliver them.
        game.WaitFor(static () => Purchaser.Instance is { ArePurchasesChecked: true, CanDeliver: true }, "the store");
        game.BringAdverts();
        game.Wait(3);
        // FaultInBooks is evaluated once, before any action, and so judges the work of earlier
        // victims only. Null means that all is right.
        Victim.PlayOn(FaultInBooks(), Steps, () =>
        {
            try
            {
                Act(game);
            }
            finally
            {
                // Also clears up after an action that threw an exception, so the following one
                // again begins on the board.
                Leave(game);
            }
        });
    }

    private static void Leave(PlayedGame game)
    {
        // The list is copied first, because closing a pop-up can change the stage that is being
        // searched.
        foreach (var popUp in game.Screen.Stage.FindAll<PopUp>().ToList())
        {
            popUp.Closed();
        }

        game.GoToBoard();
        Steps++;
        // The wait stands between counting and printing so that the step can be saved first. A
        // number printed too early could exceed what the next victim finds.
        game.Wait();
        Console.WriteLine(Kept + Steps);
    }

    private static void KeepBooks()
    {
        EventManager.Instance.Subscribe(new Ear<ItemPurchasedEvent>(static _ => Packs++));
        EventManager.Instance.Subscribe(new Ear<HintUsedEvent>(static _ => Hints--));
        EventManager.Instance.Subscribe(new Ear<LevelCompletedEvent>(static _ => Wins++));
        EventManager.Instance.Subscribe(
            new Ear<CoinTransactionEvent>(static transaction =>
            {
                // Additions and expenses are kept apart and only their difference is compared: 500
                // earned and 400 spent must leave 100 coins.
                if (transaction.isAddition)
                {
                    Earned += transaction.amount;
                    return;
                }

                Spent += transaction.amount;
                Hints += transaction.amount == HintPrice ? 2 : 0;
            })
        );
    }

    private static string? FaultInBooks()
    {
        var paid = CountPaid();
        // The first mismatch in this order is returned. HasRewards also writes its file, and is
        // reached only if coins, packs and pending orders are right.
        return SaveManager.Coins != Earned - Spent ? $"{SaveManager.Coins} coins instead of {Earned} - {Spent}"
            : Packs != paid ? $"{Packs} packs instead of {paid}"
            : PlayerSave.Instance.PendingPurchases!.orders.Count > 0 ? "something is still owed"
            : !HasRewards(SaveManager.RewardedAdCount)
                ? $"{SaveManager.RewardedAdCount} rewards instead of {File.ReadAllText(Rewards).Length}"
            : SaveManager.Hints != Hints + SaveManager.RewardedAdCount
                ? $"{SaveManager.Hints} hints instead of {Hints} and {SaveManager.RewardedAdCount}"
            : PlayedGame.Level != FirstLevel + Wins ? $"level {PlayedGame.Level} after {Wins} wins"
            : null;
    }

    /// <summary>Whether each advert has paid its hint that had told so. One may have been noted as earned and not told any more.</summary>
    private static bool HasRewards(int paid)
    {
        var received = File.Exists(Rewards) ? File.ReadAllText(Rewards).Length : 0;
        // Starts the next comparison from the paid number. Otherwise a reward that was never told
        // would use up the tolerance of one for good: 5 paid and 4 received become 5 and 5.
        File.WriteAllText(Rewards, new('1', paid));
        return paid == received || paid == received + 1;
    }

    /// <summary>All orders that were ever paid: the store forgets the oldest of them.</summary>
    private static int CountPaid()
    {
        var known = Path.Combine(Files.DataFolder, "paid");
        // Joins the store's orders with those noted earlier, each ID once, so an order still
        // counts after it has left the store. Deferred ones are left out until they are paid.
        var paid = new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { })
            .Orders.Where(static order => order.State != LocalStore.OrderState.Deferred)
            .Select(static order => order.TransactionId)
            .Union(File.Exists(known) ? File.ReadAllLines(known) : [])
            .ToList();
        File.WriteAllLines(known, paid);
        return paid.Count;
    }

    private void Act(PlayedGame game)
    {
        switch (random.Next(8))
        {
            case 0 or 1:
                ShopRouter.OpenShop();
                game.Wait(0.5);
                game.Tap("$0.99");
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
                game.Wait(0.4);
                // One in five purchases is cancelled, one is put off and three are paid. The wait
                // afterwards has a random length, so the step can end before the delivery.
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
                // Entered by hand, because KeepBooks hears of used and bought hints but not of
                // granted ones. The coins of the same grant arrive as a transaction.
                Hints++;
                RewardGranter.Grant([new(RewardType.Hints, 1), new(RewardType.Coins, 25)], "test");
                game.Wait(random.NextDouble());
                break;
            case 5 or 6:
                game.WaitFor(static () => AdsManager.Instance.IsHintRewardedAdAvailable, "an advert");
                AdsManager.Instance.HintButtonClicked(
                    game.Screen.Stage.FindAll<HintButton>(includeInactive: true).First().HandleHintCallback
                );
                game.WatchAdvert();
                break;
            default:
                game.Win();
                break;
        }
    }
}
