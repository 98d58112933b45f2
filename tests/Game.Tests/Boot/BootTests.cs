/*
 * Starts the headless game against a simulated backend, consent platform and content host, and
 * checks what the player sees, what is logged and what is saved. Failures are configured through
 * static calls on TestGame or overridden settings before a game is created, while RepairBackend
 * changes the backend of a game that is already running. A game built with BootScene.Build() is
 * watched while it starts, and tests of saved state run several games in a row on the same data.
 * Since the simulated settings are static, Dispose puts them back after a test.
 */
namespace Lexora.Game.Tests.Boot;

/// <summary>Tests the startup of the whole game with working and failing services.</summary>
public sealed class BootTests : IDisposable
{
    /// <summary>
    /// Expected log lines of the startup, in order. Lines whose order depends on response times are left out.
    /// </summary>
    private static readonly string[] Order =
    [
        "[ServicesController] [ConsentService] SetupInitialDebugMode() called - debugMode: False",
        "[ServicesController] NetworkManager initialized",
        "[ServicesController] ConfigureCredentials() called",
        "[ServicesController] All credentials configured",
        "[ServicesController] TryInitialize() called",
        "[ServicesController] Initialize() called",
        "[ServicesController] InitializeSaveService() called",
        "[ServicesController] OnLocalSaveInitialized() called",
        "[ServicesController] SendAppLaunchInitiatedAnalyticsEvent() called",
        "[ServicesController] SaveService initialization started",
        "[ServicesController] InitializeSkyloom() called",
        "[ServicesController] Skyloom events subscribed",
        "[ServicesController] Skyloom initialization started",
        "[ConsentService] ---- PHASE 1 START ---- InitializeConsent()",
        "[ServicesController] Initialize() completed",
        "[ServicesController] TryInitialize() completed",
        "[ServicesController] Skyloom auth started",
        "[ServicesController] InitializeRemoteConfig() called",
        "[ServicesController] RemoteConfig initialization started",
        "[ServicesController] RemoteConfig initialization started",
        "[ServicesController] OnSkyloomAuthenticated() called - IsDeveloper: False",
        "[ServicesController] Skyloom authenticated - userid: ***",
        "[ServicesController] UpdateIsTestUser() called - isTestUser: False",
        "[ServicesController] SendLoginSuccessAnalyticsEvent() called",
        "[ConsentService] ---- PHASE 2 START ---- waiting for Amplitude before InitializeDoNotSell()",
        "[ServicesController] InitializeNumbersService() called",
        "[ServicesController] NumbersService initialized",
        "[ConsentService] Amplitude ready - calling InitializeDoNotSell()",
        "[ConsentService] ---- HANDOFF TO ADS ---- hasConsent: True, doNotSell: False",
        "[ServicesController] UnsubscribeFromEvents() called",
        "[ServicesController] All events unsubscribed successfully",
    ];

    /// <summary>
    /// Holds the data and settings overrides of one test. Games created one after the other in a
    /// test share them, so a later game finds the save of an earlier one until DeleteValues()
    /// removes it.
    /// </summary>
    private readonly TestFiles files = new();

    [Theory]
    [MemberData(nameof(ServiceFailures))]
    [ExpectedErrors(
        "[SkyloomRemoteConfigs]",
        "ConfigsLoadException",
        "ConfigsDeserializeException",
        "The content host doesn't respond",
        "Skyloom failed to initialize",
        "SDK auth failed",
        "Personalization.All failed",
        "ListMyStates failed",
        "Cloud save failed",
        "The consent platform doesn't start"
    )]
    public void Startup_service_failure_is_tolerated_or_shows_its_own_error_message(
        string service,
        string failure,
        string? message
    )
    {
        // The service name selects which simulator gets the failure: the two settings class names
        // stand for the content host and the consent platform, and other names go to the backend
        // as method names, with "*" covering them all.
        if (service == nameof(ContentHostSettings))
        {
            files.OverrideSettings(typeof(ContentHostSettings), failure);
        }
        else if (service == nameof(ConsentSettings))
        {
            TestGame.SetConsent(failure);
        }
        else
        {
            TestGame.SetFault(service, failure);
        }

        using var game = new TestGame(BootScene.Build());
        // No expected message means that the failure must be tolerated: the test passes once the
        // board is reached, without looking at any text.
        if (message == null)
        {
            game.GoToBoard();
            return;
        }

        game.WaitForPopup();
        Assert.Contains(message, game.Texts);
    }

