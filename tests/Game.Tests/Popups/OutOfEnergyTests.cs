/*
 * Checks the popup that appears when a level has no moves left: free moves, moves for ads with
 * their limit and cooldown, and the ways to restart or leave. The constructor opens level 7 and
 * empties the energy, so each test starts without moves. The tests then prepare SaveManager before
 * they open the popup, because its buttons depend on that state. Setting
 * IsFirstOutOfMovesCompleted skips the free offer, and OutOfEnergyAdsAvailable together with
 * OutOfEnergyCooldownStartTime decides whether an ad is offered.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Popups;

public sealed class OutOfEnergyTests : IDisposable
{
    private const int Level = 7;

    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    public OutOfEnergyTests()
    {
        game.Open(Level);
        EnergyManager.Instance.CurrentEnergy = 0;
        // Energy is written directly above, so the event passes the new value on to its listeners.
        EventManager.Instance.Notify(new EnergyChangedEvent(0, EnergyManager.Instance.TotalEnergy, instant: true));
    }

    private static EnergySystemSettings Settings => ConfigController.Instance.GetConfig<EnergySystemSettings>();

    [Fact]
    public void First_extra_moves_in_the_out_of_moves_popup_are_free()
    {
        game.Open(PopUpType.OutOfEnergy);
        Assert.DoesNotContain("Restart", game.Texts);
        game.Tap("Play on");
        // The second tap must not grant anything: the energy has to be 25 afterwards, not 50. The
        // value changes at once, but the number on the board follows within a second.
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
    public void Out_of_moves_popup_waits_until_an_open_tutorial_is_closed()
    {
        EnergyManager.Instance.CurrentEnergy = 1;
        // The last move is spent through the regular call instead of being set to 0, because
        // running out of moves during play is what should bring up the popup. The tutorial opened
        // right afterwards has to hold it back.
        EnergyManager.Instance.TryConsumeEnergy(1);
        var tutorial = game.Open<FTUEGluedTiles>();
        game.Wait(3);
        Assert.False(PopUpsManager.IsOpen<OutOfEnergyPopup>());
        tutorial.Close();
        game.Wait(1);
        Assert.True(PopUpsManager.IsOpen<OutOfEnergyPopup>());
    }

    /// <summary>
    /// Without an increase each ad gives 25 moves, and with an increase of 1 each further ad gives
    /// 5 more than the one before. The three amounts also fix MaxRewarded at 3, so the popup shows
    /// 3/3, 2/3 and 1/3 in turn.
    /// </summary>
    [Theory]
    [InlineData(0, "+25 +25 +25")]
    [InlineData(1, "+25 +30 +35")]
    public void Ads_grant_extra_moves_until_the_maximum_number_of_ads_is_reached(int increases, string moves)
    {
        game.EnableAds();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        Settings.extraEnergyIncrease = increases;
        var offered = new List<string>();
        for (var ad = 0; ad < Settings.MaxRewarded; ad++)
        {
            game.Open(PopUpType.OutOfEnergy);
            Assert.Contains($"{Settings.MaxRewarded - ad}/{Settings.MaxRewarded}", game.Texts);
            offered.Add(game.Texts.Last(static text => text.StartsWith('+')));
            game.Tap("Watch");
            game.WatchAd();
        }

        Assert.Equal(moves, string.Join(' ', offered));
        var popup = game.Open(PopUpType.OutOfEnergy);
        Assert.DoesNotContain("Watch", game.Texts);
        popup.Closed();

        // Moves the start of the cooldown one minute further back than its full length, so it is
        // over and ads are offered again.
        SaveManager.OutOfEnergyCooldownStartTime = VexDateTime.Now.AddMinutes(-Settings.MaxResetTime - 1);
        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Watch", game.Texts);
    }

    [Fact]
    public void Ads_for_extra_moves_are_not_limited_while_coins_are_locked()
    {
        game.EnableAds();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        // No ads left and a cooldown that has just begun: this combination hides the ad button as
        // long as coins can be used for payment.
        SaveManager.OutOfEnergyAdsAvailable = 0;
        SaveManager.OutOfEnergyCooldownStartTime = VexDateTime.Now;
        Assert.True(Settings.CoinsPayment);
        game.Open(PopUpType.OutOfEnergy).Closed();
        Assert.DoesNotContain("Watch", game.Texts);

        // Coins now unlock one level after the current one. The ad counter and cooldown are
        // unchanged, so the button can only be back because coins are locked.
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = Level + 1;
        game.Open(PopUpType.OutOfEnergy);
        Assert.Contains("Watch", game.Texts);
    }

    [Fact]
    public void Out_of_moves_popup_does_not_reappear_after_an_ad_for_extra_moves()
    {
        game.EnableAds();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder > 0, "the ad");
        game.Wait(11);
        game.Tap("Continue");
        // MinVisibleOrder is above 0 while the ad covers the game and returns to 0 with the board.
        // The check follows without any further wait, so a popup that is still open at that moment
        // fails the test.
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder == 0, "the board");
        Assert.False(PopUpsManager.PopUpOpen);
    }

    /// <summary>
    /// Each number is the time since the last ad, as a multiple of the cooldown. At 0.9 it is still
    /// running, at 1.1 it is over. Negative numbers put the start into the future, as if the clock
    /// had been set back. Only the distance counts then, so -1.1 ends the cooldown as well and the
    /// player is not locked out for long.
    /// </summary>
    [Theory]
    [InlineData(0.9, false)]
    [InlineData(1.1, true)]
    [InlineData(-0.9, false)]
    [InlineData(-1.1, true)]
    [InlineData(-900, true)]
    public void Ads_for_extra_moves_are_offered_again_after_the_cooldown_despite_a_clock_change(
        double waits,
        bool isOffered
    )
    {
        game.EnableAds();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        // The ad watched below is the last one available, so it starts the cooldown.
        SaveManager.OutOfEnergyAdsAvailable = 1;
        game.Open(PopUpType.OutOfEnergy);
        game.Tap("Watch");
        game.WatchAd();
        SaveManager.OutOfEnergyCooldownStartTime -= waits * TimeSpan.FromMinutes(Settings.MaxResetTime);
        game.Open(PopUpType.OutOfEnergy);
        Assert.Equal(isOffered, game.Texts.Contains("Watch"));
    }

    [Fact]
    public void Rewarded_ad_report_contains_the_moves_granted_by_earlier_ads_in_the_level()
    {
        game.EnableAds();
        SaveManager.IsFirstOutOfMovesCompleted = true;
        var reports = new List<string>();
        Log.LineWritten += Listen;
        for (var ad = 0; ad < 2; ad++)
        {
            game.Open(PopUpType.OutOfEnergy);
            game.Tap("Watch");
            game.WatchAd();
        }

        // Log outlives this test, so the listener is removed before the reports are compared.
        Log.LineWritten -= Listen;
        // The first report is written before any ad has granted moves, the second contains the 25
        // from the first ad.
        Assert.Equal(["0", "25"], reports);

        void Listen(LogLevel level, string line)
        {
            if (line.Contains("Raising pre_fail_popup_action"))
            {
                // Skips the punctuation between the name and its number. Without a match the group
                // is empty, which adds an empty string and fails the comparison.
                reports.Add(Regex.Match(line, @"addEnergyAds\W+(\d+)").Groups[1].Value);
            }
        }
    }

    [Fact]
    public void Unavailable_ad_for_extra_moves_does_not_count_as_watched()
    {
        // Ads are not enabled in this test, so the tap has to end in the connection message, with
        // neither the energy nor the number of available ads changed.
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
    public void Restart_confirmation_covers_no_active_button()
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        var popup = game.Open(PopUpType.OutOfEnergy).Object;
        foreach (var button in (string[])["Restart", "Home"])
        {
            game.Tap(button);
            game.Wait(0.3);
            var question = popup.Find<RestartTooltip>()!.Box.CanvasRect;
            Assert.DoesNotContain(popup.FindAll<Button>(), button => button.Box.CanvasRect.IntersectsWith(question));
        }
    }

    [Theory]
    [InlineData("Home")]
    [InlineData("Restart")]
    public void Extra_moves_can_be_bought_after_an_early_click_on_another_button(string button)
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        // The popup is shown directly so that the click can come while it is still opening. Input
        // is accepted before the opening has ended, and a click in that gap must not leave a
        // button locked.
        var popup = PopUpsManager.ShowPopUp(PopUpType.OutOfEnergy)!;
        game.WaitFor(() => popup.InputEnabled, "the buttons");
        Assert.True(popup.IsOpening);
        game.Tap(button);
        game.Wait(2);
        Assert.DoesNotContain(popup.Object.FindAll<Button>(), static button => button.IsPriceLocked);
    }

    [Fact]
    public void Leaving_or_restarting_a_level_needs_two_consecutive_clicks_on_the_same_button()
    {
        var restarts = new List<LevelRestartEvent>();
        var transitions = new List<ScreenTransitionEvent>();
        EventManager.Instance.Subscribe(new EventListener<LevelRestartEvent>(restarts.Add));
        EventManager.Instance.Subscribe(new EventListener<ScreenTransitionEvent>(transitions.Add));
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open(PopUpType.OutOfEnergy);
        game.Screen.PressBack();
        // No button follows itself in this list, so each click only asks for confirmation and
        // cancels the previous question. The list ends with Restart, which makes the next tap on
        // Restart the second in a row and triggers exactly one restart.
        foreach (var button in (string[])["Restart", "Home", "Restart", "Watch", "Restart"])
        {
            game.Tap(button);
            game.Wait(0.3);
        }

        Assert.Empty(restarts);
        Assert.Empty(transitions);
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
