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
        Assert.Equal(15, EnergyManager.Instance.CurrentEnergy);
        Assert.DoesNotContain("15", game.Texts);
        game.Wait(1);
        Assert.Contains("15", game.Texts);
        Assert.False(PopUpsManager.PopUpOpen);

        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Restart", game.Texts);
    }

    [Theory]
    [InlineData(0, "+15 +15 +15")]
    [InlineData(1, "+15 +20 +25")]
    public void Adverts_bring_moves_until_none_are_left_for_the_day(int increases, string moves)
    {
        (SaveManager.IsFirstOutOfMovesCompleted, AdsManager.Instance.Answer, Settings.extraEnergyIncrease) = (true, AdStatus.Success, increases);
        var offered = new List<string>();
        for (var advert = 0; advert < Settings.MaxRewarded; advert++)
        {
            game.Open(PopUpType.OutOfEnergy);
            Assert.Contains($"{Settings.MaxRewarded - advert}/{Settings.MaxRewarded}", game.Texts);
            offered.Add(game.Texts.Last(static text => text.StartsWith('+')));
            game.Tap("Watch");
            game.Wait(1);
        }

        Assert.Equal(moves, string.Join(' ', offered));
        var popup = game.Open(PopUpType.OutOfEnergy);
        Assert.DoesNotContain("Watch", game.Texts);
        popup.Closed();

        SaveManager.OutOfEnergyCooldownStartTime = DateTime.UtcNow.AddMinutes(-Settings.MaxResetTime - 1);
        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Watch", game.Texts);
    }

    [Fact]
    public void Without_an_advert_the_player_is_told_and_nothing_is_lost()
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.Wait(0.3);
        Assert.Contains(Locally.GetLocal(LocallyKeys.CHECK_CONNECTION), game.Texts);
        Assert.Equal((0, Settings.MaxRewarded), (EnergyManager.Instance.CurrentEnergy, SaveManager.OutOfEnergyAdsAvailable));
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
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
