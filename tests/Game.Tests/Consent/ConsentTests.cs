namespace Lexora.Game.Tests.Consent;

/// <summary>What the player is asked about data, and what follows from the answer, over the whole start of the game.</summary>
public sealed class ConsentTests : IDisposable
{
    private const string InEu = """{ "region": "eu" }""";
    private const string InUsa = """{ "region": "us" }""";

    private readonly OwnFiles files = new();
    private PlayedGame? game;

    private static UCConsentService Consent => UCConsentService.Instance;

    private static string Told => Path.Combine(Files.DataFolder, "analytics.jsonl");

    private PlayedGame Game => game!;

    [Fact]
    public void Nobody_gets_past_the_question_nor_is_told_anything_before_the_answer()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Screen.PressBack();
        Game.Wait(60);
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
        Assert.Equal("Boot", Game.Screen.Stage.SceneName);
        Assert.False(File.Exists(Told));

        // Closing the window is no answer.
        Start(InEu);
        Game.WaitForPopup();
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
    }

    [Fact]
    public void Who_refuses_is_left_alone_until_he_changes_his_mind()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Refuse all");
        Game.GoToBoard();
        Game.Win();
        Assert.False(File.Exists(Told));
        Assert.False(KeyValueStore.Current.Has("analytics_instance_id"));

        AnswerInSettings("Accept all");
        Assert.Equal(false, Consent.DoNotSellRaw);
        Numbers.SendUserProperty("mind", "changed");
        AnswerInSettings("Refuse all");
        Assert.Equal(true, Consent.DoNotSellRaw);
        Numbers.SendUserProperty("mind", "changed again");
        Start(InEu);
        Game.WaitFor(() => Game.Screen.Stage.SceneName == "Gameplay", "a start without a question");
        Assert.Contains("\"changed\"", File.ReadAllText(Told));
        Assert.Contains("install_date", File.ReadAllText(Told));
        Assert.DoesNotContain("changed again", File.ReadAllText(Told));
    }

    [Fact]
    public void Who_only_looks_at_the_answer_keeps_it()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
        var quits = PlayedGame.Quits;
        Consent.ShowConsentSettings();
        Game.WaitForPopup();
        Game.Screen.Tap(PlayedGame.PlaceOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!));
        Game.Screen.PressBack();
        Game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<ConsentPopup>());
        Assert.Equal(false, Consent.DoNotSellRaw);
        Assert.Single(Consent.Platform.GetConsents()[0].history);
        Assert.Equal(quits, PlayedGame.Quits);
    }

    [Theory]
    [InlineData(InUsa)]
    [InlineData(PlayedGame.NobodyAsks)]
    public void A_refusal_holds_wherever_the_player_travels(string elsewhere)
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Refuse all");
        Game.GoToBoard();
        Start(elsewhere);
        Game.GoToBoard();
        Assert.Equal((true, true), (Consent.IsTcf, Consent.DoNotSellRaw));
        Assert.False(File.Exists(Told));
        AnswerInSettings("Accept all");
        Numbers.SendUserProperty("mind", "changed");
        Start(elsewhere);
        Assert.True(File.Exists(Told));
    }

    [Fact]
    public void A_stored_answer_holds_while_the_platform_is_silent()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
        Start("""{ "region": "eu", "fault": "neverStarts" }""");
        File.Delete(Told);
        Game.WaitFor(static () => SplashScreenManager.LoadingComplete, "the game");
        Assert.InRange(Clock.Real, 5, 7);
        Game.GoToBoard();
        Assert.True(File.Exists(Told));
    }

    [Fact]
    public void A_question_that_comes_late_waits_for_the_lobby()
    {
        Start("""{ "region": "eu", "fault": "failsToStart", "faultyStarts": 5 }""");
        Game.GoToBoard();
        Game.Wait(30);
        Assert.False(PopUpsManager.IsOpen<ConsentPopup>());
        Game.GoTo(ScreenType.MainMenu);
        Game.WaitForPopup();
        Game.Tap("Refuse all");
        Game.Wait(1);
        Assert.Equal(true, Consent.DoNotSellRaw);
        Assert.False(File.Exists(Told));
    }

    [Theory]
    [InlineData("Refuse all", "", true, false)]
    [InlineData("Accept all", "", false, false)]
    [InlineData("Save my choice", "", true, false)]
    [InlineData("Save my choice", "Measuring", null, true)]
    [InlineData("Save my choice", "Personal adverts", null, true)]
    [InlineData("Save my choice", "Measuring, Personal adverts", false, false)]
    public void Every_answer_counts_as_it_was_given(string button, string switchedOn, bool? doNotSell, bool isPartial)
    {
        Start(InEu);
        Game.WaitForPopup();
        foreach (var text in switchedOn.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            Game.Screen.Tap(Game.Screen.PlaceOf(text) with { X = 860 });
        }

        Game.Tap(button);
        Game.GoToBoard();
        Assert.Equal((true, null, doNotSell), (Consent.IsTcf, Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        Assert.Equal(isPartial, Consent.ConsentServices!.ConsentService.HasUserPartialConsent);
        var mayMeasure = button == "Accept all" || switchedOn.Contains("Measuring");
        var mayBePersonal = button == "Accept all" || switchedOn.Contains("adverts");
        Assert.Equal(mayMeasure, File.Exists(Told));

        var vendors = Consent.Platform.GetTcfData(default);
        Game.Wait();
        Assert.Equal(mayBePersonal ? [1, 3, 4] : [], PurposesIn(vendors.Result.tcString));

        // Shown again, once however often it is asked for, the switches hold what was answered.
        Consent.ShowConsentSettings();
        Consent.ShowConsentSettings();
        Game.WaitForPopup();
        var switches = Game
            .Screen.Stage.FindAll<ToggleButton>()
            .Where(static choice => choice.IsActiveAndEnabled)
            .Select(static choice => choice.IsOn);
        Assert.Equal([mayMeasure, mayBePersonal], switches);
    }

    [Fact]
    public void Partners_find_the_purposes_also_where_a_language_has_a_region()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Accept all");
        Game.GoToBoard();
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

    /// <summary>A clock may be set while the player thinks.</summary>
    [Theory]
    [InlineData(59, true)]
    [InlineData(61, false)]
    public void An_answer_belongs_to_this_start_unless_it_is_older(int secondsBefore, bool isOfThisStart)
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Screen.Time.UtcNow = new ManualTime().UtcNow.AddSeconds(-secondsBefore);
        Game.Tap("Refuse all");
        Assert.Equal(isOfThisStart, Consent.WasConsentBannerShownThisLaunch());
    }

    [Theory]
    [InlineData("[null]")]
    [InlineData("""[{"Measuring":true}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":0,"Time":1798632465461},{}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":0,"Time":9223372036854775807}]""")]
    [InlineData("""[{"Measuring":true,"PersonalAdverts":true,"Type":77,"Time":1798632465461}]""")]
    public void A_damaged_answer_allows_nothing_and_the_player_is_asked_again(string stored)
    {
        files.OpenValues();
        KeyValueStore.Current.Set("consent_decisions", stored);
        KeyValueStore.Current.Flush();
        KeyValueStore.Current.Finish();
        Start(InEu);
        Game.WaitForPopup();
        Game.Tap("Refuse all");
        Game.GoToBoard();
        Assert.Equal(true, Consent.DoNotSellRaw);
        Assert.False(File.Exists(Told));
    }

    [Fact]
    public void An_answer_is_not_given_anew_when_the_clock_is_set_back()
    {
        Start(InEu);
        Game.WaitForPopup();
        Game.Screen.Time.UtcNow = new ManualTime().UtcNow.AddDays(3);
        Game.Tap("Refuse all");
        Assert.True(Consent.WasConsentBannerShownThisLaunch());
        Start(InEu);
        Game.GoToBoard();
        Assert.False(Consent.WasConsentBannerShownThisLaunch());
    }

    [Fact]
    public void In_the_usa_the_player_can_refuse_the_sale_of_data()
    {
        Start(InUsa);
        Game.GoToBoard();
        Assert.Equal((true, false), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));

        var heard = new List<string>();
        var ads = new ConsentProviderAdapter(Consent.DnsProvider!, Consent.ConsentServices!.ConsentService);
        ads.OnDoNotSellChanged += doNotSell => heard.Add($"do not sell: {doNotSell}");
        ads.OnHasUserConsentChanged += hasConsent => heard.Add($"consent: {hasConsent}");
        Game.Open(PopUpType.Settings);
        Game.Tap("Privacy");
        Game.WaitForPopup();
        Game.Screen.Tap(PlayedGame.PlaceOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!));
        Assert.Equal(["consent: False", "do not sell: True"], heard);
        Assert.Equal((false, true), (ads.HasUserConsent, ads.DoNotSell));

        Start(InUsa);
        Game.GoToBoard();
        Assert.Equal((false, true), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        var received = File.ReadAllText(Told);
        Assert.Contains("""{"reason":"setting","toggle_state":false}""", received);
        Assert.Contains(
            """{"toggle_state_before":false,"toggle_state_after":true,"sdk_flag_updated":true}""",
            received
        );
    }

    [Fact]
    public void A_device_that_limits_tracking_decides_for_its_player()
    {
        Start("""{ "region": "us", "isAdTrackingLimited": true }""");
        Game.GoToBoard();
        Assert.Equal((true, false), (Consent.DoNotSellRaw, Consent.DnsModifier!.CanModify));
        Consent.DnsModifier.UpdateDoNotSellFlag(false, forceUpdate: false);
        Assert.Equal(true, Consent.DoNotSellRaw);

        ConfigController.Instance.GetConfig<ConsentSettings>().isAdTrackingLimited = false;
        Game.Screen.Stage.NotifyFocus(true);
        Game.Wait();
        Assert.Equal((false, true), (Consent.DoNotSellRaw, Consent.DnsModifier.CanModify));
    }

    [Theory]
    [InlineData("failsToStart", 3, true)]
    [InlineData("neverStarts", 1, false)]
    [InlineData("failsToStart", 1000, false)]
    public void A_platform_that_does_not_start_holds_nobody_up_for_long(string fault, int starts, bool isAsked)
    {
        Start($$"""{ "region": "eu", "fault": "{{fault}}", "faultyStarts": {{starts}} }""");
        Game.Wait(35);
        Assert.Equal(isAsked, PopUpsManager.IsOpen<ConsentPopup>());
        Game.GoToBoard();
        Assert.Equal(
            isAsked ? LoadedServices.Usercentrics : LoadedServices.UsercentricsFailed,
            ServicesController.Instance.LoadedServices
                & (LoadedServices.Usercentrics | LoadedServices.UsercentricsFailed)
        );
        Assert.Equal((null, isAsked ? true : null), (Consent.HasUserConsentRaw, Consent.DoNotSellRaw));
        Assert.False(File.Exists(Told));
    }

    [Fact]
    public void Without_a_network_the_player_is_asked_to_look_after_it_first()
    {
        Start("""{ "region": "eu", "fault": "failsToStart", "faultyStarts": 2 }""");
        NetworkManager.TestNetworkOff();
        Game.Wait(60);
        Assert.True(PopUpsManager.IsOpen<NoConnectionPopup>());
        NetworkManager.TestNetworkOn();
        Game.Wait(5);
        Assert.False(PopUpsManager.IsOpen<NoConnectionPopup>());
        Assert.True(PopUpsManager.IsOpen<ConsentPopup>());
    }

    [Fact]
    public void Without_the_text_for_the_vendors_nothing_counts_as_allowed()
    {
        Start("""{ "region": "eu", "fault": "keepsString" }""");
        Game.WaitForPopup();
        Game.Tap("Accept all");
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
    public void A_place_that_may_be_in_the_eu_counts_as_there(string system, string timeZone, bool isInEu)
    {
        var before = (CultureInfo.CurrentCulture, Environment.GetEnvironmentVariable("TZ"));
        try
        {
            SetSystem(new(system), timeZone);
            Assert.Equal(isInEu, new ConsentSettings { euCountries = ["DE"], euTimeZones = ["Europe/"] }.IsInEu);
        }
        finally
        {
            SetSystem(before.CurrentCulture, before.Item2);
        }

        static void SetSystem(CultureInfo culture, string? timeZone)
        {
            CultureInfo.CurrentCulture = culture;
            culture.ClearCachedData();
            Environment.SetEnvironmentVariable("TZ", timeZone);
            TimeZoneInfo.ClearCachedData();
        }
    }

    public void Dispose()
    {
        game?.Dispose();
        PlayedGame.SetConsent(PlayedGame.NobodyAsks);
        files.Dispose();
    }

    /// <summary>Reads the purposes where every partner looks for them: 24 bits from the 152nd on.</summary>
    private static IEnumerable<int> PurposesIn(string tcString)
    {
        var padded = tcString.Replace('-', '+').Replace('_', '/').PadRight((tcString.Length + 3) / 4 * 4, 'A');
        var bits = string.Concat(Convert.FromBase64String(padded).Select(static part => $"{part:b8}"));
        return Enumerable.Range(1, 24).Where(purpose => bits[151 + purpose] == '1');
    }

    private void Start(string consent)
    {
        game?.Dispose();
        files.OpenValues();
        PlayedGame.SetConsent(consent);
        game = new(BootScene.Build());
    }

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
