/*
 * Builds a text table of the game's popups and screens and compares it with a reviewed one. For
 * each state, AddState first lists the visible content and then clicks one button after another;
 * as a click may change anything, Show sets up the state afresh before each of them. Click finds
 * the button and words the outcome with the help of EffectRecorder. The files must be prepared
 * before the game is created, and the recorder needs the running game.
 */
using System.Text.RegularExpressions;
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Effects;

/// <summary>
/// Opens each popup and screen, and compares what it shows and what each of its buttons does with the reviewed table
/// buttons.txt.
/// </summary>
public sealed partial class ButtonTableTests : IDisposable
{
    /// <summary>Level at which the popups are opened. All features are available there.</summary>
    private const int Level = 20;

    /// <summary>
    /// Each inner array has the steps that lead to one screen, in the same form as the popup states
    /// of PopUpCatalog, so both go through the same loop.
    /// </summary>
    private static readonly Action<TestGame>[][] Screens =
    [
        [static game => game.Open(3)],
        [
            static game =>
            {
                SaveManager.IsColorLevelCompleted = SaveManager.IsColorLevelSplashShown = true;
                game.Open(13);
            },
        ],
        [
            static game =>
            {
                game.GoTo(ScreenType.MainMenu);
                // Popups may appear one after another, so the loop ends only once they stop.
                // Without any it takes three passes of one second; closing one sets the counter
                // back, and two more passes without a popup must follow.
                for (var quiet = 0; quiet < 3; quiet++)
                {
                    game.Wait(1);
                    // Copied to a list because closing a popup can change the stage during the
                    // enumeration.
                    foreach (var popUp in game.Screen.Stage.FindAll<PopUp>().ToList())
                    {
                        popUp.Closed();
                        quiet = 0;
                    }
                }
            },
        ],
    ];

    private readonly TestFiles files = new();
    private readonly TestGame game;
    private readonly EffectRecorder recorder;
    private readonly List<string> table = [];

    public ButtonTableTests()
    {
        PopUpCatalog.Prepare(files);
        TextKeys.Show(files);
        game = new();
        recorder = new(game);
        DailyChallengeManager.Instance.IsSplashShown = true;
    }

    [Fact]
    public void Popups_and_screens_show_and_do_what_the_table_says()
    {
        foreach (var states in Screens.Concat(PopUpCatalog.States))
        {
            var known = new HashSet<string>();
            for (var shown = 1; shown <= states.Length; shown++)
            {
                // Three states are shown as steps 1, 1-2 and 1-3, since a later state builds on
                // the earlier ones. They share the known lines, so each adds only what is new.
                AddState(states[..shown], known);
            }
        }

        ReviewedTable.AssertMatches("buttons.txt", table);
    }

