/*
 * Tests the ad module from outside: loading, showing, rewards, banners, consent, purchases, stored
 * counts and logs, with and without failures. Most tests call Start, inject faults with SetFailure
 * for the ad server or by replacing Network.Scenario for the ad network, and request ads through
 * Watch, which plays the part of the player. They judge the outcome by the module's state and by
 * three records: BackendEvents, AnalyticsEvents and Lines. These records cover the whole test, not
 * just the latest step. Tests of recovery remove the fault again and then give the module time to
 * load.
 */
using System.Net;
using System.Text.RegularExpressions;

namespace Lexora.AdModule.Tests;

public sealed class ModuleTests : ModuleTest
{
    /// <summary>
    /// Searched for in the backend's event log to learn whether the module has given up on the ad
    /// server and moved to strategy 2.
    /// </summary>
    private const string FallbackMessage = "Switching to AdUnitLoadStrategy.2";

    [Fact]
    public void Ad_module_and_its_services_can_be_resolved()
    {
        Assert.NotNull(Services);
        Assert.Same(Module, Module);
        Assert.NotEmpty(ISingleton<AdModuleSetupSettings>.Instance!.ApplovinSdkKey);
        Assert.Null(ISingleton<string>.Instance);
        // Without a platform the module can't be resolved, just like the string above, for which
        // nothing is registered.
        AdModulePlatform.Current = null;
        Assert.Null(ISingleton<IAdvertisementModule>.Instance);
    }

    /// <summary>
    /// Strategy 7 is expected to behave like 2 and report flow 2, while strategy 3 reports flow 33.
    /// </summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(7, 2)]
    [InlineData(3, 33)]
    public void Ads_load_and_earn_revenue_with_both_loading_strategies(int strategy, int flow)
    {
        var hidden = 0;
        var results = new List<bool>();
        // Both units share one counter, so the three ads watched below give 3, while results gets
        // entries only from the two rewarded ads.
        Services.InterstitialAd.AdHidden += _ => hidden++;
        Services.RewardedAd.AdHidden += _ => hidden++;
        Services.RewardedAd.OnCompletedWithResult += results.Add;
        Assert.True(Start(Settings(strategy)));
        Assert.Equal(
            (true, true, true),
            (Services.InterstitialAd.IsReady, Services.RewardedAd.IsReady, Services.BannerAd.IsReady)
        );
        Assert.Equal(true, Network.Parameters[("", "IsMuted")]);

        // An interstitial counts as successful once it was shown and closed. A rewarded ad gives
        // true only if the reward was earned before closing.
        Assert.True(Watch(Services.InterstitialAd, earns: false));
        Assert.True(Watch(Services.RewardedAd, earns: true));
        Assert.False(Watch(Services.RewardedAd, earns: false));
        Assert.Equal(3, hidden);
        Assert.Equal([true, false], results);
        Assert.True(Services.RewardedAd.IsReady);

        var banner = Services.BannerAd.Show(new("level", null, null, null));
        Wait(2);
        Assert.Equal((true, true, "garden"), (Finish(banner), Services.BannerAd.IsShown, Banner?.Id));
        Assert.True(Finish(Services.BannerAd.Hide()));
        Assert.Null(Banner);

        Assert.Contains(BackendEvents(), line =>
            line.Contains("interstitial_request_response") && line.Contains($"\"flow\": {flow}")
        );
        var counted = AnalyticsEvents();
        // Each of the three shows adds a start and an end event, in this order. The name is cut
        // out as the text between "name":" and the next quotation mark.
        Assert.Equal(
            [
                "interstitial_ad_started",
                "interstitial_ad_ended",
                "rewarded_ad_started",
                "rewarded_ad_ended",
                "rewarded_ad_started",
                "rewarded_ad_ended",
            ],
            counted
                .Where(line => line.Contains("Amplitude") && line.Contains("\"event\""))
                .Select(static line => line.Split("\"name\":\"")[1].Split('"')[0])
        );
        // Two rewarded ads have ended, but the event with the suffix _1 may occur only once.
        Assert.Single(counted, line => line.Contains("rewarded_ad_ended_1") && line.Contains("Firebase"));
        // Four fits the three fullscreen ads and the one banner.
        Assert.Equal(4, counted.Count(static line => line.Contains("ad_revenue\"") && line.Contains("AppsFlyer")));
    }

