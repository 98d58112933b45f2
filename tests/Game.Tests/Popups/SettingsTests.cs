/*
 * Plays through the settings and pause popups: switches, keyboard, window size, support mail,
 * restart and language. The class itself serves as the desktop, so text to copy and addresses to
 * open end up in its fields instead of leaving the game. It also listens to the log to collect the
 * analytics properties that the switches change. The constructor installs both hooks, which are
 * static, and Dispose must take them back for the tests that follow.
 */
namespace Lexora.Game.Tests.Popups;

public sealed class SettingsTests : IDisposable, IDesktop
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();
    /// <summary>
    /// Read before the constructor replaces it, so that Dispose can put the previous desktop back.
    /// </summary>
    private readonly IDesktop desktop = Desktop.Current;
    private readonly List<string> properties = [];
    private string copied = "";
    private string mail = "";
    /// <summary>
    /// While null, a request for a mail is answered at once. A test that sets it decides itself
    /// when the mail client has started.
    /// </summary>
    private TaskCompletionSource<bool>? starting;
    private int mails;

    public SettingsTests()
    {
        Desktop.Current = this;
        Log.LineWritten += Listen;
    }

    [Fact]
    public void Settings_change_only_when_the_player_clicks_their_switches()
    {
        SaveManager.HapticEnabled = false;
        // Calls Closed directly, which skips the closing animation. Without a vibration function
        // the popup offers no switch for it, so the function is set before the second opening.
        game.Open(PopUpType.Pause).Closed();
        Assert.DoesNotContain("Vibration", game.Texts);
        HapticsManager.Vibrate = static _ => { };
        var popup = game.Open(PopUpType.Pause);
        Assert.Equal(
            (true, true, false),
            (SaveManager.SoundEnabled, SaveManager.MusicEnabled, SaveManager.HapticEnabled)
        );
        // Opening the popup sets its switches to the saved values, which must not be reported as a
        // change.
        Assert.Empty(properties);

        var events = new List<string>();
        void Record(string name, EventParameters parameters) => events.Add(name);
        Numbers.DesignEventEnricher += Record;

        // Click on the icon, the name and the switch.
        foreach (var (name, below) in ((string, float)[])[("Sound effects", -80), ("Music", 0), ("Vibration", 70)])
        {
            game.Screen.Tap(game.Screen.PositionOf(name) + new Vector2(0, below));
        }

        Assert.Equal(
            (false, false, true),
            (SaveManager.SoundEnabled, SaveManager.MusicEnabled, SaveManager.HapticEnabled)
        );
        Numbers.DesignEventEnricher -= Record;
        Assert.Equal(["sound_button", "music_button", "haptics_button"], events);
        // Each value is the opposite of the one before: sound and music were on, vibration was
        // off. One entry per switch shows that a click isn't handled twice.
        Assert.Equal(["is_sound_on - false", "is_music_on - false", "is_haptic_on - true"], properties);
        popup.Closed();
        HapticsManager.Vibrate = null;
    }

    [Fact]
    public void Switching_the_sound_on_can_be_heard()
    {
        List<string> clicks = [];
        // Hides the method of the same name in the class, so adding and removing it leaves the
        // listener of the constructor alone.
        void Listen(LogLevel level, string line) =>
            clicks.AddRange(line.Contains("SFX: button_click") ? [line] : Array.Empty<string>());
        SaveManager.SoundEnabled = false;
        game.Open(PopUpType.Settings);
        Log.LineWritten += Listen;
        game.Tap("Sound effects");
        Log.LineWritten -= Listen;
        // The sound is off when the click begins, so its own click sound is heard only if the
        // setting changes first.
        Assert.StartsWith("[AudioManager] Playing SFX: button_click", Assert.Single(clicks));
    }

    [Fact]
    public void Enter_key_clicks_the_main_button_of_only_the_topmost_popup()
    {
        var info = PopUpsManager.ShowInfoPopUp("SOMETHING_WRONG", "LEVEL_UNREADABLE", "HOME")!;
        game.Wait(0.5);
        var settings = game.Open(PopUpType.Settings);
        game.Wait(0.5);
        // Only the topmost popup darkens what lies behind it, so the dimmer of the lower one is at
        // 0 and returns to 1 when the upper one has closed.
        Assert.Equal([0, 1], new[] { info, settings }.Select(static popUp => popUp.Dimmer!.Weight));

        // Enter must click nothing in the settings, which have several buttons and no default one.
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.True(settings.IsActiveAndEnabled);
        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.Equal(1, info.Dimmer!.Weight);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.True(info.IsDestroyed);
    }

    [Theory]
    [InlineData(540, 960, 1)]
    [InlineData(1280, 720, 1.35f)]
    public void Popup_is_enlarged_in_a_wide_window(int width, int height, float scale)
    {
        var popup = game.Open(PopUpType.Settings);
        // Resized while the popup is open, so the scale has to follow the window and not just be
        // set at the opening.
        game.Screen.Resize(width, height);
        game.Wait(0.1);
        Assert.Equal(scale, popup.Object.Find("Content/Card")!.Box.Scale.X);
    }

    [Fact]
    public void Tall_popup_is_enlarged_only_until_its_emblem_reaches_the_top_of_the_window()
    {
        game.Screen.Resize(1280, 720);
        var card = game.Open<ConsentPopup>().Object.Find("Content/Card")!;
        game.Wait(0.5);
        // The range lies between no enlargement and the full 1.35 of a wide window, so the height
        // of the card must have limited it.
        Assert.InRange(card.Box.Scale.X, 1.01f, 1.34f);
        Assert.InRange(card.Find("Emblem")!.Box.CanvasRect.Top, 0, 60);
    }

    [Fact]
    public void First_arrow_key_in_the_pause_menu_selects_the_button_that_resumes()
    {
        var pause = game.Open(PopUpType.Pause);
        game.Wait(0.5);
        game.Screen.Stage.Pointer.StepSelection(Vector2.UnitY);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.False(pause.IsActiveAndEnabled);
        // The first selection must not be the button that copies the player ID.
        Assert.Empty(copied);
    }

    [Fact]
    public void Support_mail_contains_the_permanent_player_ID()
    {
        game.Open(PopUpType.Settings);
        var id = PlayerSave.Instance.UserId;
        Assert.Contains(id, game.Texts);
        game.Tap("(Copy)");
        Assert.Equal(id, copied);
        Assert.Contains("Copied", game.Texts);

        // This test has no mail program, so the game shows the support address instead.
        game.Tap("Contact support");
        // The mail request reports failure, as Open returns false. The message with the address
        // must still be there after more than 10 s, to give the player time to copy it.
        game.Wait(0.3);
        game.Wait(10);
        Assert.Contains(game.Texts, text => text.Contains("help@lexora.example"));
        game.Screen.Tap(TestGame.PositionOf(PopUpsManager.CurrentPopUp!.Object.FindAll<Button>().Last()));
        Assert.Equal("help@lexora.example", copied);
        Assert.Contains($"player%20{id}", mail);
        Assert.Contains(Uri.EscapeDataString(Machine.Model), mail);
        // "%7B" is an escaped opening brace, which would mean that a placeholder of the mail's
        // text was not filled in.
        Assert.DoesNotContain("%7B", mail);
        Assert.Equal(id, PlayerSave.Instance.UserId);
    }

    [Fact]
    public void Pressing_twice_while_the_mail_client_starts_opens_one_mail()
    {
        // Leaves the first mail request unfinished, so the second one comes while the client is
        // still starting and must not open another mail.
        starting = new();
        Ask();
        Ask();
        Assert.Equal(1, mails);

        starting.SetResult(true);
        // Lets the game see the finished task. The next request counts again, which makes 2 in all
        // for three presses.
        game.Wait();
        Ask();
        Assert.Equal(2, mails);

        void Ask()
        {
            game.Open(PopUpType.Settings);
            game.Tap("Contact support");
            game.Wait(0.5);
            Assert.False(PopUpsManager.IsOpen(PopUpType.Settings, out _));
        }
    }

    [Fact]
    public void Restart_in_the_pause_menu_needs_two_clicks()
    {
        var restarts = new List<LevelRestartEvent>();
        EventManager.Instance.Subscribe(new EventListener<LevelRestartEvent>(restarts.Add));
        game.Open(PopUpType.Pause);
        game.Tap("Restart");
        game.Wait(0.3);
        // A click elsewhere withdraws the first one, so the next click on "Restart" asks again and
        // only the one after it restarts.
        game.Tap("Paused");
        game.Tap("Restart");
        game.Wait(0.3);
        Assert.Empty(restarts);
        game.Tap("Restart");
        Assert.Single(restarts);
    }

    [Fact]
    public void Restart_confirmation_keeps_its_position_next_to_the_button_after_a_resize()
    {
        var popup = game.Open(PopUpType.Pause).Object;
        game.Tap("Restart");
        game.Wait(3);
        game.Screen.Resize(1280, 720);
        game.Wait();
        // Place of the confirmation that was open during the resize. It is compared with one
        // opened in the new window size, rounded to whole pixels.
        var place = Place();
        game.Tap("Paused");
        game.Tap("Restart");
        game.Wait(1);
        Assert.Equal(Place(), place);

        SKRectI Place() => SKRectI.Round(popup.Find<RestartTooltip>()!.Box.CanvasRect);
    }

    [Fact]
    public void Restart_warning_mentions_lost_hints_even_if_a_sync_has_changed_the_current_level()
    {
        game.Open(5);
        Assert.True(WordManager.Instance.ShowHint());
        game.Wait(1);
        // Level 5 is still on the board with its hint, so the warning has to follow the running
        // level and not the saved number.
        SaveManager.CurrentLevel = 9;
        game.Open(PopUpType.Pause);
        game.Tap("Restart");
        game.Wait(0.3);
        Assert.Contains("Press again to start over without these hints", game.Texts);
    }

    [Fact]
    public void Language_selection_warns_that_the_current_level_restarts()
    {
        const string Warning = "Changing the language restarts the level";
        game.Open(5);
        Assert.True(IsWarned(PopUpType.Pause));
        game.GoTo(ScreenType.MainMenu);
        // The unfinished level 5 still counts in the main menu. After it is solved, no level is
        // left to restart and the warning must be gone.
        Assert.True(IsWarned(PopUpType.Settings));
        game.GoToBoard();
        game.Solve();
        game.GoToLobby();
        game.CloseLobbyPopups();
        Assert.False(IsWarned(PopUpType.Settings));

        bool IsWarned(PopUpType settings)
        {
            game.Open(settings);
            game.Tap("Language");
            game.Wait(0.5);
            var isWarned = game.Texts.Contains(Warning);
            // The first press closes the language selection and the second one the settings, so
            // the next call starts without popups.
            game.Screen.PressBack();
            game.Wait(0.5);
            game.Screen.PressBack();
            game.Wait(0.5);
            return isWarned;
        }
    }

    [Theory]
    [InlineData(PopUpType.Pause)]
    [InlineData(PopUpType.Settings)]
    public void Changing_the_language_loads_its_levels(PopUpType type)
    {
        var ends = new List<string>();
        void ListenToEnds(LogLevel level, string line) =>
            ends.AddRange(line.StartsWith("[Analytics] Raising level_over ") ? [line] : []);
        Log.LineWritten += ListenToEnds;
        // A recognizable number of swipes, which must appear in the one level_over event that the
        // change of language raises.
        SaveManager.SetSwipesMade(GameType.MainGame, 77);
        game.Open(type);
        game.Tap("Language");
        game.Wait(0.4);
        game.Tap("Deutsch");
        // Choosing a language already translates the button, but the game's language changes only
        // when that button is tapped.
        Assert.Contains("Weiter", game.Texts);
        Assert.Equal("en", Locally.SelectedLanguage);
        game.Tap("Weiter");
        game.WaitFor(
            () => type == PopUpType.Settings ? !PopUpsManager.IsOpen<LoadingPopup>() : !PopUpsManager.PopUpOpen,
            "the new language"
        );
        Assert.Equal(("de", "de"), (Locally.SelectedLanguage, Locally.GetDeviceSavedLanguageCode()));
        Assert.Equal("de", LevelsRepositoryService.WordsLanguage);
        Log.LineWritten -= ListenToEnds;
        Assert.Contains("77", Assert.Single(ends));
        if (type == PopUpType.Pause)
        {
            game.GoToBoard();
            Assert.All(WordManager.Instance.words, static word => Assert.NotEqual("", word.WordText));
        }
        else
        {
            Assert.Contains("Einstellungen", game.Texts);
        }
    }

    /// <summary>
    /// The desktop is put back after the game has ended, so a request made while it shuts down
    /// still comes here.
    /// </summary>
    public void Dispose()
    {
        Log.LineWritten -= Listen;
        game.Dispose();
        Desktop.Current = desktop;
        files.Dispose();
    }

    void IDesktop.CopyText(string text) => copied = text;

    bool IDesktop.Open(Uri address)
    {
        // Keeps the escaped form of the address, which the checks of the mail rely on, and reports
        // that nothing was opened.
        mail = address.AbsoluteUri;
        return false;
    }

    Task<bool> IDesktop.OpenMail(Uri address, IReadOnlyList<string> attachments)
    {
        mails++;
        // Without a pending start, a mail without attachments goes through Open, which records it
        // and reports failure.
        return starting?.Task ?? Task.FromResult(attachments.Count == 0 && ((IDesktop)this).Open(address));
    }

    void IDesktop.Quit() { }

    private void Listen(LogLevel level, string line)
    {
        // Cuts a line such as "... is_sound_on - False" down to "is_sound_on - false". A line that
        // matches has to contain "is_" as well, because the range can't start at -1.
        if (line.Contains("_on - "))
        {
            properties.Add(line[line.IndexOf("is_", StringComparison.Ordinal)..].ToLowerInvariant());
        }
    }
}
