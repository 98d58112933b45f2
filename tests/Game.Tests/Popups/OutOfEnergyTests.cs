using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Popups;

public sealed class OutOfEnergyTests : IDisposable
{
    private const int Level = 7;

    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new();

    public OutOfEnergyTests()
    {
        game.Open(Level);
        EnergyManager.Instance.CurrentEnergy = 0;
        EventManager.Instance.Notify(new EnergyChangedEvent(0, EnergyManager.Instance.TotalEnergy, instant: true));
    }

    private static EnergySystemSettings Settings => ConfigController.Instance.GetConfig<EnergySystemSettings>();

    [Fact]
    public void The_first_moves_are_a_gift_that_shows_when_it_arrives()
    {
        game.Open(PopUpType.OutOfEnergy);
        Assert.DoesNotContain("Restart", game.Texts);
        game.Tap("Play on");
        game.Tap("Play on");
        Assert.Equal(25, EnergyManager.Instance.CurrentEnergy);
        Assert.DoesNotContain("25", game.Texts);
        game.Wait(1);
        Assert.Contains("25", game.Texts);
        Assert.False(PopUpsManager.PopUpOpen);

        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Restart", game.Texts);
    }

    [Fact]
    public void It_comes_after_a_card_that_teaches_something_new()
    {
        EnergyManager.Instance.CurrentEnergy = 1;
        EnergyManager.Instance.TryConsumeEnergy(1);
        var tutorial = game.Open<FTUEGluedTiles>();
        game.Wait(3);
        Assert.False(PopUpsManager.IsOpen<OutOfEnergyPopup>());
        tutorial.Close();
        game.Wait(1);
        Assert.True(PopUpsManager.IsOpen<OutOfEnergyPopup>());
    }

    [Theory]
    [InlineData(0, "+25 +25 +25")]
    [InlineData(1, "+25 +30 +35")]
    public void Adverts_bring_moves_until_none_are_left_for_the_day(int increases, string moves)
    {
        game.BringAdverts();
        (SaveManager.IsFirstOutOfMovesCompleted, Settings.extraEnergyIncrease) = (true, increases);
        var offered = new List<string>();
        for (var ad = 0; ad < Settings.MaxRewarded; ad++)
        {
            game.Open(PopUpType.OutOfEnergy);
            Assert.Contains($"{Settings.MaxRewarded - ad}/{Settings.MaxRewarded}", game.Texts);
            offered.Add(game.Texts.Last(static text => text.StartsWith('+')));
            game.Tap("Watch");
            game.WatchAdvert();
        }

        Assert.Equal(moves, string.Join(' ', offered));
        var popup = game.Open(PopUpType.OutOfEnergy);
        Assert.DoesNotContain("Watch", game.Texts);
        popup.Closed();

        SaveManager.OutOfEnergyCooldownStartTime = VexDateTime.Now.AddMinutes(-Settings.MaxResetTime - 1);
        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Watch", game.Texts);
    }

    [Fact]
    public void The_card_that_led_to_an_advert_is_not_seen_after_it()
    {
        game.BringAdverts();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder > 0, "the advert");
        game.Wait(11);
        game.Tap("Continue");
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder == 0, "the board");
        Assert.False(PopUpsManager.PopUpOpen);
    }

    [Theory]
    [InlineData(0.9, false)]
    [InlineData(1.1, true)]
    [InlineData(-0.9, false)]
    [InlineData(-1.1, true)]
    [InlineData(-900, true)]
    public void New_adverts_come_after_the_wait_even_when_the_clock_was_set_back(double waits, bool isOffered)
    {
        game.BringAdverts();
        (SaveManager.IsFirstOutOfMovesCompleted, SaveManager.OutOfEnergyAdsAvailable) = (true, 1);
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.WatchAdvert();
        SaveManager.OutOfEnergyCooldownStartTime -= waits * TimeSpan.FromMinutes(Settings.MaxResetTime);
        game.Open(PopUpType.OutOfEnergy);
        Assert.Equal(isOffered, game.Texts.Contains("Watch"));
    }

    [Fact]
    public void The_report_of_an_advert_tells_what_earlier_ones_have_brought()
    {
        game.BringAdverts();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        var reports = new List<string>();
        Log.LineWritten += Listen;
        for (var ad = 0; ad < 2; ad++)
        {
            game.Open(PopUpType.OutOfEnergy);
            game.Tap("Watch");
            game.WatchAdvert();
        }

        Log.LineWritten -= Listen;
        Assert.Equal(["0", "25"], reports);

        void Listen(LogLevel level, string line)
        {
            if (line.Contains("Raising pre_fail_popup_action"))
            {
                reports.Add(Regex.Match(line, @"add_energy_ads\W+(\d+)").Groups[1].Value);
            }
        }
    }

    [Fact]
    public void Without_an_advert_the_player_is_told_and_nothing_is_lost()
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.Wait(0.3);
        Assert.Contains(Locally.GetLocal(LocallyKeys.CHECK_CONNECTION), game.Texts);
        Assert.Equal(
            (0, Settings.MaxRewarded),
            (EnergyManager.Instance.CurrentEnergy, SaveManager.OutOfEnergyAdsAvailable)
        );
    }

    [Fact]
    public void Nothing_that_could_still_be_pressed_lies_below_the_question()
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        var popup = game.Open(PopUpType.OutOfEnergy).Object;
        foreach (var press in (string[])["Restart", "Home"])
        {
            game.Tap(press);
            game.Wait(0.3);
            var question = popup.Find<RestartTooltip>()!.Box.CanvasRect;
            Assert.DoesNotContain(popup.FindAll<Button>(), button => button.Box.CanvasRect.IntersectsWith(question));
        }
    }

    [Fact]
    public void Giving_up_takes_two_presses_on_the_same_button()
    {
        var restarts = new List<LevelRestartEvent>();
        var ways = new List<ScreenTransitionEvent>();
        EventManager.Instance.Subscribe(new Ear<LevelRestartEvent>(restarts.Add));
        EventManager.Instance.Subscribe(new Ear<ScreenTransitionEvent>(ways.Add));
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Screen.PressBack();
        foreach (var press in (string[])["Restart", "Home", "Restart", "Watch", "Restart"])
        {
            game.Tap(press);
            game.Wait(0.3);
        }

        Assert.Empty(restarts);
        Assert.Empty(ways);
        game.Tap("Restart");
        Assert.Equal([new(LevelOverType.OutOfEnergy, GameType.MainGame)], restarts);
        game.Wait(0.15);
        Assert.False(PopUpsManager.PopUpOpen);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
