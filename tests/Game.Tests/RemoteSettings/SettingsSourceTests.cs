/*
 * Checks where remote settings come from at each start of the settings services: the server, the
 * cache in the data folder or, if neither has any, the shipped files. Start replaces the services
 * on the stage, initializes them for a player segment and returns whether remote settings were
 * found. The nested Host plays the server: Say sets its answer, Silence holds it back, and
 * Requests counts downloads over all starts of a test. An unchanged count after a start therefore
 * means that the cache was used. Tests that cause errors collect them with TakeErrors.
 */
using System.Net;

namespace Lexora.Game.Tests.RemoteSettings;

/// <summary>
/// Tests which source of remote settings is used over several starts: server, cache or shipped files.
/// </summary>
public sealed class SettingsSourceTests : StageTest, IDisposable
{
    private readonly TestFiles files = new();
    private readonly Host host = new();

    /// <summary>
    /// Each call returns the same Host, so its requests add up over the restarts.
    /// </summary>
    public SettingsSourceTests() => Web.LocalHosts[ContentHostSettings.Here] = () => host;

    private static string Cache => Path.Combine(Files.DataFolder, "configs");

    private static int Coins => ConfigController.Instance.GetConfig<GameplaySettings>().CoinEconomyUnlockLevel;

    [Fact]
    public void Remote_settings_are_downloaded_only_if_their_version_is_new()
    {
        host.Say(1, coins: 7);
        Assert.Equal((true, 7, 1), (Start(1), Coins, host.Requests.Count));
        // The same version again leaves the count at 1, so the value 7 came from the cache.
        Assert.Equal((true, 7, 1), (Start(1), Coins, host.Requests.Count));

        host.Say(2, coins: 8);
        Assert.Equal((true, 8, 2), (Start(2), Coins, host.Requests.Count));
        // The slash in the segment name "gen/erous" is escaped and doesn't split the path. The
        // segment already names its variants, so segments.gz isn't requested.
        Assert.EndsWith("/v1/configs/com.orrerygames.lexora/prod/batched/gen%2Ferous.gz", host.Requests[^1]);
    }

    [Fact]
    public void Cached_settings_of_the_player_segment_are_used_offline()
    {
        host.Say(1, coins: 7);
        Start(1);
        host.Answer = static () => new(HttpStatusCode.NotFound);

        // Version 2 is wanted and the server has nothing, so the cached version 1 is used rather
        // than the shipped settings.
        Assert.Equal((true, 7), (Start(2), Coins));
        Assert.Contains("responseCode='404'", Assert.Single(TakeErrors()));

        // The cache belongs to the segment it was written for. Another segment doesn't get its
        // settings, even offline.
        Assert.Equal((false, Shipped), (Start(2, segment: "other"), Coins));
        Assert.Contains("reason='single candidate threw an exception'", TakeErrors()[^1]);
    }

    [Fact]
    public void Cached_settings_are_used_until_the_player_segment_is_known()
    {
        Assert.Equal((false, Shipped), (Start(null), Coins));
        host.Say(1, coins: 7);
        Start(1);
        var written = File.GetLastWriteTimeUtc(Path.Combine(Cache, "segments.dat"));

        // Without a version the segment has no linked variants yet. The cache is then used
        // whatever its segment, here "gen/erous" for a player in "default", and no request is
        // made.
        Assert.Equal((true, 7, 1), (Start(null, segment: "default"), Coins, host.Requests.Count));
        // Such a start only reads the cache. Writing it would replace the known segment with a
        // provisional one.
        Assert.Equal(written, File.GetLastWriteTimeUtc(Path.Combine(Cache, "segments.dat")));
        TakeErrors();
    }

