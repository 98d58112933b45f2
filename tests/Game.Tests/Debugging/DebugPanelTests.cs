/*
 * Opens the debug panel through its hidden button and checks who can open it, what it offers and
 * what its options do to the save, the network and the player segment. The class itself takes the
 * place of Desktop.Current, so a request to quit only sets hasQuit and the test process goes on.
 * Tests that need a restart dispose the game, change the stored or backend data and assign a new
 * TestGame to the field. Desktop.Current and the backend settings are static, so Dispose puts them
 * back for the next test.
 */
namespace Lexora.Game.Tests.Debugging;

public sealed class DebugPanelTests : IDisposable, IDesktop
{
    private readonly TestFiles files = new();
    /// <summary>
    /// Created after files, because initializers run in the order of the fields. It is not
    /// readonly, since tests replace it to simulate the next start.
    /// </summary>
    private TestGame game = new();
    /// <summary>
    /// Keeps the previous desktop. The initializer runs before the constructor body, which replaces
    /// Desktop.Current.
    /// </summary>
    private readonly IDesktop desktop = Desktop.Current;
    private bool hasQuit;

    public DebugPanelTests() => Desktop.Current = this;

    [Fact]
    public void Debug_panel_opens_only_for_test_users_after_three_quick_clicks()
    {
        // Five clicks are more than enough to open the panel, so its absence comes from the
        // missing Initialize and not from the number of clicks.
        ClickHiddenButton(5);
        Assert.DoesNotContain("Debug", game.Texts);

        DebugService.Instance.Initialize();
        // A repeated call must not create a second panel or button. Assert.Single below would find
        // two "Debug" titles.
        DebugService.Instance.Initialize();
        ClickHiddenButton(2);
        // The pause breaks the series, so 2 + 1 clicks do not count as three quick ones.
        game.Wait(1);
        ClickHiddenButton(1);
        Assert.DoesNotContain("Debug", game.Texts);

        // The hidden button also works while a tutorial restricts the input.
        VexInputModule.Instance.RestrictInput([game.Screen.Stage.FindAll<PauseButton>().First().Object]);
        ClickHiddenButton(3);
        Assert.Single(game.Texts, "Debug");
        game.Screen.PressBack();
        Assert.DoesNotContain("Debug", game.Texts);
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    [InlineData(400, 900)]
    [InlineData(700, 900)]
    public void Hidden_debug_button_does_not_cover_other_buttons(int width, int height)
    {
        DebugService.Instance.Initialize();
        // Resized before the level opens, so the board and the main menu are both laid out for the
        // tested size.
        game.Screen.Resize(width, height);
        game.Open(8);
        Compare();
        game.GoTo(ScreenType.MainMenu);
        Compare();

        // Compares the rectangles on the canvas, so an overlap is found even where the two buttons
        // would not react to the same tap. The name of the covered button appears in the failure
        // message.
        void Compare()
        {
            var hiddenButton = game.Screen.Stage.FindAll<HiddenDebugButton>().Single().Box.CanvasRect;
            Assert.All(game.Screen.Stage.FindAll<OrreryButton>(), button =>
                Assert.False(button.Box.CanvasRect.IntersectsWith(hiddenButton), button.Object.Name)
            );
        }
    }

    [Fact]
    public void Debug_panel_shows_the_options_of_the_current_screen()
    {
        DebugService.Instance.Initialize();
        game.GoTo(ScreenType.MainMenu);
        ClickHiddenButton(3);
        Assert.Contains("Start Level", game.Texts);
        Assert.DoesNotContain("Complete Level", game.Texts);

        game.Tap("Give Hints");
        Assert.Equal(100, SaveManager.Hints);
        game.Tap("Start Level");
        game.GoToBoard();
        ClickHiddenButton(3);
        Assert.Contains("Complete Level", game.Texts);
        Assert.DoesNotContain("Start Level", game.Texts);

        game.Tap("Complete Level");
        game.WaitForPopup();
        // The option must also close the panel, or it would cover the popup of the completed
        // level.
        Assert.DoesNotContain("Debug", game.Texts);
    }

    /// <summary>
    /// Numbers outside the range move to its nearest end: -3 starts level 1 and 5000 starts level
    /// 2000.
    /// </summary>
    [Theory]
    [InlineData(-3, 1)]
    [InlineData(57, 57)]
    [InlineData(5000, 2000)]
    public void Debug_option_starts_a_level_by_its_number_within_the_valid_range(int requested, int started)
    {
        game.GoTo(ScreenType.MainMenu);
        var options = new MainMenuDebugOptions { LevelNumber = requested };
        options.Options.OfType<DebugAction>().Single(static option => option.Label == "Start Level").Act();
        game.GoToBoard();
        Assert.Equal(started, TestGame.Level);
    }

    [Fact]
    public void Deleted_save_does_not_return_at_the_next_start()
    {
        SaveManager.CurrentLevel = 40;
        SaveManager.Coins = 900;
        game.Wait(3);
        DebugService.Instance.Initialize();
        ClickHiddenButton(3);
        game.Tap("Delete Save and Restart");
        game.WaitFor(() => hasQuit, "the end of the game");
        // The old game has to be closed before the values are reloaded and the new one starts.
        // Anything it stored again while closing would then show up as level 40 or 900 coins.
        game.Dispose();
        files.ReloadValues();

        game = new();
        Assert.Equal((1, 0), (SaveManager.CurrentLevel, SaveManager.Coins));
    }

    [Fact]
    public void Game_does_not_quit_until_the_backend_has_confirmed_the_deletion_of_the_save()
    {
        game.Dispose();
        // The fault is set between two games, so that the new one already runs with a backend that
        // does not answer the save request.
        TestGame.SetFault("saveMyStateRawAsync", TestGame.Silent);
        game = new();
        DebugService.Instance.Initialize();
        ClickHiddenButton(3);
        game.Tap("Delete Save and Restart");
        game.WaitFor(() => game.Texts.Any(static text => text.Contains("has not confirmed")), "the warning");
        // The warning alone is not enough: the game must also still be running some time after it.
        game.Wait(2);
        Assert.False(hasQuit);
    }

    [Fact]
    public void Player_segment_chosen_in_the_debug_panel_applies_at_the_next_start()
    {
        game.Dispose();
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        game = new();
        DebugService.Instance.Initialize();
        ClickHiddenButton(3);
        Assert.DoesNotContain("Change segment", game.Texts);
        game.Tap("List Feature Flag Definitions");
        game.WaitFor(() => game.Texts.Contains("Change segment"), "the segments");
        // A second click must not add the segment controls again, which Assert.Single checks
        // below.
        game.Tap("List Feature Flag Definitions");
        game.Wait(0.5);
        Assert.Single(game.Texts, "Change segment");

        // Among the selectors on the panel, the one for segments is recognised by its non-empty
        // EnumOptions.
        var segment = game.Screen.Stage.FindAll<VexSelector>().Single(static choice => choice.EnumOptions.Count > 0);
        // One step to the right moves from option 0 to option 1. The active segment must not
        // change yet, as the choice takes effect after the restart.
        game.Screen.Tap(TestGame.PositionOf(segment.RightButton));
        Assert.NotEqual(segment.EnumOptions[1], SkyloomService.Instance.SegmentName);
        game.Tap("Change segment");
        game.WaitFor(() => hasQuit, "the end of the game");
        game.Dispose();

        game = new();
        Assert.Equal(segment.EnumOptions[1], SkyloomService.Instance.SegmentName);
    }

    [Fact]
    public void Offline_switch_in_the_debug_panel_changes_the_network_only_when_clicked()
    {
        // Sets a known state before the handler is added, so this change is not among the reports.
        NetworkManager.TestNetworkOn();
        var reports = new List<bool>();
        NetworkManager.OnNetworkChanged += reports.Add;
        DebugService.Instance.Initialize();
        ClickHiddenButton(3);
        // Showing the switch with its current value must not count as a change.
        Assert.Empty(reports);

        for (var press = 0; press < 2; press++)
        {
            // The height comes from the label, while 930 is the fixed horizontal position of the
            // switch in the same row. The first press reports false (offline), the second true.
            game.Screen.Tap(new Vector2(930, game.Screen.PositionOf("Offline").Y));
        }

        Assert.Equal([false, true], reports);
    }

    [Fact]
    public void Debug_panel_keeps_its_scroll_position_when_a_value_changes()
    {
        DebugService.Instance.Initialize();
        ClickHiddenButton(3);
        var list = game.Screen.Stage.FindAll<DebugPanel>().Single().Object.FindAll<ScrollView>().Single();
        // Scrolls in steps of 200 until the value and its button are visible together, since both
        // are needed for the comparison.
        for (var offset = 0; !game.Texts.Contains("Planned") || !game.Texts.Contains("Cancel All"); offset += 200)
        {
            list.ScrollTo(offset);
            game.Wait(0.1);
        }

        var position = game.Screen.PositionOf("Cancel All");
        game.Tap("Cancel All");
        Assert.Contains("none", game.Texts);
        // The same position shows that the new text "none" was put in place without the list
        // jumping back to its start.
        Assert.Equal(position, game.Screen.PositionOf("Cancel All"));
    }

    [Fact]
    public void Deleting_the_settings_cache_keeps_the_support_log()
    {
        var cache = Path.Combine(Files.DataFolder, "configs", "prod");
        Directory.CreateDirectory(cache);
        // Writes an entry, so that the support folder exists and could be lost.
        SupportLogService.Instance.LogSwap("APPLE", "PEAR");
        Run("Delete Configs Cache");
        // The second run finds no folder and must not fail.
        Run("Delete Configs Cache");
        Files.Flush();
        Assert.False(Directory.Exists(cache));
        Assert.True(Directory.Exists(SupportLogService.SupportFolder));
    }

    [Fact]
    public void Clicking_the_hint_reward_on_the_debug_panel_selects_the_next_amount()
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        // 4 is not among the selectable amounts, so the first click goes to the first of them, 3.
        // Seven clicks then pass 99 and show the return to 3.
        settings.HintsPerRewardedAd = 4;
        var text = DebugField.Text("Hints (x)");
        text.Add(new HintRewardConfigUpdater());
        game.Screen.Stage.Root.Add(
            new SceneObject("Hints")
            {
                new Group { Order = Layers.Debug },
                text,
            }
        );
        game.Wait();

        var seen = new List<string>();
        for (var tap = 0; tap < 7; tap++)
        {
            game.Screen.Tap(TestGame.PositionOf(text.Get<Caption>()!));
            seen.Add(text.Get<Label>()!.Text);
        }

        Assert.Equal(
            "Hints (3), Hints (9), Hints (30), Hints (50), Hints (99), Hints (3), Hints (9)",
            string.Join(", ", seen)
        );
    }

    /// <summary>
    /// The game goes first because it still uses the files, which are released last.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        TestGame.SetBackend(TestGame.FastBackend);
        Desktop.Current = desktop;
        files.Dispose();
    }

    void IDesktop.CopyText(string text) { }

    bool IDesktop.Open(Uri address) => false;

    void IDesktop.Quit() => hasQuit = true;

    /// <summary>Runs a debug option without the panel.</summary>
    private static void Run(string label) =>
        new GlobalDebugOptions().Options.OfType<DebugAction>().Single(option => option.Label == label).Act();

    /// <summary>
    /// Clicks 0.1 s apart, which is quick enough for three of them to open the panel. The final
    /// wait lets the panel appear before the caller looks for it.
    /// </summary>
    private void ClickHiddenButton(int times)
    {
        for (; times > 0; times--)
        {
            game.Screen.Tap(new Vector2(60, 1890));
            game.Wait(0.1);
        }

        game.Wait(0.1);
    }
}