    /// <summary>
    /// Without a status the server never answers, so the limit of 11 seconds has to include a
    /// timeout. Error 500 gets 3 seconds. The other answers must lead to the fallback within one
    /// second, even if a 503 asks for a wait of 300 seconds.
    /// </summary>
    [Theory]
    [InlineData(null, 0, 11)]
    [InlineData(HttpStatusCode.InternalServerError, 0, 3)]
    [InlineData(HttpStatusCode.ServiceUnavailable, 300, 1)]
    [InlineData(HttpStatusCode.NotFound, 0, 1)]
    [InlineData(HttpStatusCode.Redirect, 0, 1)]
    public void Ad_module_falls_back_to_the_game_settings_within_seconds_if_the_ad_server_fails(
        HttpStatusCode? status,
        int retryAfter,
        int maxSeconds
    )
    {
        SetFailure(
            new()
            {
                Status = status,
                RetryAfter = retryAfter == 0 ? null : TimeSpan.FromSeconds(retryAfter),
                Delay = status == null ? Timeout.InfiniteTimeSpan : default,
            }
        );
        // Not awaited here, because the time until the fallback is measured from the start of the
        // initialization. The helper Start would only return after a further 10 seconds.
        var start = Module.Initialize(Settings());
        var started = Clock.Real;
        // Polls in steps of 0.1 seconds and fails as soon as the elapsed time reaches maxSeconds.
        while (!BackendEvents().Exists(static line => line.Contains(FallbackMessage)))
        {
            Wait(0.1);
            Assert.True(Clock.Real - started < maxSeconds, "The module didn't fall back in time.");
        }

        Finish(start);
        Wait(10);
        Assert.True(Watch(Services.RewardedAd, earns: true));
        // The fallback must be reported once, not again for each later request.
        Assert.Single(BackendEvents(), static line => line.Contains(FallbackMessage));
        Assert.Contains(BackendEvents(), static line =>
            line.Contains("request_response") && line.Contains("\"flow\": 2")
        );
        Assert.Equal(1, CountOf("ad_rewarded_total"));
    }

    [Fact]
    public void Single_error_of_the_ad_server_does_not_change_how_ads_are_loaded()
    {
        // ResponseCount limits the fault to one response, so a repeated request succeeds and the
        // module keeps strategy 3.
        SetFailure(new() { Status = HttpStatusCode.InternalServerError, ResponseCount = 1 });
        Assert.True(Start(Settings()));
        Assert.True(Watch(Services.RewardedAd, earns: true));
        Assert.DoesNotContain(BackendEvents(), static line => line.Contains(FallbackMessage));
    }

    [Fact]
    public void Event_about_a_missing_ad_contains_only_load_errors_since_the_last_ready_ad()
    {
        Assert.True(Start(Settings()));
        // Both calls use the same module. Ads become ready again at the end of the first call, so
        // its NetworkError must not show up in the result of the second.
        Assert.Equal(["NetworkError"], GetErrorCodes(new() { Fails = true }));

        // Requests without a response have another error code.
        Assert.Equal(["NoAnswer"], GetErrorCodes(new() { Silent = true }));
    }

