/*
 * Checks that popups can be used with the keyboard. The largest test presses Enter or Escape in
 * the popups of PopUpCatalog, works out from their buttons and settings whether a reaction is due,
 * and collects the names of those that fail to react. The other tests move the selection through
 * the stage's Pointer and check where it lands.
 */
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Popups;

public sealed class PopUpKeyTests : IDisposable
{
    /// <summary>Popups that ignore the Escape key, with the reason.</summary>
    private static readonly Dictionary<Type, string> IgnoringEscape = new()
    {
        [typeof(GiftPopup)] = "the key must not skip a reward",
        [typeof(ConsentPopup)] = "there is no default answer",
        [typeof(OutOfEnergyPopup)] = "every answer costs something or ends the level",
        [typeof(UpdatePopUp)] = "the game can't be played without the update",
        [typeof(WrongLevelPopup)] = "the level can't be played",
        [typeof(NoConnectionPopup)] = "the game can't continue without a connection",
        [typeof(ErrorRestartPopup)] = "the game can't continue without a restart",
    };

    /// <summary>Restores the default settings for other tests.</summary>
    public void Dispose()
    {
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }

    [Theory]
    [InlineData("Enter")]
    [InlineData("Escape")]
    public void Every_popup_with_a_main_or_close_button_can_be_answered_with_the_keyboard(string key)
    {
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        var ignored = new List<string>();
        // Only the first state of each popup is visited, as the range keeps one element.
        PopUpCatalog.GoThrough(game, PopUpCatalog.States.Select(static states => states[..1]), () =>
        {
            var popUp = PopUpsManager.CurrentPopUp!;
            // The target and the texts are recorded before the key press, because an answer can
            // close the popup or change both. The target is null if the popup has no main button.
            var mainButton = game.Screen.Stage.Pointer.DefaultTarget();
            var isClicked = false;
            mainButton?.Get<OrreryButton>()?.OnClicked += () => isClicked = true;
            var hasCloseButton = popUp
                .Object.FindAll<Picture>()
                .Any(static picture => picture.Name == "close" && picture.Object.Parent?.Parent?.Get<Button>() != null);
            var texts = game.Texts;
            if (key == "Enter")
            {
                game.Screen.Stage.Pointer.ClickSelected();
            }
            else
            {
                game.Screen.PressBack();
            }

            game.Wait(0.4);
            // One sign is enough: a click on the main button, disabled input, another or no
            // current popup, or changed texts. The last covers popups that stay open and just show
            // something new.
            var isAnswered =
                isClicked
                || !popUp.InputEnabled
                || PopUpsManager.CurrentPopUp != popUp
                || !game.Texts.SequenceEqual(texts);
            // Enter needs a main button. Escape needs a main or close button, a popup that allows
            // the back button, and no entry in IgnoringEscape. That lookup uses the exact type, so
            // a derived popup needs its own entry.
            var isExpected =
                key == "Enter"
                    ? mainButton != null
                    : (mainButton != null || hasCloseButton)
                        && popUp.SystemBackButton
                        && !IgnoringEscape.ContainsKey(popUp.GetType());
            if (isExpected && !isAnswered)
            {
                ignored.Add(popUp.Object.Name);
            }

            // Return to the board if the key press has opened another screen, because most popups expect a board.
            game.Wait(1);
            if (ScreenTransitionManager.CurrentScreen != TransitionScreenType.Gameplay || TransitionScreen.Up != null)
            {
                game.GoToBoard();
            }
        });
        Assert.Empty(ignored);
    }

    [Fact]
    public void Button_that_opened_a_popup_is_selected_again_after_the_popup_was_closed_with_Escape()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        game.Open(PopUpType.Pause);
        var pointer = game.Screen.Stage.Pointer;
        // Steps on until the language button is selected. Nothing is selected at first, which the
        // null check treats as another reason to continue.
        while (pointer.Selected?.Name != LocallyKeys.SELECT_LANGUAGE)
        {
            pointer.StepThrough();
            game.Wait(0.2);
        }

        pointer.ClickSelected();
        game.Wait(0.5);
        pointer.StepThrough();
        game.Wait(0.2);
        // Proves that the selection has moved into the language list. Otherwise the final check
        // would pass even if Escape restored nothing.
        Assert.Equal("English", pointer.Selected?.Name);

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.Equal(LocallyKeys.SELECT_LANGUAGE, pointer.Selected?.Name);
    }

    [Fact]
    public void First_arrow_key_in_the_language_list_selects_the_current_language()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        game.Open<LanguageSelectPopup>().Initialize(TransitionScreenType.Settings, null, null);
        foreach (var language in (string[])["English", "Français"])
        {
            game.Tap(language);
            // The tap makes the language current, and the arrow key must then select that entry
            // itself, not the one below it. Two languages are tried so that always selecting the
            // first entry would fail.
            game.Screen.Stage.Pointer.StepSelection(Vector2.UnitY);
            game.Wait(0.2);
            Assert.Equal(language, game.Screen.Stage.Pointer.Selected?.Name);
        }
    }
}