    public void Dispose()
    {
        recorder.Dispose();
        game.Dispose();
        files.Dispose();

        // Restore the default settings for other tests.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }

    /// <summary>Adds one state of a popup to the table.</summary>
    /// <param name="known">Lines of the popup's earlier states, which aren't repeated.</param>
    private void AddState(Action<TestGame>[] steps, HashSet<string> known)
    {
        Show(steps, popUp => Add($"\n{GetName(popUp)}: {string.Join(", ", recorder.GetContent(popUp))}"));
        // Ends when Click returns null because no button has this index.
        for (var index = 0; OpenAndClick(index, buys: false) is { } line; index++)
        {
            Add(line);
            if (line.Contains("after canceling", StringComparison.Ordinal))
            {
                // A canceled purchase shows that the button leads to the store, so the same button
                // is clicked again to buy. It exists, as the state was set up in the same way.
                Add(OpenAndClick(index, buys: true)!);
            }
        }

        string? OpenAndClick(int index, bool buys)
        {
            var result = (string?)null;
            Show(steps, popUp => result = Click(popUp, index, buys));
            return result;
        }

        static string GetName(SceneObject popUp) =>
            popUp.Parent == null ? $"{ScreenTransitionManager.CurrentScreen}" : popUp.Name;

        // Replaces the won number wherever it occurs in the line, so the same amount in another
        // effect disappears too.
        void Add(string line)
        {
            // The coins for a level depend on its words.
            line = WonCoins().Match(line) is { Success: true } coins ? line.Replace(coins.Value, "coins") : line;
            if (known.Add(line))
            {
                table.Add(line);
            }
        }
    }

    /// <summary>Clicks a button and describes the result. Returns null if there is no such button.</summary>
    /// <param name="buys">Whether to buy or to cancel if the store opens.</param>
    private string? Click(SceneObject part, int index, bool buys)
    {
        // The index counts only buttons that can be clicked at the moment, not disabled or covered
        // ones.
        var button = part.FindAll<OrreryButton>()
            .Where(button => button.Interactable && game.Screen.Stage.Pointer.CanClick(button.Object))
            .ElementAtOrDefault(index);
        if (button == null)
        {
            return null;
        }

        var name = string.Join(" ", recorder.GetContent(button.Object).DefaultIfEmpty(button.Object.Name));
        var before = recorder.GetContent(part);
        var popUps = game.Screen.Stage.FindAll<PopUp>().Count();
        // Discards what happened while the popup opened, so that only effects of the click are
        // reported.
        recorder.Take();
        game.Screen.Tap(TestGame.PositionOf(button));
        game.Wait(2);
        // New content is compared only if the popup is still there and no other opened or closed.
        var isSame = !part.IsDestroyed && game.Screen.Stage.FindAll<PopUp>().Count() == popUps;
        var shown = isSame ? string.Join(", ", recorder.GetContent(part).Except(before)) : "";
        var result = $"    {name} -> {recorder.Take(shown)}";
        if (AdNetwork.Instance.Screen.IsOpen)
        {
            game.WatchAd();
            return $"{result}\n        after the ad -> {recorder.Take()}";
        }

        // If the payment dialog is itself the popup being examined, its buttons are treated like
        // any others.
        if (PopUpsManager.CurrentPopUp is PurchaseSheet sheet && sheet.Object != part)
        {
            var buttons = sheet.Object.FindAll<Button>();
            game.Screen.Tap(TestGame.PositionOf(buys ? buttons.First() : buttons.Last()));
            game.Wait(3);
            // The line for buying leaves out the click's own effects, which the canceled run has
            // already listed.
            return buys
                ? $"        after buying -> {recorder.Take()}"
                : $"{result}\n        after canceling -> {recorder.Take()}";
        }

        return result;
    }

    /// <summary>Opens a popup or screen, examines it, and closes it again.</summary>
    private void Show(Action<TestGame>[] steps, Action<SceneObject> examine)
    {
        // An earlier click may have led to another level.
        if (TestGame.Level != Level)
        {
            game.Open(Level);
        }

        // Earlier clicks may have changed these values. Resetting them makes the result of a
        // button independent of the buttons before it.
        SaveManager.Coins = 5000;
        SaveManager.Hints = 5;
        SaveManager.SoundEnabled = true;
        SaveManager.MusicEnabled = false;
        SaveManager.CoinEconomy_FreeCoinsLastClaimTime = DateTime.MinValue;
        Locally.ChangeSelectedLanguageId("en");
        EconomyManager.Instance.Config.doubleRevivePrice = false;
        var step = 0;
        PopUpCatalog.GoThrough(game, [steps], () =>
        {
            // The callback runs after each step, but only the last step completes the state to be
            // examined.
            if (++step == steps.Length)
            {
                game.Wait(0.5);
                examine(
                    PopUpsManager.CurrentPopUp is { IsActiveAndEnabled: true } popUp
                        ? popUp.Object
                        : game.Screen.Stage.Root
                );
            }
        });
        PopUpCatalog.CloseEverything(game);
    }

    /// <summary>
    /// Matches only the digits: "amount=46, receive_reason=double_level_win" becomes "amount=coins,
    /// receive_reason=double_level_win".
    /// </summary>
    [GeneratedRegex(@"(?<=LevelComplete: .*\(coin\), \+)\d+|(?<=amount=)\d+(?=, receive_reason=double_level_win)")]
    private static partial Regex WonCoins();
}