    /// <summary>
    /// Besides broken JSON, the rows cover readable files with the wrong content: another record's
    /// name, or version 9 where the segment asks for version 1.
    /// </summary>
    [Theory]
    [InlineData("GameplaySettings_rich.dat", "{ broken")]
    [InlineData("GameplaySettings_rich.dat", """{"config":"Other","v":1,"variantName":"rich"}""")]
    [InlineData("GameplaySettings_rich.dat", """{"config":"GameplaySettings","v":9,"variantName":"rich"}""")]
    [InlineData("segments.dat", "null")]
    [InlineData("meta.dat", "{")]
    public void Corrupted_settings_cache_is_downloaded_again(string file, string text)
    {
        host.Say(1, coins: 7);
        Start(1);
        File.WriteAllText(Path.Combine(Cache, file), text);

        // The second request shows that the damaged cache was refused. The next start stays at 2
        // requests, so the cache was also written anew.
        Assert.Equal((true, 7, 2), (Start(1), Coins, host.Requests.Count));
        Assert.Equal((true, 7, 2), (Start(1), Coins, host.Requests.Count));
    }

    [Fact]
    public void Shipped_settings_are_used_if_the_cache_is_corrupted_and_the_server_is_offline()
    {
        host.Say(1, coins: 7);
        Start(1);
        // The other cache files still promise this variant, so its absence is noticed only when it
        // is read.
        File.Delete(Path.Combine(Cache, "GameplaySettings_rich.dat"));
        host.Answer = static () => throw new HttpRequestException("off");

        Assert.Equal((false, Shipped), (Start(1), Coins));
        TakeErrors();
    }