    /// <summary>
    /// A row holds the service, its failure and the expected popup text, or null if the game must
    /// start anyway. The same method can differ by failure: an unreachable "initAsync" must show
    /// "Connection lost", while a silent one must still lead to the board.
    /// </summary>
    public static TheoryData<string, string, string?> ServiceFailures() =>
        new()
        {
            { "initAsync", TestGame.Unreachable, "Connection lost" },
            { "initAsync", TestGame.Silent, null },
            { "authRawAsync", TestGame.Unreachable, "Something went wrong" },
            { "authRawAsync", TestGame.Silent, null },
            { "collectMetadata", TestGame.Unreachable, null },
            { "collectMetadata", TestGame.Silent, null },
            { "requestTimeAsync", TestGame.Unreachable, null },
            { "requestTimeAsync", TestGame.Silent, null },
            { "getMyPersonalizationAsync", TestGame.Unreachable, null },
            { "getMyPersonalizationAsync", TestGame.Silent, null },
            { "listMyStatesRawAsync", TestGame.Unreachable, null },
            { "listMyStatesRawAsync", TestGame.Silent, null },
            { "saveMyStateRawAsync", TestGame.Unreachable, null },
            { "saveMyStateRawAsync", TestGame.Silent, null },
            { "*", TestGame.Late, null },
            { nameof(ContentHostSettings), """{ "isOff": true }""", null },
            { nameof(ContentHostSettings), """{ "delay": 1000 }""", null },
            { nameof(ContentHostSettings), """{ "isSpoiled": true }""", null },
            { nameof(ConsentSettings), """{ "region": "eu", "fault": "neverStarts" }""", null },
        };

