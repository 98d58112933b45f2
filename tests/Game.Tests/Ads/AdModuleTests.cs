/*
 * Plays the game with adBehavior 3, which sends ad requests through the ad module, and checks the
 * results against a simulated ad server that can fail or send bad data. The constructor overrides
 * settings, and a test can override more, but only before it creates its TestGame. A test then
 * enables ads, requests them through AdsManager and lets game time pass with Wait, WaitFor or
 * WatchAd. The results are collected in answers in the order in which they arrive.
 */
using System.Collections.Concurrent;
using Lexora.Bridge;

namespace Lexora.Game.Tests.Ads;

/// <summary>Tests ads that are requested through the ad module.</summary>
public sealed class AdModuleTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly List<AdStatus> answers = [];

    public AdModuleTests()
    {
        // Levels start at 1 and timeouts are 0, so neither the level nor a cooldown holds an ad
        // back unless a test overrides this.
        files.OverrideSettings(
            typeof(AdsSettings),
            """
            {
                "adBehavior": 3, "showInterAfterLevelComplete": 1, "bannerStartLevel": 1, "interstitialStartTimeout": 0,
                "interstitialTimeout": 0, "timeoutAfterRewardedAd": 0, "flexibleAd": 0
            }
            """
        );

        // Give all ads the same revenue, so that a rewarded ad is preferred over an interstitial.
        files.OverrideSettings(typeof(MediationSettings), """{ "revenue": [0.02, 0.02] }""");
    }

    /// <summary>
    /// The first case leaves the ad server at its defaults. The others must lead to exactly the
    /// same answers and counts.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("""{ "isSilent": true }""")]
    [InlineData("""{ "status": 500 }""")]
    [InlineData("""{ "soundAnswers": 1, "breaksNumbers": true }""")]
    [InlineData("""{ "soundAnswers": 2, "flipsBits": true }""")]
    public void Ads_can_be_watched_even_if_the_ad_server_fails_or_sends_invalid_data(string host)
    {
        files.OverrideSettings(typeof(AdHostSettings), host);
        using var game = new TestGame();
        game.EnableAds();
        AdsManager.Instance.HintButtonClicked(answers.Add);
        game.WatchAd();
        AdsManager.Instance.HintButtonClicked(answers.Add);
        game.WatchAd(isPatient: false);
        Assert.Equal([AdStatus.Success, AdStatus.Skipped], answers);

        // Closing an ad doesn't open another one.
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
        game.Win();
        game.WaitFor(static () => AdsManager.Instance.CanShowAdBreak(), "an ad after the level");
        AdsManager.Instance.LevelCompleted(2, GameType.MainGame, answers.Add);
        game.WatchAd();
        Assert.Equal([AdStatus.Success, AdStatus.Skipped, AdStatus.Success], answers);
        // The skipped ad counts as a rewarded ad too, which makes two. The one after the level is
        // the interstitial.
        Assert.Equal((1, 2), (SaveManager.InterstitialAdCount, SaveManager.RewardedAdCount));
        game.WaitFor(static () => BannerAdsManager.Instance.IsBannerShowing, "a banner");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Ad_that_fails_to_display_reports_failure_and_is_not_counted()
    {
        using var game = new TestGame();
        game.EnableAds();
        var network = AdNetwork.Instance.Simulation;
        // Copying the scenario replaces only its faults and keeps its other values.
        network.Scenario = network.Scenario with { Faults = new() { ["show"] = new() { Fails = true } } };
        AdsManager.Instance.HintButtonClicked(answers.Add);
        // The result must not arrive within the call itself, so the test has to wait for it.
        Assert.Empty(answers);
        game.WaitFor(() => answers.Count > 0, "an answer");
        Assert.Equal([AdStatus.Failed], answers);
        Assert.Equal(0, SaveManager.RewardedAdCount);
    }

    [Fact]
    public void Ad_server_controls_the_interstitial_cooldown()
    {
        files.OverrideSettings(
            typeof(AdsSettings),
            """{ "adBehavior": 3, "useBehaviouralCooldown": 1, "interstitialStartTimeout": 0 }"""
        );
        using var game = new TestGame();
        game.EnableAds();
        // The game's own start timeout is 0 here, so it can't be the reason for this refusal. The
        // cooldown comes from the ad server and is over after 300 seconds.
        Assert.False(AdsManager.Instance.CanShowInterstitialAd());
        Assert.True(AdsManager.Instance.InterstitialCdAppUsed);
        game.Wait(300);
        Assert.True(AdsManager.Instance.CanShowInterstitialAd());
        AdService.Instance.NotifyPurchase("coins");
        // The purchase needs a moment to reach the simulated server, which is where it is checked.
        game.Wait(1);
        Assert.Equal(["coins"], game.Screen.Stage.FindAll<AdHost>().Single().Host.Purchases);
    }

    [Fact]
    public void Default_interstitial_cooldown_applies_when_the_ad_server_fails()
    {
        files.OverrideSettings(
            typeof(AdsSettings),
            """{ "adBehavior": 3, "useBehaviouralCooldown": 1, "showInterAfterLevelComplete": 1, "interstitialTimeout": 240 }"""
        );
        using var game = new TestGame();
        game.EnableAds();
        // This goes just past the 300 seconds that the ad server imposes at the start, so the
        // first interstitial is allowed.
        game.Wait(301);
        var host = game.Screen.Stage.FindAll<AdHost>().Single().Host;
        // The server fails only from here on, so the game has started with valid answers and has
        // to fall back in the middle of a session.
        host.Fault = new() { Status = System.Net.HttpStatusCode.InternalServerError };
        AdsManager.Instance.LevelCompleted(2, GameType.MainGame, answers.Add);
        game.WatchAd();
        game.Wait(60);
        Assert.Equal([AdStatus.Success], answers);
        Assert.False(AdsManager.Instance.CanShowInterstitialAd());
        // The configured 240 seconds minus the 60 that have passed leave 180. The tolerance covers
        // the time around the end of the ad. Waiting 200 more is then enough.
        Assert.Equal(180, AdsManager.Instance.GetCooldownSecondsLeft(), 5.0);
        game.Wait(200);
        Assert.True(AdsManager.Instance.CanShowInterstitialAd());
    }

    [Fact]
    public void Log_contains_no_keys_or_session_tokens()
    {
        // Enable developer mode, because it logs the most.
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }"""
        );
        files.OverrideSettings(typeof(AdHostSettings), """{ "soundAnswers": 4, "status": 401 }""");
        // The made-up keys all contain the same word, so one search finds any of them in the log.
        files.OverrideSettings(
            typeof(CredentialsConfigs),
            """
            {
                "Skyloom": { "ApiKey": "secret key", "DEV_API_KEY": "secret key", "PROD_API_KEY": "secret key" },
                "IronSource": { "AppId": "secret quality" }, "Emberwick": { "PayloadKeySalt": "secret-salt-salt", "LogScramblingKey": "secret-scrambler" }
            }
            """
        );
        // Both logs write to this queue, possibly from several threads. Listening starts before
        // the game does, so that the lines of the startup are checked too.
        var lines = new ConcurrentQueue<string>();
        var secrets = new List<string> { "secret" };
        Log.LineWritten += Listen;
        CallLog.Listener = lines.Enqueue;
        using (var game = new TestGame())
        {
            Remember();
            game.EnableAds();
            AdsManager.Instance.HintButtonClicked(answers.Add);
            game.WatchAd();
            game.Win();
            game.WaitFor(static () => AdsManager.Instance.CanShowAdBreak(), "an ad after the level");
            AdsManager.Instance.LevelCompleted(2, GameType.MainGame, answers.Add);
            game.WatchAd();
            // The session may have changed while playing, so its tokens are collected a second
            // time.
            Remember();
        }

        // The listeners are static. They are removed only after the game has closed, so that its
        // last lines are included, and before other tests could write to this queue.
        CallLog.Listener = null;
        Log.LineWritten -= Listen;
        Assert.Equal([AdStatus.Success, AdStatus.Success], answers);
        // An empty log would pass the search below, so this proves that lines of the ad module
        // were recorded.
        Assert.Contains(lines, static line => line.Contains("Emberwick AdModule Initialized callback"));
        Assert.All(secrets, static secret => Assert.NotEmpty(secret));
        Assert.DoesNotContain(lines, line => secrets.Exists(line.Contains));

        void Listen(LogLevel level, string line) => lines.Enqueue(line);

        void Remember()
        {
            var session = SkyloomService.Instance.CurrentSession!;
            secrets.AddRange([session.AccessToken, session.RefreshToken]);
        }
    }

    public void Dispose() => files.Dispose();
}