    /// <summary>
    /// The server names other ad units, or demands a floor of 1,000,000, far above the simulated
    /// revenue of 0.01. The last case adds a large RecacheAfter, which must not delay the recovery
    /// either.
    /// </summary>
    [Theory]
    [InlineData(true, null, null)]
    [InlineData(false, 1_000_000.0, null)]
    [InlineData(false, 1_000_000.0, 86_400)]
    public void Ads_load_again_after_the_ad_server_stops_sending_unusable_settings(
        bool namesOthers,
        double? floor,
        int? recacheAfter
    )
    {
        Assert.True(Start(Settings()));
        SetFailure(
            new()
            {
                RequestsOtherAdUnits = namesOthers,
                Floor = floor,
                RecacheAfter = recacheAfter,
            }
        );
        // Uses up the ads that were loaded before the settings became unusable. The results are
        // ignored, because only the state afterwards counts.
        for (var show = 0; show < 4; show++)
        {
            Watch(Services.InterstitialAd, earns: false);
            Watch(Services.RewardedAd, earns: true);
        }

        Assert.False(Services.InterstitialAd.IsReady);
        Wait(600);
        Assert.False(Services.RewardedAd.IsReady);
        SetFailure(null);
        // Usable settings must reach the module and lead to loaded ads within these 360 seconds.
        Wait(360);
        Assert.True(Watch(Services.InterstitialAd, earns: false));
        Assert.True(Watch(Services.RewardedAd, earns: true));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void Disposing_the_ad_module_completes_pending_requests_as_not_shown(int strategy)
    {
        Assert.True(Start(Settings(strategy)));
        Wait(10);
        // Nobody closes this interstitial, so its request stays pending until the module is
        // disposed.
        var seen = Services.InterstitialAd.ShowAsync(new("test", null, null, null));
        var earned = Services.BannerAd.Show(new("test", null, null, null));
        Wait(0.2);
        Assert.False(seen.IsCompleted || earned.IsCompleted);
        Module.Dispose();
        // Both requests must end with false. If disposal left one open, Finish would fail after
        // its step limit.
        Assert.False(Finish(seen) || Finish(earned));
        Assert.False(
            Services.InterstitialAd.IsReady
                || Services.BigAdProvider.HasInterstitial
                || Services.BigAdProvider.HasRewarded
        );
        Assert.False(Finish(Services.RewardedAd.ShowAsync(new("late", null, null, null))));
        Assert.False(Finish(Services.BannerAd.Show(new("late", null, null, null))));
        // Gives leftover work a minute to show a banner by mistake.
        Wait(60);
        Assert.Null(Banner);
    }

    /// <summary>
    /// An address without a scheme, one with a scheme other than HTTP, and a local port where no
    /// server is expected.
    /// </summary>
    [Theory]
    [InlineData("nowhere")]
    [InlineData("file:///etc")]
    [InlineData("http://localhost:1")]
    public void Invalid_or_unreachable_telemetry_address_does_not_affect_ads(string address)
    {
        Assert.True(Start(Settings(telemetryUrl: address)));
        Assert.True(Watch(Services.RewardedAd, earns: true));
    }

    [Fact]
    public void Ad_telemetry_is_still_sent_after_an_earlier_request_got_no_response()
    {
        // One instance serves all requests, so its counter covers the whole test.
        var slow = new SlowHost();
        Web.LocalHosts["telemetry.localhost"] = () => slow;
        Assert.True(Start(Settings(telemetryUrl: "http://telemetry.localhost/")));
        for (var show = 0; show < 3; show++)
        {
            Watch(Services.InterstitialAd, earns: false);
            // Together with the 40 seconds in Watch, this leaves over a minute and a half between
            // two ads, enough for a timed-out request to be followed by another.
            Wait(61);
        }

        // LocalHosts is static and Dispose removes only AdHost, so this entry has to be removed
        // here.
        Web.LocalHosts.TryRemove("telemetry.localhost", out _);

        // At least two requests, because a timeout must not stop the service. At most three, because all events of an
        // ad are sent together.
        Assert.InRange(slow.Requests, 2, 3);
    }

    [Fact]
    public void Ads_continue_to_work_if_later_responses_of_the_ad_server_are_invalid()
    {
        // After = 1 leaves the first response intact, so the module starts with valid settings and
        // meets the invalid numbers only later.
        SetFailure(new() { After = 1, SendsInvalidNumbers = true });
        Assert.True(Start(Settings()));
        for (var show = 0; show < 3; show++)
        {
            Assert.True(Watch(Services.RewardedAd, earns: true), $"show {show}");
            Assert.True(Watch(Services.InterstitialAd, earns: false));
        }

        // Replaces the server with one that corrupts its responses from the first one on, while
        // the module keeps running.
        SetFailure(new() { CorruptsResponses = true });
        for (var show = 0; show < 3; show++)
        {
            Assert.True(Watch(Services.RewardedAd, earns: true), $"show {show}");
        }

        Assert.Contains(Lines, static line => line.Contains("Can't cast b_timer 'NaN' to double."));
        Assert.DoesNotContain(BackendEvents(), static line => line.Contains(FallbackMessage));
    }

    [Fact]
    public void Ad_server_selects_an_interstitial_ad_if_no_rewarded_ad_is_available()
    {
        // Only loading of rewarded ads fails, so interstitials remain available to fill the
        // rewarded unit.
        Network.Scenario = Network.Scenario with { Faults = new() { ["rewarded.load"] = new() { Fails = true } } };
        Assert.True(Start(Settings()));
        Assert.True(Services.RewardedAd.IsReady);
        // True is expected although no reward callback is sent: closing the interstitial is
        // enough, and the event below reports the reward as received.
        Assert.True(Watch(Services.RewardedAd, earns: false));
        Assert.Contains(AnalyticsEvents(), static line =>
            line.Contains("rewarded_ad_ended")
            && line.Contains("\"is_reward_received\":true")
            && line.Contains("\"is_interstitial\":true")
        );
        Assert.Contains(AnalyticsEvents(), static line =>
            line.Contains("rewarded_ad_started") && line.Contains("\"flow_s\":33")
        );
    }

    [Fact]
    public void Ad_request_made_before_initialization_waits_and_fails_if_initialization_fails()
    {
        var early = Services.RewardedAd.ShowAsync(new("early", null, null, null));
        Wait(5);
        Assert.False(early.IsCompleted);
        // With four null arguments the module never raises Initialized, so Start returns false.
        // The waiting request must then end with false instead of staying open.
        Assert.False(Start(new(Clock.UtcNow, null, null, null, null)));
        Assert.False(Finish(early));
        Assert.False(Finish(Services.BannerAd.Show(new("early", null, null, null))));
        // Compares the whole line, so all four missing parts must be reported together and in this
        // order.
        Assert.Contains(Lines, static line =>
            line == "[ADMOD] [v2] Invalid AdModuleSettings:\nIds is null\nAd is null\nServices is null\nBackend is null"
        );
    }

    [Theory]
    [InlineData("load")]
    [InlineData("show")]
    [InlineData("isReady")]
    [InlineData("preBid.request")]
    [InlineData("parameter")]
    public void Ad_requests_complete_during_ad_network_failures_and_succeed_again_afterwards(string operation)
    {
        Assert.True(Start(Settings()));
        var normal = Network.Scenario;
        // The four kinds of fault run one after another on the same module, so it must recover
        // from each before the next begins. With five operations, this makes 20 combinations.
        foreach (
            var fault in (MediationScenario.Fault[])
                [new() { Fails = true }, new() { Refuses = true }, new() { Throws = true }, new() { Silent = true }]
        )
        {
            Network.Scenario = normal with { Faults = new() { [operation] = fault } };
            // The results don't matter here. The check is that each request completes at all,
            // because Finish fails if one stays open.
            for (var request = 0; request < 3; request++)
            {
                Watch(Services.RewardedAd, earns: true);
            }

            Network.Scenario = normal;
            Wait(180);
            Assert.True(Watch(Services.RewardedAd, earns: true), $"{operation} {fault}");
        }
    }

    [Fact]
    public void Consent_is_passed_to_the_ad_network_and_required_for_sending_ad_events_to_the_backend()
    {
        MayCapture = false;
        Assert.True(Start(Settings()));
        Assert.Equal(true, Network.Parameters[("", "HasUserConsent")]);
        SetConsent(hasConsent: false, doNotSell: true);
        // Changes made after the start must be passed on as well, not just the values read during
        // initialization.
        Assert.Equal(
            (false, true),
            (Network.Parameters[("", "HasUserConsent")], Network.Parameters[("", "DoNotSell")])
        );
        Watch(Services.InterstitialAd, earns: false);
        // The log is searched from the start of the test, so events sent before SetConsent would
        // fail this check too.
        Assert.DoesNotContain(BackendEvents(), static line =>
            line.Contains("request_response") || line.Contains("ad_")
        );
    }

    [Fact]
    public void Purchases_are_reported_to_the_ad_server_after_an_outage()
    {
        Assert.True(Start(Settings()));
        SetFailure(new() { Status = HttpStatusCode.NotFound });
        // Only the first of these has a usable product. The empty ID and null must be dropped
        // without an exception.
        Services.InAppPurchaseNotifier.NotifyPurchase(new("coins", Clock.UtcNow));
        Services.InAppPurchaseNotifier.NotifyPurchase(new("", Clock.UtcNow));
        Services.InAppPurchaseNotifier.NotifyPurchase(null);
        Wait(5);
        // Creates a new server whose list of purchases is empty, so "coins" can only get there by
        // being sent again.
        SetFailure(null);
        Assert.Empty(Backend.Purchases);
        // The purchase isn't expected right after the outage but by the end of the next ad.
        Watch(Services.InterstitialAd, earns: false);
        Assert.Equal(["coins"], Backend.Purchases);
    }

    [Fact]
    public void Number_of_watched_ads_is_kept_across_sessions_and_restored_from_the_cloud()
    {
        var file = Path.Combine(Files.DataFolder, "EWAMD");
        // Kept because assigning Current again is how this test begins a new session, after which
        // the module can be started once more.
        var platform = AdModulePlatform.Current;
        Assert.True(Start(Settings()));
        Watch(Services.InterstitialAd, earns: false);
        Wait(120);
        AdModulePlatform.Current = platform;
        Assert.True(Start(Settings()));
        Watch(Services.InterstitialAd, earns: false);
        Wait(120);
        AdModulePlatform.Current = platform;
        // One interstitial was watched in each of two sessions, so the second must have continued
        // from the stored count.
        Assert.Equal("""{"interstitialAdViewedCount":2,"rewardedAdViewedCount":0}""", File.ReadAllText(file));
        // With the file gone, the 2 interstitials expected at the end can only come from the
        // cloud.
        File.Delete(file);

        Assert.True(Start(Settings(strategy: 2)));
        Wait(60);
        Watch(Services.RewardedAd, earns: true);
        AdModulePlatform.Current = null;
        Assert.Equal("""{"interstitialAdViewedCount":2,"rewardedAdViewedCount":1}""", File.ReadAllText(file));
    }

    [Fact]
    public void Log_lines_of_the_ad_module_are_readable_only_with_the_decryption_key()
    {
        const string Key = "fifteen letters";
        var lines = new List<string>();
        var formatter = new ScrambledLogFormatter(new(new()), Key);
        ChunkedLogFormatter.Write(lines.Add, new('x', 1801));
        // Two full chunks take 1,800 characters, which leaves a single x for the third.
        Assert.Equal(3, lines.Count);
        Assert.Equal("[EWAMLS#3] x [EWAMLE#3]", lines[2]);
        var secret = Convert.FromBase64String(formatter.Transform("loaded"));
        // Applying XOR with the same repeated key a second time restores the text. The text has 19
        // characters and the key 15, so the last four use the start of the key again.
        Assert.Equal(
            "[ADS] [v2.6] loaded",
            string.Concat(secret.Select(static (one, place) => (char)(one ^ Key[place % Key.Length])))
        );
        // Once the key is set, the output is plain text, and the marker in front of the message is
        // removed.
        formatter.SetDecryptionKey(Key);
        Assert.Equal("[ADS] [v2.6] loaded", formatter.Transform("\u0001NOENC\u0001loaded"));
    }

    [Fact]
    public void Logs_and_analytics_events_of_the_ad_module_contain_no_secrets()
    {
        // The first two responses are normal and later ones are refused, so that lines about
        // errors are searched as well.
        SetFailure(new() { After = 2, Status = HttpStatusCode.Unauthorized });
        var settings = Settings();
        Start(settings);
        Watch(Services.RewardedAd, earns: true);
        string[] secrets =
        [
            "the api key",
            "quality key",
            Salt,
            settings.Backend!.CurrentSkyloomSession!.AccessToken,
            settings.Backend.CurrentSkyloomSession.RefreshToken,
        ];
        // The check below would pass trivially if nothing had been logged. The interpolated string
        // in it covers what the settings print about themselves.
        Assert.NotEmpty(Lines);
        Assert.DoesNotContain(
            (string[])
                [
                    .. Lines,
                    .. BackendEvents(),
                    .. AnalyticsEvents(),
                    $"{settings}{settings.Ids}{settings.Backend}{AdModulePlatform.Current}",
                ],
            line => Array.Exists(secrets, line.Contains)
        );
    }

    /// <summary>Lets every request time out.</summary>
    private sealed class SlowHost : HttpMessageHandler
    {
        public int Requests { get; private set; }

        /// <summary>
        /// Throws the exception that HttpClient uses for a timeout, but at once, so the test
        /// doesn't have to wait for a real one.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            Requests++;
            throw new TaskCanceledException();
        }
    }