    /// <summary>
    /// The last case silences three methods at once. It has to meet the same time limit as the
    /// cases with one, which shows that the waits overlap.
    /// </summary>
    [Theory]
    [InlineData("initAsync")]
    [InlineData("authRawAsync")]
    [InlineData("getMyPersonalizationAsync", "listMyStatesRawAsync", "requestTimeAsync")]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "Skyloom failed to initialize", "The consent platform doesn't start")]
    public void Startup_waits_only_one_timeout_for_all_unresponsive_services(params string[] silent)
    {
        // This run leaves a save at level 5, which the second start must fall back on when no
        // service answers.
        using (var game = new TestGame())
        {
            game.Open(5);
        }

        // Writes the faults in one call because a case can have several. For "initAsync" the
        // result is a default entry with no delay, followed by an entry for "initAsync" with the
        // silent fault.
        TestGame.SetBackend(
            $$"""{ "faults": { "*": { "delay": 0 }, {{string.Join(", ", silent.Select(static method => $"\"{method}\": {TestGame.Silent}"))}} } }"""
        );
        TestGame.SetConsent("""{ "region": "eu", "fault": "neverStarts" }""");
        files.OverrideSettings(typeof(ContentHostSettings), """{ "delay": 1000 }""");
        // Removes the configs stored by the first run, so the second start can't use them in place
        // of the unresponsive content host. Directory.Delete throws if the folder is missing, so
        // the first run must have written it.
        Directory.Delete(Path.Combine(Files.DataFolder, "configs"), recursive: true);
        using (var game = new TestGame(BootScene.Build()))
        {
            game.WaitFor(static () => SplashScreenManager.LoadingComplete, "the game");
            // The lower bound shows that the start really waited for a timeout, the upper one that
            // the timeouts weren't added up.
            Assert.InRange(Clock.Real, 5, 13);
            Assert.Equal(5, TestGame.Level);
        }
    }

    [Theory]
    [InlineData("initAsync")]
    [InlineData("authRawAsync")]
    [ExpectedErrors("Skyloom failed to initialize", "SDK auth failed")]
    public void Player_with_a_local_save_can_play_offline_and_is_signed_in_later(string refused)
    {
        // The save must exist before the fault is set: a player without one would get an error
        // popup instead of an offline game.
        using (var game = new TestGame())
        {
            game.Open(5);
        }

        TestGame.SetFault(refused, TestGame.Unreachable);
        var log = new List<string>();
        void Listen(LogLevel level, string line) => log.Add(line);
        Log.LineWritten += Listen;
        using (var game = new TestGame())
        {
            Assert.Equal(5, TestGame.Level);
            Assert.False(SkyloomService.Instance.IsAuthenticated);
            // Repairing the backend doesn't tell the game anything. Losing and regaining the
            // focus, as when the player returns to the window, gives it the occasion to sign in
            // again.
            RepairBackend(game);
            game.Screen.Stage.NotifyFocus(false);
            game.Screen.Stage.NotifyFocus(true);
            game.WaitFor(static () => SkyloomService.Instance.IsAuthenticated, "the player to be signed in");
            // Winning level 5 after the late sign-in creates progress that the backend doesn't
            // have yet. The wait leaves time to upload it before the game closes.
            game.Win();
            game.Wait(2);
        }

        Log.LineWritten -= Listen;
        // The log covers both the offline start and the later sign-in, so exactly one match proves
        // that the step neither was skipped nor ran twice.
        Assert.Single(log, "[ServicesController] InitializeRemoteConfig() called");
        Assert.Single(log, "[ServicesController] InitializeNumbersService() called");

        // Without the local values, level 6 can only come from the state saved to the backend
        // after the late sign-in.
        files.DeleteValues();
        TestGame.SetBackend(TestGame.FastBackend);
        using (new TestGame())
        {
            Assert.Equal(6, TestGame.Level);
        }
    }

    [Fact]
    public void Link_from_a_second_game_instance_is_handled_even_during_startup()
    {
        var errors = new List<string>();
        // Keeps error lines only, as an empty list is added for other levels. The test expects
        // none at all, even though links arrive before the services exist.
        void Listen(LogLevel level, string line) => errors.AddRange(level == LogLevel.Error ? [line] : []);
        Log.LineWritten += Listen;
        using (var game = new HeadlessGame())
        {
            game.Stage.Open(FirstScene.Build("lexora://offers?target=first"));
            // Both calls come before the first frame. The second link must replace the one the
            // game was started with, and the empty one after it must not erase the second.
            _ = game.Stage.NotifyReopened("lexora://offers?target=second");
            _ = game.Stage.NotifyReopened("");

            // Run one frame. At its end, the first scene opens the boot scene, which creates the services.
            game.Wait();
            Assert.Equal("lexora://offers?target=second", DeepLinkController.Instance.DeepLink);
        }

        Log.LineWritten -= Listen;
        Assert.Empty(errors);
    }

    [Fact]
    [ExpectedErrors("SDK auth failed")]
    public void Sign_in_of_a_new_player_resumes_after_a_connection_loss()
    {
        // Only the sign-in fails here. The backend itself still initializes, which the wait below
        // depends on.
        TestGame.SetFault("authRawAsync", TestGame.Unreachable);
        using var game = new TestGame(BootScene.Build());
        game.WaitFor(
            static () => ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.SkyloomInitialized),
            "the backend"
        );
        // The connection is cut only after the backend was initialized, so the loss hits the
        // sign-in and not the earlier step.
        NetworkManager.TestNetworkOff();
        game.WaitForPopup();
        Assert.Contains("Connection lost", game.Texts);
        // The backend must work before the network returns, because the returning connection is
        // what resumes the sign-in; nothing is tapped in the popup.
        RepairBackend(game);
        NetworkManager.TestNetworkOn();
        game.GoToBoard();
        Assert.True(SkyloomService.Instance.IsAuthenticated);
    }

    [Fact]
    [ExpectedErrors("Skyloom failed to initialize")]
    public void Failed_startup_can_be_retried_without_starting_services_twice()
    {
        var log = new List<string>();
        void Listen(LogLevel level, string line) => log.Add(line);
        Log.LineWritten += Listen;
        TestGame.SetFault("initAsync", TestGame.Unreachable);
        using var game = new TestGame(BootScene.Build());
        game.WaitForPopup();
        game.Tap("Try again");
        RepairBackend(game);
        game.GoToBoard();
        game.Wait(1);
        // This line serves as a counter of service starts: a second match would mean that the
        // retry had started the services again on top of the first attempt.
        Assert.Single(log, static line =>
            line.StartsWith("[BonusLevelService] Not unlocked.", StringComparison.Ordinal)
        );

        // Network changes after the startup must not initialize the services again.
        log.Clear();
        NetworkManager.TestNetworkOff();
        NetworkManager.TestNetworkOn();
        game.Wait(1);
        Log.LineWritten -= Listen;
        Assert.DoesNotContain("[ServicesController] TryInitialize() called", log);
    }

    [Fact]
    [ExpectedErrors("Skyloom failed to initialize")]
    public void First_start_of_the_game_waits_for_a_network_connection()
    {
        TestGame.SetFault("initAsync", TestGame.Unreachable);
        // The connection state outlives this instance, so the game created next starts offline.
        // Dispose sets it back with "true" for the following tests.
        new NetworkManager().OnConnectionChange("false");
        using var game = new TestGame(BootScene.Build());
        // Retrying without a network must bring the popup back rather than leave the start
        // hanging. Each pass therefore waits for the popup again before it taps.
        for (var attempt = 0; attempt < 3; attempt++)
        {
            game.WaitForPopup();
            Assert.Contains("Connection lost", game.Texts);
            NetworkManager.TestNetworkOff();
            game.Tap("Try again");
            game.Wait(16);
        }

        // The network is back, but the backend is still unreachable.
        NetworkManager.TestNetworkOn();
        game.Wait(1);
        game.WaitForPopup();
        Assert.Contains("Connection lost", game.Texts);
        RepairBackend(game);
        // Reports the connection once more although it is already on. No button is tapped after
        // the repair, so this report is what makes the start go on.
        NetworkManager.TestNetworkOn();
        game.GoToBoard();
    }

    [Fact]
    [ExpectedErrors("Skyloom failed to initialize")]
    public void Startup_timeouts_are_paused_while_a_popup_is_open()
    {
        // Stores level 5 in the backend, so that the end of the test can tell a loaded save from a
        // new game.
        using (var game = new TestGame())
        {
            game.Open(5);
        }

        // Deletes the local save, which leaves the backend as the only source of level 5.
        files.DeleteValues();
        TestGame.SetFault("initAsync", TestGame.Silent);
        // This region makes the consent popup open during the start, while the silent "initAsync"
        // is still being waited for.
        TestGame.SetConsent("""{ "region": "eu" }""");
        using (var game = new TestGame(BootScene.Build()))
        {
            game.WaitForPopup();
            // A wait of 60 is far beyond the 13 that another test here allows for a whole start
            // with timeouts. If the time counted on behind the consent popup, the popup for a lost
            // connection would be open by now.
            game.Wait(60);
            Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
            Assert.False(PopUpsManager.IsOpen<NoConnectionPopup>());
            // Lets the initialization pass but keeps the loading of the cloud save silent, so the
            // same check can be repeated for that step behind the language popup.
            RepairBackend(game, "listMyStatesRawAsync");
            game.Tap("Reject all");
            game.WaitFor(static () => PopUpsManager.IsOpen<LanguageSelectPopup>(), "the question for the language");
            game.Wait(60);
            RepairBackend(game);
            game.GoToBoard();
            // Level 5 proves that the cloud save was still awaited after the second long wait. Had
            // the loading timed out, the player would have begun a new game.
            Assert.Equal(5, TestGame.Level);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Services_start_in_the_expected_order(bool isFirst)
    {
        // A complete earlier session, disposed at the end of this block, makes the start under
        // test a later launch.
        if (!isFirst)
        {
            using var before = new TestGame();
        }

        var log = new List<string>();
        var player = "";
        void Listen(LogLevel level, string line) => log.Add(line);
        Log.LineWritten += Listen;
        using (var game = new TestGame())
        {
            game.Wait(2);
            player = PlayerSave.Instance.UserId;
        }

        // The listener is removed only after the game was disposed, because the expected order
        // ends with the lines about unsubscribing from events.
        Log.LineWritten -= Listen;
        // Keeps only log lines that occur in the expected list and compares the sequences. Other
        // lines are ignored, but a missing, swapped or repeated one fails: "RemoteConfig
        // initialization started" is listed twice and must be logged exactly twice.
        Assert.Equal(Order, log.Where(Order.Contains));
        // The id of the player must not reach the log, which is why the expected sign-in line
        // shows asterisks in its place.
        Assert.DoesNotContain(log, line => line.Contains(player, StringComparison.Ordinal));
        Assert.Contains(log, line =>
            line.StartsWith(
                $"[ServicesController] App launch initiated analytics event sent - isFirstLaunch: {isFirst}",
                StringComparison.Ordinal
            )
        );
    }

    [Fact]
    public void Clicks_during_the_start_cause_no_errors()
    {
        new TestGame().Dispose();
        using var game = new TestGame(BootScene.Build());
        // The condition has a side effect: it taps the same spot whenever it is evaluated, so the
        // clicks go on through all phases of the start until a level is loaded.
        game.WaitFor(
            () =>
            {
                game.Screen.Tap(new Vector2(20, 1000));
                return Stage.Current!.SceneName == "Gameplay" && LevelManager.Instance.CurrentLoadedLevel != null;
            },
            "the first level"
        );
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Win_popup_missed_by_closing_the_game_opens_at_the_next_start(bool isPressingKeys)
    {
        var coins = 0;
        using (var game = new TestGame())
        {
            game.Open(30);
            coins = SaveManager.Coins;
            game.Solve();
            // Solving the board doesn't advance the level yet. That happens when the popup is
            // closed, so a game closed in between has to show it at the next start.
            Assert.Equal(30, TestGame.Level);
            SaveManager.Hints = 0;
            game.Wait();
        }

        using (var game = new TestGame(BootScene.Build()))
        {
            // The popup must open without any input. Keys pressed before must not open anything else.
            game.WaitFor(
                () =>
                {
                    // With this option, the wait also moves the selection and clicks it on each
                    // check, which imitates a player pressing keys while the game loads.
                    if (isPressingKeys)
                    {
                        game.Screen.Stage.Pointer.StepSelection(new(1, 0));
                        game.Screen.Stage.Pointer.ClickSelected();
                    }

                    return PopUpsManager.IsOpen<LevelCompletePopup>();
                },
                "the popup after the win"
            );

            // Single() throws if there is more than one popup, so this also rules out one opened
            // by the key presses beneath the win popup.
            Assert.Same(PopUpsManager.CurrentPopUp, game.Screen.Stage.FindAll<PopUp>().Single());
            game.ClosePopupsUntil(static () => TestGame.Level > 30, "the end of the level");
            Assert.Equal(TransitionScreenType.Gameplay, ScreenTransitionManager.CurrentScreen);
            // The coins were read before the win, so the reward must have been credited even
            // though the game was closed in between.
            Assert.True(SaveManager.Coins > coins);
        }
    }

    [Fact]
    public void Misspelled_names_in_the_fault_simulation_settings_are_logged()
    {
        var log = new List<string>();
        void Listen(LogLevel level, string line) => log.Add(line);
        Log.LineWritten += Listen;
        // Two entries are wrong in different ways: "initAsinc" is not a method of the backend, and
        // "authRawAsync" is one but has the misspelled option "silnt". The correct "*" and
        // "initAsync" must not be reported.
        TestGame.SetBackend(
            """{ "faults": { "*": { "delay": 0 }, "initAsync": { "delay": 0 }, "initAsinc": { "silent": true }, "authRawAsync": { "silnt": true } } }"""
        );
        using (new TestGame(BootScene.Build()))
        {
            Log.LineWritten -= Listen;
        }

        // Splitting at the quotation marks yields the first quoted name as element 1. For the
        // misspelled option, the log is expected to name the method it belongs to.
        Assert.Equal(
            ["initAsinc", "authRawAsync"],
            log.Where(static line => line.StartsWith("[LocalBackend] Ignoring the simulated fault"))
                .Select(static line => line.Split('\'')[1])
        );
    }

    [Fact]
    public void Sessions_and_days_are_counted_with_the_server_time()
    {
        var starts = 0;
        // The four starts share one save. At 0 hours no day is counted, at 24 one, at 24 again
        // still one because it is the same day, and at 72 two: the skipped day doesn't count.
        foreach (var (hoursAhead, days) in new[] { (0, 0), (24, 1), (24, 1), (72, 2) })
        {
            starts++;
            TestGame.SetBackend($$"""{ "hoursAhead": {{hoursAhead}}, "faults": { "*": { "delay": 0 } } }""");
            using var game = new TestGame();
            // HasFlag with two combined flags is true only when both are set. The counters depend
            // on the server time as well as on the loaded save.
            game.WaitFor(
                static () =>
                    ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.Timer | LoadedServices.CloudSave),
                "time and save"
            );
            var save = PlayerSave.Instance;
            // The last element is the time since the installation in whole days, which does
            // include skipped days: on the fourth start it is 72 / 24 = 3 while only 2 days were
            // played.
            Assert.Equal(
                (starts, days, hoursAhead / 24),
                (save.SessionCount, save.GameDays, (save.LastPlayedDate - save.InstallTime).Days)
            );
        }
    }

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException", "The uncompressed levels are larger")]
    public void English_levels_are_used_if_the_levels_of_the_language_are_unreadable()
    {
        // With the content host off, the damaged levels can't be replaced by a download.
        files.OverrideSettings(typeof(ContentHostSettings), """{ "isOff": true }""");
        Locally.SaveDeviceLanguageCode("de");
        // Remembered so that the undamaged content can be used again for the last start.
        var shipped = Files.ContentFolder;
        var board = "";
        using (var game = new TestGame())
        {
            // The move leaves a state on the German board that can be told apart from that of the
            // English one later.
            game.Open(3);
            game.Drag(0, 5);
            game.Rest();
            board = TestGame.Progress;
        }

        File.WriteAllText(files.ReplaceContent("levels", "de", "levels.bin"), "damaged");
        using (new TestGame())
        {
            // Only the words fall back to English; the language the player selected stays German.
            Assert.Equal(("de", "en"), (Locally.SelectedLanguage, LevelsRepositoryService.WordsLanguage));
            Assert.NotEqual(board, TestGame.Progress);
        }

        Files.ContentFolder = shipped;
        using (new TestGame())
        {
            // The progress on the German board must return with the readable levels, so the start
            // with English levels must not have overwritten it.
            Assert.Equal(board, TestGame.Progress);
        }
    }

    [Fact]
    public void Player_segment_in_a_debug_link_applies_on_every_start_with_that_link()
    {
        // The second pass starts with the save of the first, which shows that the link also
        // applies to an existing player.
        for (var start = 0; start < 2; start++)
        {
            files.ReloadValues();
            using var game = new TestGame(BootScene.Build("com.orrerygames.lexora://debugTools?segment=generous"));
            game.GoToBoard();
            Assert.Equal(2, ConfigController.Instance.GetConfig<GameplaySettings>().hintsPerRewardedAd);
        }
    }

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException", "Personalization.All failed")]
    public void Player_segment_is_kept_if_the_backend_does_not_report_one()
    {
        using (var game = new TestGame(BootScene.Build("com.orrerygames.lexora://debugTools?segment=tiny")))
        {
            game.GoToBoard();
            Assert.Equal("tiny", PlayerSave.Instance.SegmentName);
        }

        // The link is gone and the backend can't name a segment, so "tiny" can only come from the
        // save.
        TestGame.SetFault("getMyPersonalizationAsync", TestGame.Unreachable);
        using (new TestGame())
        {
            Assert.Equal("tiny", PlayerSave.Instance.SegmentName);
        }

        // Once the backend answers again, its segment must replace the saved one, so the saved
        // name is only a fallback.
        TestGame.SetBackend(TestGame.FastBackend);
        using (new TestGame())
        {
            Assert.Equal("default", PlayerSave.Instance.SegmentName);
        }
    }

    /// <summary>
    /// xUnit creates an instance per test case and disposes it afterwards, also after a failed one,
    /// so a simulated failure or a lost connection doesn't carry over to the next case.
    /// </summary>
    public void Dispose()
    {
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
        new NetworkManager().OnConnectionChange("true");
        files.Dispose();
    }

    /// <summary>
    /// Ends the simulated failures of the backend, except that the given method still doesn't respond.
    /// </summary>
    private static void RepairBackend(TestGame game, string silent = "") =>
        game.Screen.Stage.FindAll<BackendHost>().Single().Platform.Options = new()
        {
            Faults =
            {
                ["*"] = new() { Delay = TimeSpan.Zero },
                [silent] = new() { Silent = true },
            },
        };
}
