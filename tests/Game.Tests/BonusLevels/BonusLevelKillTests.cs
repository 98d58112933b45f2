using Lexora.Game.Tests.Save;
using PlayableLevel.Pages;

namespace Lexora.Game.Tests.BonusLevels;

/// <summary>
/// Kills the game at random times around the win of a bonus level. The reward must be granted exactly once as soon as
/// the game has noticed the win.
/// </summary>
public sealed class BonusLevelKillTests : IDisposable
{
    private const int Reward = 150;

    // Prefixes of the console messages in which the killed process reports its number of coins.
    private const string CoinsBeforeWin = "Coins before the win: ";
    private const string CoinsAfterWin = "Coins after the win: ";

    /// <summary>A page that is won when it is pressed, and closes 0.1 s later.</summary>
    private const string Page = """
        document.getElementById("game").getContext("2d").fillRect(0, 0, 300, 150);
        addEventListener("pointerdown", () => {
            tellGame("playable_level_won");
            setTimeout(() => tellGame("playable_level_complete?playable_level_result=Success"), 100);
        });
        """;

    private readonly TestFiles files = new();
    private readonly Random random = TestRandom.Create();

    [Fact]
    public void Bonus_level_reward_is_granted_once_even_if_the_game_is_killed()
    {
        if (ChildGame.IsChildProcess())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        int? coinsBeforeWin = null,
            coinsAfterWin = null;
        for (var kills = ChildGame.GetKillCount(3); kills > 0; kills--)
        {
            using var childGame = new ChildGame(
                GetType(),
                nameof(Bonus_level_reward_is_granted_once_even_if_the_game_is_killed),
                random.Next()
            );
            var coins = childGame.ReadNumber(CoinsBeforeWin)
                ?? throw new InvalidOperationException("The process ended before it opened the bonus level");

            // If the previous process was killed before it reported the reward, the reward may or may not have been
            // saved. Accept both numbers of coins then.
            Assert.True(
                coins == (coinsAfterWin ?? coinsBeforeWin ?? coins)
                    || (coinsAfterWin == null && coins == coinsBeforeWin + Reward),
                $"Wrong number of coins after a restart: {coins}. Before the win: {coinsBeforeWin}, after: {coinsAfterWin}"
            );
            Thread.Sleep(random.Next(100));
            childGame.Kill();
            coinsBeforeWin = coins;
            coinsAfterWin = childGame.ReadNumber(CoinsAfterWin);
        }
    }

    public void Dispose() => files.Dispose();

    private void PlayUntilKilled()
    {
        PageView.IsSynchronous = true;
        files.ReloadValues();
        files.OverrideSettings(typeof(LocalBackendSettings), """{ "faults": { "*": { "delay": 0 } } }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "giftLevelMilestone": 0, "welcomeBackOffer": 0, "colorLevels": 0, "dailyChallenges": 0, "thematicEvent": 0, "holidayOffer": 0 }"""
        );
        BonusLevelTests.Host(files, Page);
        using var game = BonusLevelTests.Start(static () => SaveManager.BonusLevels!.consumedIds.Clear());
        game.Tap("Bonus");
        game.WaitFor(static () => BonusLevelTests.View != null, "the page");
        var coins = SaveManager.Coins;
        Console.WriteLine($"{CoinsBeforeWin}{coins}");
        game.Screen.Tap(new Vector2(200, 900));
        game.WaitFor(() => SaveManager.Coins != coins, "the coins");
        Console.WriteLine($"{CoinsAfterWin}{SaveManager.Coins}");
        while (true)
        {
            game.Wait();
        }
    }
}
