using Lexora.Game.Tests.Save;
using PlayableLevel.Pages;

namespace Lexora.Game.Tests.BonusLevels;

/// <summary>The process ends at any moment around the win of a bonus level. Once the game knows of it, it has paid, and never twice.</summary>
public sealed class BonusLevelKillTests : IDisposable
{
    private const int Reward = 150;
    private const string Pressed = "Pressed with ";
    private const string Paid = "Paid, which makes ";

    /// <summary>Is won by a press, and ends a moment later.</summary>
    private const string Page = """
        document.getElementById("game").getContext("2d").fillRect(0, 0, 300, 150);
        addEventListener("pointerdown", () => {
            tellGame("playable_level_won");
            setTimeout(() => tellGame("playable_level_complete?playable_level_result=Success"), 100);
        });
        """;

    private readonly OwnFiles files = new();
    private readonly Random random = TestRandom.Create();

    [Fact]
    public void A_won_level_pays_once()
    {
        if (Victim.IsMe())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        int? before = null,
            paid = null;
        for (var kills = Victim.Kills(3); kills > 0; kills--)
        {
            using var victim = new Victim(GetType(), nameof(A_won_level_pays_once), random.Next());
            var coins = victim.ReadNumber(Pressed) ?? throw new InvalidOperationException("The victim has won nothing");
            Assert.True(
                coins == (paid ?? before ?? coins) || (paid == null && coins == before + Reward),
                $"{coins} coins, after {before} before the win and {paid} with it"
            );
            Thread.Sleep(random.Next(100));
            victim.Kill();
            (before, paid) = (coins, victim.ReadNumber(Paid));
        }
    }

    public void Dispose() => files.Dispose();

    private void PlayUntilKilled()
    {
        PageView.IsSynchronous = true;
        files.OpenValues();
        files.LayOver(typeof(LocalBackendSettings), """{ "faults": { "*": { "delay": 0 } } }""");
        files.LayOver(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "giftLevelMilestone": 0, "welcomeBackOffer": 0, "colorLevels": 0, "dailyChallenges": 0, "thematicEvent": 0, "holidayOffer": 0 }"""
        );
        BonusLevelTests.Host(files, Page);
        using var game = BonusLevelTests.Start(static () => SaveManager.BonusLevels!.consumedIds.Clear());
        game.Tap("Bonus");
        game.WaitFor(static () => BonusLevelTests.View != null, "the page");
        var coins = SaveManager.Coins;
        Console.WriteLine($"{Pressed}{coins}");
        game.Screen.Tap(new Vector2(200, 900));
        game.WaitFor(() => SaveManager.Coins != coins, "the coins");
        Console.WriteLine($"{Paid}{SaveManager.Coins}");
        while (true)
        {
            game.Wait();
        }
    }
}
