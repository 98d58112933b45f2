/*
 * Plays the consent flow through a simulated game and checks the answer, the popups and the
 * analytics data on disk. Start boots a game with a JSON description of the consent platform, such
 * as its region or a fault; calling it again acts as a restart that keeps the stored data. Tests
 * then tap through the popup, or change the answer with AnswerInSettings, and compare the raw
 * flags of the consent service. Start must run before the Game property is used. The consent
 * description is static, so Dispose sets it back for other tests.
 */
namespace Lexora.Game.Tests.Consent;

/// <summary>Tests the consent popup and its effects in the whole game.</summary>
public sealed class ConsentTests : IDisposable
{
    private const string InEu = """{ "region": "eu" }""";
    private const string InUsa = """{ "region": "us" }""";

    private readonly TestFiles files = new();
    /// <summary>
    /// Null until Start has run; one test never starts a game, so Dispose has to allow for null.
    /// </summary>
    private TestGame? game;

    /// <summary>
    /// Looked up at each use instead of being kept in a field, so that a test never holds on to an
    /// instance from before a restart.
    /// </summary>
    private static UCConsentService Consent => UCConsentService.Instance;

    /// <summary>
    /// Whether this file exists is how the tests tell if anything was measured.
    /// </summary>
    private static string AnalyticsFile => Path.Combine(Files.DataFolder, "analytics.jsonl");

    private TestGame Game => game!;

    [Fact]
    public void Game_sends_no_analytics_before_the_player_has_answered_the_consent_request()
    {
        // Pressing back must not count as an answer: the popup stays open, loading stays in the
        // boot scene and nothing is written, however long the player waits.
        Start(InEu);
        Game.WaitForPopup();
        Game.Screen.PressBack();
        Game.Wait(60);
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
        Assert.Equal("Boot", Game.Screen.Stage.SceneName);
        Assert.False(File.Exists(AnalyticsFile));

        // The consent popup opens again at the next start, because the player closed the game without an answer.
        Start(InEu);
        Game.WaitForPopup();
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
    }

    [Fact]
    public void Refused_consent_disables_analytics_until_it_is_changed_in_the_settings()
    {
        // Goes through refusal, acceptance and withdrawal on the same stored data. Each change is
        // followed by a restart, so the checks also cover what the next session makes of the
        // stored answer.
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Reject all");
        Game.GoToBoard();
        Game.Win();
        Assert.False(File.Exists(AnalyticsFile));
        Assert.False(KeyValueStore.Current.Has("analytics_instance_id"));

        AnswerInSettings("Accept all");
        Assert.Equal(false, Consent.DoNotSellRaw);
        Numbers.SendUserProperty("mind", "changed");
        Start(InEu);
        // Reaching the gameplay scene without a tap shows that the stored answer was used and no
        // popup held up the start.
        Game.WaitFor(() => Game.Screen.Stage.SceneName == "Gameplay", "a start without a question");
        Assert.Contains("\"changed\"", File.ReadAllText(AnalyticsFile));
        Assert.Contains("install_date", File.ReadAllText(AnalyticsFile));

        // The player withdraws the consent. This also deletes everything that was collected before.
        File.Copy(AnalyticsFile, AnalyticsFile + ".old");
        AnswerInSettings("Reject all");
        Assert.Equal(true, Consent.DoNotSellRaw);
        // Sent after the withdrawal on purpose: it must not bring the file back. The search for
        // "analytics*" below also covers the ".old" copy, so deleting only the main file would
        // fail the test.
        Numbers.SendUserProperty("mind", "changed again");
        Start(InEu);
        Assert.Empty(Directory.GetFiles(Files.DataFolder, "analytics*"));
        Assert.False(KeyValueStore.Current.Has("analytics_instance_id"));
    }

    [Fact]
    public void Analytics_data_that_an_earlier_version_kept_after_a_refusal_is_deleted_at_startup()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Reject all");
        Game.GoToBoard();
        // The file and the ID are planted after the refusal, when the running game has no more
        // reason to make them. The flush stores the ID before the restart, which then has to
        // remove both.
        File.WriteAllText(AnalyticsFile, "old data");
        KeyValueStore.Current.Set("analytics_instance_id", "old ID");
        KeyValueStore.Current.Flush();