    /// <summary>
    /// Requests interstitials while loading fails, until none is left. Returns the error codes in the last event about
    /// a missing ad. Afterwards, ads load again.
    /// </summary>
    private IEnumerable<string> GetErrorCodes(MediationScenario.Fault fault)
    {
        var normal = Network.Scenario;
        Network.Scenario = normal with { Faults = new() { ["load"] = fault } };
        // Six requests are more than the ads loaded beforehand can serve, so the last ones find
        // none.
        for (var show = 0; show < 6; show++)
        {
            Watch(Services.InterstitialAd, earns: false);
        }

        Network.Scenario = normal;
        Wait(360);
        Assert.True(Services.InterstitialAd.IsReady);
        // Takes the last event, because the log still contains those of earlier calls. For
        // "error_code NoAnswer", the group captures "NoAnswer".
        var missing = AnalyticsEvents().Last(static line => line.Contains("interstitial_ad_not_started"));
        return Regex.Matches(missing, @"error_code (\w+)").Select(static code => code.Groups[1].Value);
    }

    /// <summary>
    /// The quotation marks ensure that the whole name matches, not just a part of a longer one.
    /// </summary>
    private int CountOf(string property) =>
        AnalyticsEvents().Count(line => line.Contains("Amplitude") && line.Contains($"\"{property}\""));

    /// <summary>Requests an ad, watches it and closes it.</summary>
    private bool Watch(IBigAdUnit unit, bool earns)
    {
        // Leaves time for loading, so each call takes at least 40 seconds of Clock.Real.
        Wait(35);
        // Cleared so that a listener of an earlier ad isn't closed a second time when no new ad
        // opens.
        Shown = null;
        var show = unit.ShowAsync(new("test", null, null, null));
        Wait(5);
        // Still null if no ad was opened within 5 seconds. The request must then end without the
        // player, and its result is returned.
        if (Shown != null)
        {
            if (earns)
            {
                // The reward has to come before Closed, which ends the show.
                Shown.RewardEarned();
            }

            Shown.Closed();
        }

        return Finish(show);
    }
}
