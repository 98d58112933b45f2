/*
 * Replays the popup states of PopUpCatalog and checks that several quick clicks on a button end in
 * the same result as a single click. The test calls the outer Click, which resets the saved values
 * and walks through the steps to the popup; the inner Click then taps the button and describes the
 * outcome as text. Two texts are compared, so anything missing from the text goes unnoticed. The
 * restarts field is shared: the listener from the constructor increments it, and the inner Click
 * sets it to zero before tapping.
 */
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Popups;

public sealed class DoubleClickTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game;
    private int restarts;

    public DoubleClickTests()
    {
        PopUpCatalog.Prepare(files);
        game = new();
        DailyChallengeManager.Instance.IsSplashShown = true;
        EventManager.Instance.Subscribe(new EventListener<LevelRestartEvent>(_ => restarts++));
    }

    /// <param name="clicks">Number of quick clicks in the same place.</param>
    /// <param name="interval">
    /// Seconds between the clicks. After the longer interval, most popups that the first click closes are gone.
    /// </param>
    /// <param name="isFirstIgnored">Whether the popup is still opening at the first click.</param>
    [Theory]
    [InlineData(2, 0.1, false)]
    [InlineData(2, 0.25, false)]
    [InlineData(3, 0.25, false)]
    [InlineData(3, 0.25, true)]
    public void Quick_clicks_on_any_popup_button_have_the_same_result_as_one_click(
        int clicks,
        double interval,
        bool isFirstIgnored
    )
    {
        var differences = new List<string>();
        var count = 0;
        foreach (var states in PopUpCatalog.States)
        {
            // Tests each prefix of the steps as a popup of its own: three steps give runs of one,
            // two and three steps, with clicks only after the last step of each.
            for (var shown = 1; shown <= states.Length; shown++)
            {
                var steps = states[..shown];
                // The single click is both the baseline and the end condition: it returns null
                // once index is past the last clickable button.
                for (var index = 0; Click(steps, index) is { } expected; index++)
                {
                    count++;
                    var actual = Click(steps, index, clicks, interval, isFirstIgnored);

                    // The first click on some buttons also opens an introduction. Compare with another click then.
                    if (actual != expected && actual != Click(steps, index))
                    {
                        differences.Add($"{expected} -> {actual}");
                    }
                }
            }
        }

        Assert.True(differences.Count == 0, string.Join('\n', differences));
        // Without a minimum count the test would also pass if no buttons were found, because the
        // list of differences would be empty.
        Assert.True(count > 150, $"Only {count} buttons were found");
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();

        // Restore the default settings for other tests.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }

    /// <summary>
    /// Opens a popup, clicks one of its buttons, and describes the result. Returns null if there is no such button.
    /// </summary>
    /// <param name="interval">Seconds between the clicks.</param>
    private string? Click(
        Action<TestGame>[] steps,
        int index,
        int clicks = 1,
        double interval = 0,
        bool isFirstIgnored = false
    )
    {
        // Both runs must start from the same values, or coins spent in the previous run would look
        // like a difference.
        SaveManager.Coins = 5000;
        SaveManager.Hints = 5;
        SaveManager.CoinEconomy_FreeCoinsLastClaimTime = DateTime.MinValue;
        EconomyManager.Instance.Config.doubleRevivePrice = false;
        var result = (string?)null;
        var step = 0;
        // The callback counts its own calls and clicks only at the last step. With three steps,
        // the first two calls do nothing.
        PopUpCatalog.GoThrough(game, [steps], () =>
        {
            if (++step == steps.Length)
            {
                game.Wait(0.5);
                result = Click(index, clicks, interval, isFirstIgnored);
            }
        });
        PopUpCatalog.CloseEverything(game);
        return result;
    }

    private string? Click(int index, int clicks, double interval, bool isFirstIgnored)
    {
        var popUp = PopUpsManager.CurrentPopUp!;
        // The index counts only buttons that can be clicked now, not all buttons of the popup.
        var button = popUp
            .Object.FindAll<OrreryButton>()
            .Where(button => button.Interactable && game.Screen.Stage.Pointer.CanClick(button.Object))
            .ElementAtOrDefault(index);
        if (button == null)
        {
            return null;
        }

        // Name, place and energy are read before the tap, which may close the popup or change the
        // energy.
        var name = $"{popUp.Object.Name}, {button.Object.Name}";
        var place = TestGame.PositionOf(button);
        var moves = EnergyManager.Instance.CurrentEnergy;
        restarts = 0;
        // The tap on the locked popup counts as one of the clicks, so three clicks leave two that
        // can take effect.
        if (isFirstIgnored)
        {
            popUp.InputLocked(true);
            game.Screen.Tap(place);
            popUp.InputLocked(false);
            game.Wait(interval);
            clicks--;
        }

        // The end is set before the first effective tap, so the result is read at the same moment
        // for any number of clicks. Three clicks 0.25 seconds apart use 0.5 of the 1.5 seconds,
        // and the last wait covers the rest.
        var end = game.Screen.Time.Seconds + 1.5;
        game.Screen.Tap(place);
        for (var click = 1; click < clicks; click++)
        {
            game.Wait(interval);
            game.Screen.Tap(place);
        }

        game.Wait(end - game.Screen.Time.Seconds);
        var open = game.Screen.Stage.FindAll<PopUp>().Select(static popUp => popUp.Object.Name);
        var choices = game.Screen.Stage.FindAll<ChoiceRow>().Where(static row => row.State);
        // After a restart the added moves are reported as 0, so only the number of restarts counts
        // then.
        return $"{name}: {ScreenTransitionManager.CurrentScreen} [{string.Join(", ", open)}], "
            + string.Concat(choices.Select(static row => $"{row.Object.Name} selected, "))
            + $"{(AdNetwork.Instance.Screen.IsOpen ? "ad, " : "")}{SaveManager.Coins} coins, {SaveManager.Hints} hints, "
            + $"{Locally.SelectedLanguage}, level {TestGame.Level}, "
            + $"{restarts} restarts, {(restarts > 0 ? 0 : EnergyManager.Instance.CurrentEnergy - moves)} added moves";
    }
}