        Start(InEu);
        Game.GoToBoard();
        Assert.False(File.Exists(AnalyticsFile));
        Assert.False(KeyValueStore.Current.Has("analytics_instance_id"));
    }

    [Fact]
    public void Closing_the_consent_settings_without_saving_keeps_the_answer()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
        // Back must close only the popup here. The number of quits is compared at the end, because
        // at the first request the same button closes the game.
        var quits = TestGame.Quits;
        Consent.ShowConsentSettings();
        Game.WaitForPopup();
        // Flips a switch without saving it. The history must still hold the single first decision,
        // so the discarded change leaves no trace there.
        Game.Screen.Tap(TestGame.PositionOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!));
        Game.Screen.PressBack();
        Game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<ConsentPopup>());
        Assert.Equal(false, Consent.DoNotSellRaw);
        Assert.Single(Consent.Platform.GetConsents()[0].history);
        Assert.Equal(quits, TestGame.Quits);
    }

    [Theory]
    [InlineData(InUsa)]
    [InlineData(TestGame.NoConsentRequired)]
    public void Refused_consent_still_applies_in_another_region(string elsewhere)
    {
        // The refusal is given under EU rules and the next start is elsewhere. IsTcf stays true
        // there, so the stored answer still decides, and it can still be changed in the settings.
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Reject all");
        Game.GoToBoard();
        Start(elsewhere);
        Game.GoToBoard();
        Assert.Equal((true, true), (Consent.IsTcf, Consent.DoNotSellRaw));
        Assert.False(File.Exists(AnalyticsFile));
        AnswerInSettings("Accept all");
        Numbers.SendUserProperty("mind", "changed");
        Start(elsewhere);
        Assert.True(File.Exists(AnalyticsFile));
    }

    [Fact]
    [ExpectedErrors("The consent platform doesn't start")]
    public void Stored_consent_is_used_if_the_consent_platform_does_not_respond()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
        Start("""{ "region": "eu", "fault": "neverStarts" }""");
        // Removes what the first session wrote, so that the file found at the end can only come
        // from the session without a working platform.
        File.Delete(AnalyticsFile);
        Game.WaitFor(static () => SplashScreenManager.LoadingComplete, "the game");
        // A platform that never answers may delay loading, but only for a limited time: the clock
        // has to read between 5 and 7 when loading is complete.
        Assert.InRange(Clock.Real, 5, 7);
        Game.GoToBoard();
        Assert.True(File.Exists(AnalyticsFile));
    }

    [Fact]
    [ExpectedErrors("Simulated failure", "The consent platform doesn't start")]
    public void Consent_popup_that_is_delayed_by_a_service_failure_opens_in_the_lobby()
    {
        // The platform fails five times before it starts, so the player is already on the board by
        // then. The popup must not interrupt the level and waits for the main menu.
        Start("""{ "region": "eu", "fault": "failsToStart", "faultyStarts": 5 }""");
        Game.GoToBoard();
        Game.Wait(30);
        Assert.False(PopUpsManager.IsOpen<ConsentPopup>());
        Game.GoTo(ScreenType.MainMenu);
        Game.WaitForPopup();
        Game.Tap("Reject all");
        Game.Wait(1);
        Assert.Equal(true, Consent.DoNotSellRaw);
        Assert.False(File.Exists(AnalyticsFile));
    }

    [Theory]
    [InlineData("Reject all", "", true, false)]
    [InlineData("Accept all", "", false, false)]
    [InlineData("Save my choice", "", true, false)]
    [InlineData("Save my choice", "Statistics", null, true)]
    [InlineData("Save my choice", "Personalised adverts", null, true)]
    [InlineData("Save my choice", "Statistics, Personalised adverts", false, false)]
    public void Consent_choice_is_applied_and_shown_when_the_consent_settings_are_reopened(
        string button,
        string switchedOn,
        bool? doNotSell,
        bool isPartial
    )
    {
        // Allowing only one of the two purposes gives a partial consent, for which the do-not-sell
        // flag is null, neither true nor false. Saving without touching a switch equals a refusal,
        // so the switches start switched off.
        Start(InEu);
        Game.WaitForPopup();
        // Removing empty entries matters for the cases with "": without it the loop would run once
        // and look for an empty text.
        foreach (var text in switchedOn.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            // Keeps the height of the label but moves the tap sideways to the switch in the same
            // row.
            Game.Screen.Tap(Game.Screen.PositionOf(text) with { X = 860 });
        }

        Game.Tap(button);
        Game.GoToBoard();
        Assert.Equal((true, null, doNotSell), (Consent.IsTcf, Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        Assert.Equal(isPartial, Consent.ConsentServices!.ConsentService.HasUserPartialConsent);
        var mayMeasure = button == "Accept all" || switchedOn.Contains("Statistics");
        var mayBePersonal = button == "Accept all" || switchedOn.Contains("adverts");
        Assert.Equal(mayMeasure, File.Exists(AnalyticsFile));

        // The task needs the game to run on before it has a result, so the wait comes before
        // Result is read. Purposes 1, 3 and 4 depend on the adverts alone; allowing only
        // statistics leaves the list empty.
        var vendors = Consent.Platform.GetTcfData(default);
        Game.Wait();
        Assert.Equal(mayBePersonal ? [1, 3, 4] : [], PurposesIn(vendors.Result.tcString));

        // The consent settings open only once, even if requested twice, and show the given answer.
        Consent.ShowConsentSettings();
        Consent.ShowConsentSettings();
        Game.WaitForPopup();
        var switches = Game
            .Screen.Stage.FindAll<ToggleButton>()
            .Where(static choice => choice.IsActiveAndEnabled)
            .Select(static choice => choice.IsOn);
        // The order is fixed: the switch for statistics comes first, the one for adverts second.
        Assert.Equal([mayMeasure, mayBePersonal], switches);
    }

    [Fact]
    public void Consent_string_contains_the_accepted_purposes_even_if_the_language_has_a_region_code()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
        // Cleanup and Init make the running game take up the saved language. The check of
        // SelectedLanguage below makes sure that this worked; otherwise the purposes would be
        // tested with the old language.
        Locally.SaveDeviceLanguageCode("pt_BR");
        Locally.Cleanup();
        Locally.Init(
            new() { LocallyLanguageDataList = [new("pt_BR", "Português")] },
            ConfigController.Instance.GetConfig<LocalizationCollection>()
        );
        var vendors = Consent.Platform.GetTcfData(default);
        Game.Wait();
        Assert.Equal("pt_BR", Locally.SelectedLanguage);
        Assert.Equal([1, 3, 4], PurposesIn(vendors.Result.tcString));
    }

    /// <summary>While the consent popup is open, the clock is set to a time before the start of the game.</summary>
    [Theory]
    [InlineData(59, true)]
    [InlineData(61, false)]
    public void Consent_counts_as_new_if_its_date_is_at_most_a_minute_before_the_start_of_the_game(
        int secondsBefore,
        bool isOfThisStart
    )
    {
        Start(InEu);
        Game.WaitForPopup();
        // Set between the opening of the popup and the tap, so only the date of the answer moves,
        // not the start of the game. An answer 59 seconds before the start still counts as new,
        // one 61 seconds before does not.
        Game.Screen.Time.UtcNow = new ManualTime().UtcNow.AddSeconds(-secondsBefore);
        Game.Tap("Reject all");
        Assert.Equal(isOfThisStart, Consent.WasConsentBannerShownThisLaunch());
    }

    /// <summary>
    /// The cases are a null entry, an entry with missing values, a complete entry followed by an
    /// empty one, the largest possible long as time and an unknown type. One bad entry is enough to
    /// have the player asked again.
    /// </summary>
    [Theory]
    [InlineData("[null]")]
    [InlineData("""[{"Measuring":true}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":0,"Time":1798632465461},{}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":0,"Time":9223372036854775807}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":77,"Time":1798632465461}]""")]
    [ExpectedErrors("Stored decisions are invalid")]
    public void Invalid_stored_consent_is_discarded_and_requested_again(string stored)
    {
        // The value is planted and flushed before a game exists, because the game reads the stored
        // decisions while it starts.
        files.ReloadValues();
        KeyValueStore.Current.Set("consent_decisions", stored);
        KeyValueStore.Current.Flush();
        KeyValueStore.Current.Finish();
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Reject all");
        Game.GoToBoard();
        Assert.Equal(true, Consent.DoNotSellRaw);
        Assert.False(File.Exists(AnalyticsFile));
    }

    [Fact]
    public void Consent_from_an_earlier_session_does_not_count_as_new_after_the_clock_is_set_back()
    {
        Start(InEu);
        Game.WaitForPopup();
        // The answer gets a date three days ahead. At the next start, with the usual time again,
        // that date lies after the start, and a plain check for "later than the start" would take
        // the old answer for a new one.
        Game.Screen.Time.UtcNow = new ManualTime().UtcNow.AddDays(3);
        Game.Tap("Reject all");
        Assert.True(Consent.WasConsentBannerShownThisLaunch());
        Start(InEu);
        Game.GoToBoard();
        Assert.False(Consent.WasConsentBannerShownThisLaunch());
    }

    [Fact]
    public void Players_in_the_USA_can_opt_out_of_data_sales()
    {
        // No popup opens in this region: consent counts as given until the player opts out in the
        // settings.
        Start(InUsa);
        Game.GoToBoard();
        Assert.Equal((true, false), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));

        var heard = new List<string>();
        // Listens through an adapter of its own on the same services. A single tap on the switch
        // has to apply at once, without a save button, and raise each event once, consent before
        // do-not-sell.
        var ads = new ConsentProviderAdapter(Consent.DnsProvider!, Consent.ConsentServices!.ConsentService);
        ads.OnDoNotSellChanged += doNotSell => heard.Add($"do not sell: {doNotSell}");
        ads.OnHasUserConsentChanged += hasConsent => heard.Add($"consent: {hasConsent}");
        Game.Open(PopUpType.Settings);
        Game.Tap("Privacy");
        Game.WaitForPopup();
        Game.Screen.Tap(TestGame.PositionOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!));
        Assert.Equal(["consent: False", "do not sell: True"], heard);
        Assert.Equal((false, true), (ads.HasUserConsent, ads.DoNotSell));

        // The restart shows that the opt-out was stored. The analytics file still exists
        // afterwards, unlike after a refusal in the EU, and it has recorded the change itself.
        Start(InUsa);
        Game.GoToBoard();
        Assert.Equal((false, true), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        var received = File.ReadAllText(AnalyticsFile);
        Assert.Contains("""{"reason":"setting","toggle_state":false}""", received);
        Assert.Contains(
            """{"toggle_state_before":false,"toggle_state_after":true,"sdk_flag_updated":true}""",
            received
        );
    }

    [Fact]
    public void Device_wide_tracking_limit_overrides_the_consent_setting()
    {
        Start("""{ "region": "us", "isAdTrackingLimited": true }""");
        Game.GoToBoard();
        Assert.Equal((true, false), (Consent.DoNotSellRaw, Consent.DnsModifier!.CanModify));
        // While the device limits tracking, the flag can't be modified, so this call must leave it
        // true.
        Consent.DnsModifier.UpdateDoNotSellFlag(false, forceUpdate: false);
        Assert.Equal(true, Consent.DoNotSellRaw);

        // Lifts the limit while the game runs. The game notices when it regains the focus, and the
        // flag can be modified again.
        ConfigController.Instance.GetConfig<ConsentSettings>().isAdTrackingLimited = false;
        Game.Screen.Stage.NotifyFocus(true);
        Game.Wait();
        Assert.Equal((false, true), (Consent.DoNotSellRaw, Consent.DnsModifier.CanModify));
    }

    [Theory]
    [InlineData("failsToStart", 3, true)]
    [InlineData("neverStarts", 1, false)]
    [InlineData("failsToStart", 1000, false)]
    [ExpectedErrors("Simulated failure", "The consent platform doesn't start")]
    public void Game_starts_if_the_consent_platform_fails_to_start(string fault, int starts, bool isAsked)
    {
        // With three failed starts the platform recovers in time and the player is asked. With no
        // answer at all, or 1000 failures, the game has to go on without it.
        Start($$"""{ "region": "eu", "fault": "{{fault}}", "faultyStarts": {{starts}} }""");
        Game.Wait(35);
        Assert.Equal(isAsked, PopUpsManager.IsOpen<ConsentPopup>());
        Game.GoToBoard();
        // The mask drops the flags of other services, so the comparison also shows that success
        // and failure are not both set.
        Assert.Equal(
            isAsked ? LoadedServices.Usercentrics : LoadedServices.UsercentricsFailed,
            ServicesController.Instance.LoadedServices
                & (LoadedServices.Usercentrics | LoadedServices.UsercentricsFailed)
        );
        Assert.Equal((null, isAsked ? true : null), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        Assert.False(File.Exists(AnalyticsFile));
    }

    [Fact]
    [ExpectedErrors("Simulated failure")]
    public void Message_about_a_missing_network_is_shown_before_the_consent_popup()
    {
        Start("""{ "region": "eu", "fault": "failsToStart", "faultyStarts": 2 }""");
        // The network goes off while the platform is still failing. The message about it must come
        // first, and the consent popup may follow only once the connection is back.
        NetworkManager.TestNetworkOff();
        Game.Wait(60);
        Assert.True(PopUpsManager.IsOpen<NoConnectionPopup>());
        NetworkManager.TestNetworkOn();
        Game.Wait(5);
        Assert.False(PopUpsManager.IsOpen<NoConnectionPopup>());
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
    }

    [Fact]
    public void Missing_consent_string_counts_as_no_consent()
    {
        Start("""{ "region": "eu", "fault": "keepsString" }""");
        Game.WaitForPopup();
        Game.Tap("Accept all");
        // The player has accepted, but the string that would prove it is missing. Both raw flags
        // therefore stay null after the wait instead of showing consent.
        Game.Wait(31);
        Game.GoToBoard();
        Assert.Equal((true, null, null), (Consent.IsTcf, Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
    }

    [Theory]
    [InlineData("de-DE", "America/New_York", true)]
    [InlineData("de", "America/New_York", true)]
    [InlineData("en-001", "America/New_York", true)]
    [InlineData("", "America/New_York", true)]
    [InlineData("en-US", "Europe/Berlin", true)]
    [InlineData("en-US", "America/New_York", false)]
    [InlineData("hi-IN", "Asia/Kolkata", false)]
    public void EU_consent_rules_apply_if_the_region_of_the_player_is_unclear(
        string system,
        string timeZone,
        bool isInEu
    )
    {
        // Remembers the culture and time zone, because changing them would otherwise affect tests
        // that run later; the finally block restores them even if the check fails.
        var before = (CultureInfo.CurrentCulture, Environment.GetEnvironmentVariable("TZ"));
        try
        {
            SetSystem(new(system), timeZone);
            // Either sign is enough for EU rules: a listed country, a culture without a clear
            // country ("de", "en-001", ""), or a time zone that starts with "Europe/". Only a
            // clear country outside the list together with another time zone gives false.
            Assert.Equal(isInEu, new ConsentSettings { euCountries = ["DE"], euTimeZones = ["Europe/"] }.IsInEu);
        }
        finally
        {
            SetSystem(before.CurrentCulture, before.Item2);
        }

        // .NET caches culture data and the local time zone, so without clearing both the new
        // values could go unnoticed. A null time zone removes the variable, as it was before.
        static void SetSystem(CultureInfo culture, string? timeZone)
        {
            CultureInfo.CurrentCulture = culture;
            culture.ClearCachedData();
            Environment.SetEnvironmentVariable("TZ", timeZone);
            TimeZoneInfo.ClearCachedData();
        }
    }

    /// <summary>
    /// The game goes first, since it may still use the files.
    /// </summary>
    public void Dispose()
    {
        game?.Dispose();
        TestGame.SetConsent(TestGame.NoConsentRequired);
        files.Dispose();
    }

    /// <summary>Reads the allowed purposes from the consent string: 24 bits that start at bit 152.</summary>
    private static IEnumerable<int> PurposesIn(string tcString)
    {
        // Turns the URL-safe alphabet into plain Base64 and fills up to a multiple of four: 5
        // characters become (5 + 3) / 4 * 4 = 8. An "A" stands for six zero bits, so the filling
        // adds no purpose.
        var padded = tcString.Replace('-', '+').Replace('_', '/').PadRight((tcString.Length + 3) / 4 * 4, 'A');
        var bits = string.Concat(Convert.FromBase64String(padded).Select(static part => $"{part:b8}"));
        // Purpose 1 is at index 152 and purpose 24 at 175, so the string must hold at least 22
        // bytes; a shorter one throws.
        return Enumerable.Range(1, 24).Where(purpose => bits[151 + purpose] == '1');
    }

    /// <summary>
    /// The old game has to be gone before the values are reloaded, and the consent description must
    /// be set before the boot scene is built, because the new game starts with it.
    /// </summary>
    private void Start(string consent)
    {
        game?.Dispose();
        files.ReloadValues();
        TestGame.SetConsent(consent);
        game = new(BootScene.Build());
    }

    /// <summary>
    /// Needs a running game with no popup in the way. The answer closes only the consent popup, so
    /// back is pressed once more to leave the settings.
    /// </summary>
    private void AnswerInSettings(string answer)
    {
        Game.Open(PopUpType.Settings);
        Game.Tap("Privacy");
        Game.WaitForPopup();
        Game.Tap(answer);
        Game.Wait(1);
        Game.Screen.PressBack();
        Game.Wait(1);
    }
}