    [Fact]
    public void Settings_response_that_arrives_after_the_timeout_is_used_at_the_next_start()
    {
        host.Say(1, coins: 7);
        host.Silence = new();
        var start = Clock.Real;
        Assert.Equal((false, Shipped), (Start(1), Coins));
        // The start gives up after 5 to 6 units of Clock.Real instead of waiting for the held
        // response.
        Assert.InRange(Clock.Real - start, 5, 6);

        // The given delay never ends, so this wait can finish only because the timeout has already
        // passed. Its result is false.
        var levels = SkyloomRemoteConfigs.Instance.WaitForResponse(Task.Delay(Timeout.Infinite));
        Run();
        Assert.True(levels.IsCompletedSuccessfully);
        Assert.False(levels.Result);

        host.Silence.SetResult();
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    // The stage has to keep running so that the late response is processed and
                    // reaches the cache. The loop gives up after 5000 milliseconds.
                    Run();
                    return File.Exists(Path.Combine(Cache, "segments.dat"));
                },
                5000
            )
        );
        host.Silence = null;
        // The count is still 1: the late response was cached and not requested again.
        Assert.Equal((true, 7, 1), (Start(1), Coins, host.Requests.Count));
        TakeErrors();
    }

    [Fact]
    public void Remote_settings_apply_even_if_they_cannot_be_cached()
    {
        Directory.CreateDirectory(Files.DataFolder);
        // A file with the folder's name prevents the cache folder from being created. The data
        // folder itself must exist first.
        File.WriteAllText(Cache, "a file where the folder should be");
        host.Say(1, coins: 7);

        Assert.Equal((true, 7), (Start(1), Coins));
    }

    [Fact]
    public void Settings_of_a_player_segment_can_be_defined_by_the_content_server()
    {
        host.Say(1, coins: 7);
        host.Segments =
            """[{ "segmentName": "default", "linkedConfigs": [{ "configName": "GameplaySettings", "variantName": "rich", "v": 1 }] }]""";
        var sources = SkyloomRemoteConfigs.Instance;

        // No segment is passed here, so the list of segments is requested first and then the batch
        // of the segment that it names.
        Finish(sources.TryInitializeWithBaseUrlAsync("https://content.localhost/base"));

        Assert.Equal(1, sources.GetConfig("GameplaySettings")?.v);
        Assert.Equal(
            ["https://content.localhost/base/segments.gz", "https://content.localhost/base/batched/default.gz"],
            host.Requests
        );
    }

    [Fact]
    public void Remote_settings_loader_can_also_load_the_shipped_settings()
    {
        var sources = SkyloomRemoteConfigs.Instance;

        Finish(sources.TryInitializeFromStreamingAssetsAsync());

        var levels = new LevelCollectionConfig();
        // The German level count is compared with the shipped record, which shows that the
        // variant's content can be applied and not just found.
        levels.ApplyJson(sources.GetConfig(nameof(LevelCollectionConfig))!.variantContent!);
        Assert.Equal(
            ConfigController.GetEditorConfig<LevelCollectionConfig>().GetTotalLevelsForLanguage("de"),
            levels.GetTotalLevelsForLanguage("de")
        );
        Assert.Empty(host.Requests);
    }

    public new void Dispose()
    {
        Web.LocalHosts.TryRemove(ContentHostSettings.Here, out _);
        // The test files are removed even if the base method throws.
        try
        {
            base.Dispose();
        }
        finally
        {
            files.Dispose();
        }
    }

    /// <summary>
    /// Read once from the shipped settings, which the starts don't change, and not from the current
    /// record.
    /// </summary>
    private static int Shipped { get; } = ConfigController.GetEditorConfig<GameplaySettings>().CoinEconomyUnlockLevel;

    /// <summary>Restarts the settings services. Returns whether remote settings were found.</summary>
    private bool Start(long? version, string segment = "gen/erous")
    {
        // Removes the services of the previous start, as a restart would. The children are copied
        // first because destroying one changes the collection.
        foreach (var left in Stage.Root.Children.ToArray())
        {
            left.DestroyNow();
        }

        Stage.Open(new("Boot") { new ConfigController(), new SkyloomRemoteConfigs(), new RemoteConfigController() });
        Run();
        bool? outcome = null;
        var remote = RemoteConfigController.Instance;
        // The handlers are added before initialization begins, so that an early event isn't
        // missed.
        remote.OnInitialized += () => outcome = true;
        remote.OnFailedToInitialize += () => outcome = false;
        Finish(remote.InitializeAsync(new Segment(segment, version)));
        // The task may end before either event is raised, so the outcome is awaited separately.
        // After a failure the service stays open, which lets a late response still reach the
        // cache.
        Finish(Frame.Until(() => outcome != null));
        if (outcome == true)
        {
            // Close the service, so that the cache is written completely.
            SkyloomRemoteConfigs.Instance.Object.DestroyNow();
        }

        return outcome!.Value;
    }

    private sealed class Segment(string name, long? version) : ISegmentInfo
    {
        public event Action<string, string?>? FeatureFlagChanged
        {
            add { }
            remove { }
        }

        public string SegmentName => name;

        public string CreativeSegmentName => "default";

        /// <summary>
        /// With version 1 the segment links to the variant "rich" of GameplaySettings in version 1.
        /// Without a version it is null, which stands for a segment that isn't known yet.
        /// </summary>
        public LinkedConfigVariant[]? LinkedConfigs { get; } =
            version is { } v
                ?
                [
                    new()
                    {
                        configName = "GameplaySettings",
                        variantName = "rich",
                        v = v,
                    },
                ]
                : null;
    }

    private sealed class Host : HttpMessageHandler
    {
        public List<string> Requests { get; } = [];

        public Func<HttpResponseMessage> Answer { get; set; } = static () => new(HttpStatusCode.NotFound);

        public string Segments { get; set; } = "[]";

        /// <summary>
        /// While this is set, requests are recorded but not answered until the source is completed.
        /// </summary>
        public TaskCompletionSource? Silence { get; set; }

        /// <summary>
        /// Builds a new response for each request, because a response's content is disposed after
        /// use. The variant's content is JSON inside a JSON string, hence the escaped quotes:
        /// Say(1, 7) delivers {"coinEconomy": 7} as text.
        /// </summary>
        public void Say(long version, int coins) =>
            Answer = () =>
                new()
                {
                    Content = new StringContent(
                        $$"""
                        [{ "config": "GameplaySettings", "v": {{version}}, "variantName": "rich", "variantContent": "{\"coinEconomy\": {{coins}}}" }]
                        """
                    ),
                };

        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken cancellationToken
        )
        {
            // Recorded before the wait, so that a request without an answer is counted too.
            Requests.Add(request.RequestUri!.AbsoluteUri);
            if (Silence is { } silence)
            {
                await silence.Task;
            }

            // The list of segments has its own answer; Answer covers all other URLs, including its
            // errors.
            return Requests[^1].EndsWith("segments.gz") ? new() { Content = new StringContent(Segments) } : Answer();
        }
    }
}
