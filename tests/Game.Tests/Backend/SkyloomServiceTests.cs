/*
 * Tests the real service against a local backend on a test stage by comparing the texts that its
 * events add to Received. The constructor redirects the content folder, opens the scene and
 * subscribes to the events, so a test starts with a connected but uninitialized service. A test
 * then usually replaces host.Platform.Options to delay, silence or fail a backend method, calls
 * the service and lets time pass. Live advances game time, while the delays of the backend run in
 * real time, so Thread.Sleep is what lets a delayed response arrive. Initialize has to come before
 * Auth, and SignIn does both.
 */
using Lexora.Bridge;
using Lexora.LocalBackend;
using Skyloom;
using Skyloom.Execution;

namespace Lexora.Game.Tests.Backend;

/// <summary>Tests sign-in, segments and saves with the real client and the local backend.</summary>
public sealed class SkyloomServiceTests : StageTest, IDisposable
{
    /// <summary>
    /// Lets the backend answer without delay. Fault copies this dictionary and adds one method to
    /// it, so the zero delay under "*" stays in place unless "*" itself is replaced.
    /// </summary>
    private static readonly LocalBackendOptions Prompt = new()
    {
        Faults = new Dictionary<string, LocalBackendOptions.Fault> { ["*"] = new() { Delay = TimeSpan.Zero } },
    };

    private readonly TestFiles files = new();
    private readonly BackendHost host = new();
    private readonly SkyloomService service;

    public SkyloomServiceTests()
    {
        CopyContent("settings/CredentialsConfigs.json");
        CopyContent("backend/segments.json");
        // CopyContent reads from Files.ContentFolder, so both copies must be made before the
        // folder is redirected. From here on, ChangeSegment edits the copy that belongs to this
        // test.
        Files.ContentFolder = Path.Combine(files.Folder, "content");
        service = new() { Connect = host.Connect };
        host.Platform.Options = Prompt;
        Stage.Open(
            new("Backend")
            {
                host,
                new DispatcherHelper(),
                new ConfigController(),
                new DeepLinkController(),
                new ServicesController(),
                service,
            }
        );
        NetworkManager.Initialize();

        // Another test may have failed while the network was off.
        NetworkManager.TestNetworkOn();
        Assert.NotNull(service.SDK);
        ConfigController.Instance.GetConfig<LocalBackendSettings>().isDeveloper = true;
        // Each event becomes a text, so tests can check the order of events as well as their
        // number. SegmentName is read at the moment of sign-in, so a segment that is set too late
        // shows up as a wrong text.
        service.OnInitialized += () => Received.Add("initialized");
        service.OnFailedToInitializeWithCode += code => Received.Add($"failed with {code}");
        service.OnAuthenticated += user => Received.Add($"signed in, segment {service.SegmentName}");
        service.OnAuthenticatedFailed += () => Received.Add("not signed in");
        service.FeatureFlagChanged += (flag, value) => Received.Add($"{flag} is {value}");
    }

    [Fact]
    public void Change_of_the_player_segment_is_reported_once()
    {
        ChangeSegment();
        SignIn();
        Assert.Equal(["initialized", "segment is generous", "signed in, segment generous"], Received);
        Assert.Equal(
            ("GameplaySettings", "generous"),
            service.LinkedConfigs!.Select(static config => (config.configName, config.variantName)).Single()
        );

        // The second sign-in gets the same segment again, so only the sign-in itself may be
        // reported.
        Received.Clear();
        service.Auth();
        Live(1);
        Assert.Equal(["signed in, segment generous"], Received);
    }

    /// <summary>
    /// The response is delayed by 0.5 s of real time, but Live(8.5) passes the 8 s limit in game
    /// time sooner than that. Both sign-ins thus go on without it, and the responses arrive during
    /// the sleep. Only the segment text is counted, because other events may be received too.
    /// </summary>
    [Fact]
    public void Player_segment_change_is_reported_once_if_two_late_responses_contain_it()
    {
        ChangeSegment();
        host.Platform.Options = Fault("getMyPersonalizationAsync", new() { Delay = TimeSpan.FromSeconds(0.5) });
        service.Initialize();
        Live(0.1);
        service.Auth();
        Live(8.5);
        service.Auth();
        Live(0.1);
        Thread.Sleep(600);
        Live(8.5);
        Assert.Single(Received, "segment is generous");
    }

    [Fact]
    public void Cloud_save_service_sends_no_queued_saves_after_it_was_detached()
    {
        SignIn();
        var store = new SkyloomCloudSaveService(new(), new(), isPlayerBusy: static () => false);
        Live(0.2);
        // The first save is under way for 0.3 s, so the second one has to wait in the queue when
        // Detach is called.
        host.Platform.Options = Fault("saveMyStateRawAsync", new() { Delay = TimeSpan.FromSeconds(0.3) });
        store.SetSave("older");
        store.SetSave("old");
        store.Detach();
        Thread.Sleep(400);
        Live(0.2);
        // The first sleep lets the delayed save finish. This one gives a wrongly sent second save
        // the time to reach the storage, where the list below would show it.
        Thread.Sleep(400);
        Live(0.2);
        var states = service.SDK!.Joybay.StateStorage.ListMyStates();
        Live(0.2);
        Assert.Equal("older", Assert.Single(states.Result.Value!).Value);
    }

    /// <summary>
    /// With a delay of 10 s, the first save is still unanswered when the stage is disposed, so
    /// "level 5" can only be stored if closing the game sends the queued save. The file of the
    /// backend is read directly because the client is gone by then.
    /// </summary>
    [Fact]
    public void Save_queued_during_another_save_is_sent_when_the_game_closes()
    {
        SignIn();
        var store = new SkyloomCloudSaveService(new(), new(), isPlayerBusy: static () => false);
        Live(0.2);
        host.Platform.Options = Fault("saveMyStateRawAsync", new() { Delay = TimeSpan.FromSeconds(10) });
        store.SetSave("level 4");
        store.SetSave("level 5");
        Stage.Dispose();
        var state = Assert.Single(
            Directory.GetFiles(
                Path.Combine(Files.DataFolder, "backend", "users"),
                "*.bin",
                SearchOption.AllDirectories
            ),
            static path => path.Contains("states", StringComparison.Ordinal)
        );
        Assert.Contains("level 5", File.ReadAllText(state), StringComparison.Ordinal);
    }

    [Fact]
    public void Device_ID_survives_a_temporary_read_error()
    {
        var id = new SkyloomRuntime("").DeviceId;
        // The ID must be on the disk before the file is opened, as FileMode.Open fails if there is
        // no file.
        Frame.WaitForWorkers();
        using (
            File.Open(
                Path.Combine(Files.DataFolder, "DeviceID.bin"),
                FileMode.Open,
                FileAccess.ReadWrite,
                FileShare.None
            )
        )
        {
            // The exclusive lock makes the read fail, so the runtime falls back to another ID.
            // That ID must not replace the stored one, which the last comparison checks.
            Assert.NotEqual(id, new SkyloomRuntime("").DeviceId);
        }

        Assert.Equal(id, new SkyloomRuntime("").DeviceId);
        TakeErrors();
    }

    /// <summary>
    /// The backend assigns "generous", but the link wins. No change of the segment is reported,
    /// only the sign-in with "tiny".
    /// </summary>
    [Fact]
    public void Debug_link_overrides_the_player_segment_from_the_backend()
    {
        Ask("segment", "tiny");
        ChangeSegment();
        SignIn();
        Assert.Equal(["initialized", "signed in, segment tiny"], Received);
    }

    /// <summary>
    /// The last value is the game time in seconds until the result is reported. With 3, nothing may
    /// have happened after 2.9 s, and the result must be there 0.3 s later. With 0, the first wait
    /// is skipped.
    /// </summary>
    [Theory]
    [InlineData("fail", "not signed in", 3)]
    [InlineData("Throw", "not signed in", 3)]
    [InlineData("3", "not signed in", 20)]
    [InlineData("reject", "not signed in", 0)]
    [InlineData("flaky", "signed in, segment default", 1)]
    [InlineData("post", "not signed in", 0)]
    public void Debug_link_simulates_sign_in_failures(string how, string result, double seconds)
    {
        var keys = new Keys();
        LogService.CrashReporter = keys;
        Ask("force_auth", how);
        Log.Secrets = ["player-7"];
        service.Initialize();
        Live(0.1);
        Assert.Equal(["initialized"], Received);

        service.Auth();
        if (seconds > 0)
        {
            Live(seconds - 0.1);
            Assert.Equal(["initialized"], Received);
        }

        Live(0.3);
        Assert.Equal(["initialized", result], Received);
        Assert.Equal(["forced_auth_failure"], keys);
        // A simulated failure must leave the list of secrets filled, or later log lines would no
        // longer have it to go by.
        Assert.NotEmpty(Log.Secrets);
        LogService.CrashReporter = null;
        TakeErrors();
    }

    /// <summary>
    /// The response takes 0.3 s of real time, so the 8.5 s of game time run out first and no result
    /// is reported. Once it has arrived, the sign-in must complete without a second request: the
    /// log may contain just one authRawAsync call.
    /// </summary>
    [Fact]
    public void Sign_in_response_that_arrives_after_the_timeout_is_used_by_the_next_attempt()
    {
        var calls = new List<string>();
        CallLog.Listener = line => calls.Add(line);
        host.Platform.Options = Fault("authRawAsync", new() { Delay = TimeSpan.FromSeconds(0.3) });
        service.Initialize();
        Live(0.1);
        service.Auth();
        Live(8.5);
        Assert.Equal(["initialized"], Received);
        Thread.Sleep(400);
        Live(1);
        CallLog.Listener = null;
        Assert.Equal(["initialized", "signed in, segment default"], Received);
        Assert.Single(calls, static call => call.Contains("authRawAsync", StringComparison.Ordinal));
    }

    /// <summary>
    /// While the game has no focus, the lost session is neither renewed nor reported. Renewal waits
    /// for the focus and then reports an ordinary sign-in.
    /// </summary>
    [Fact]
    public void Lost_backend_session_is_renewed_when_the_game_regains_focus()
    {
        SignIn();
        Received.Clear();
        Stage.NotifyFocus(false);
        Live(0.1);
        host.Platform.CollapseSession();
        Live(1);
        Assert.False(service.IsAuthenticated);
        Assert.Empty(Received);

        Stage.NotifyFocus(true);
        Live(1);
        Assert.True(service.IsAuthenticated);
        Assert.Equal(["signed in, segment default"], Received);
    }

    [Fact]
    public void Failed_backend_session_renewal_is_retried_when_the_network_returns()
    {
        SignIn();
        host.Platform.Options = Fault("authRawAsync", new() { Codes = [2, 2, 0, 2], Delay = TimeSpan.Zero });
        host.Platform.CollapseSession();
        Live(5);
        Assert.False(service.IsAuthenticated);

        // The backend has to answer normally again before the network returns, because the return
        // is what triggers the retry.
        host.Platform.Options = Prompt;
        NetworkManager.TestNetworkOff();
        NetworkManager.TestNetworkOn();
        Live(1);
        Assert.True(service.IsAuthenticated);
        TakeErrors();
    }

    /// <summary>
    /// The service counts as authenticated while the sign-in still waits for the silent
    /// personalization request. The session is lost in this state, and the final 8 s let that wait
    /// run out before the renewal is checked.
    /// </summary>
    [Fact]
    public void Backend_session_lost_during_sign_in_is_renewed()
    {
        host.Platform.Options = Fault("getMyPersonalizationAsync", new() { Silent = true });
        service.Initialize();
        Live(0.1);
        service.Auth();
        Live(1);
        Assert.True(service.IsAuthenticated);
        host.Platform.CollapseSession();
        Live(1);
        Assert.False(service.IsAuthenticated);

        host.Platform.Options = Prompt;
        Live(8);
        Assert.True(service.IsAuthenticated);
        Assert.False(service.IsReinitializing);
    }

    /// <summary>
    /// A blank key is rejected at once with its own code, 1001, rather than after the 8 s that lead
    /// to 1002.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("  ")]
    public void Backend_initialization_fails_without_an_API_key(string key)
    {
        ConfigController.Instance.GetConfig<CredentialsConfigs>().Skyloom.ApiKey = key;
        service.Initialize();
        Live(0.1);
        Assert.Equal(["failed with 1001"], Received);
        TakeErrors();
    }

    [Fact]
    public void Backend_client_starts_even_if_its_log_level_cannot_be_set()
    {
        // The library is reduced to a single class. The client must still be created, with errors
        // in the log at most.
        PlatformLibrary library = [host.Platform.Library.Class(JniConstants.Classes.GlobalStatic)];
        Assert.NotNull(Restart(() => new SkyloomSdk(library, new SkyloomRuntime(""))).SDK);
        TakeErrors();
    }

    [Fact]
    public void Request_for_user_properties_fails_without_a_backend_client()
    {
        // The connection throws, so the service has no client. The request must still answer, and
        // exactly once, or its caller would wait forever.
        var restarted = Restart(static () => throw new InvalidOperationException("No library"));
        var failures = 0;
        restarted.OnCustomUserPropertiesFailed += () => failures++;
        restarted.GetCustomUserProperties();
        Live(0.1);
        Assert.Equal(1, failures);
        TakeErrors();
    }

    [Fact]
    public void Unresponsive_backend_times_out_and_the_local_clock_is_used()
    {
        host.Platform.Options = Fault("*", new() { Silent = true });
        var times = new List<DateTime>();
        service.OnTimeReceived += times.Add;
        service.Initialize();
        service.GetTime();
        // The limit lies between 7.9 s, when nothing is reported yet, and 8.1 s, when the failure
        // must have been.
        Live(7.9);
        Assert.Empty(Received);
        Live(0.2);
        Assert.Equal(["failed with 1002"], Received);
        // The reported time may not lie in the future and may be at most 0.2 s old.
        Assert.InRange(Time.UtcNow - Assert.Single(times), TimeSpan.Zero, TimeSpan.FromSeconds(0.2));
    }

    [Fact]
    public void Sign_in_fails_offline_and_succeeds_when_the_network_returns()
    {
        NetworkManager.TestNetworkOff();
        SignIn();
        Assert.Equal(["initialized", "not signed in"], Received);

        NetworkManager.TestNetworkOn();
        SignIn();
        Assert.Equal("signed in, segment default", Received[^1]);
        TakeErrors();
    }

    /// <summary>
    /// Hides the method of the base class. Since the class lists IDisposable again, a call through
    /// the interface ends up here too. The stage is closed before the files are disposed, and the
    /// files are disposed even if closing fails.
    /// </summary>
    public new void Dispose()
    {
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
    /// Replaces the service by one with another connection. The frame in between lets the old
    /// object go before the new one opens. The handlers of the constructor stay with the old
    /// service, so Received gets no events from the new one. SDK is read only for its effect.
    /// </summary>
    private SkyloomService Restart(Func<ISkyloomSdk> connect)
    {
        service.Object.Destroy();
        Run();
        var restarted = new SkyloomService { Connect = connect };
        Stage.Open(new("Restarted") { restarted });
        _ = restarted.SDK;
        return restarted;
    }

    private static LocalBackendOptions Fault(string method, LocalBackendOptions.Fault fault) =>
        Prompt with
        {
            Faults = new Dictionary<string, LocalBackendOptions.Fault>(Prompt.Faults) { [method] = fault },
        };

    /// <summary>
    /// Opens a debug link such as "debugTools?segment=tiny" after the identifier of the app. Tests
    /// do this before they initialize the service.
    /// </summary>
    private static void Ask(string argument, string value) =>
        DeepLinkController.Instance.DeepLink =
            $"{DeepLinkController.Instance.appIdentifier}://debugTools?{argument}={value}";

    /// <summary>
    /// Signs the player in and waits for the result. On a busy machine, that can take many frames: a response that
    /// arrives while the client starts to wait for it continues on the thread pool.
    /// </summary>
    private void SignIn()
    {
        service.Initialize();
        Live(0.1);
        // A finished task is not enough: the service may still be reinitializing, and a test that
        // went on would see a state in between.
        for (var signIn = service.AuthAsync(); !signIn.IsCompleted || service.IsReinitializing; )
        {
            Live(0.01);
            Thread.Sleep(1);
        }

        Live(0.1);
    }

    /// <summary>Runs the game and the local backend.</summary>
    private void Live(double seconds)
    {
        // Each pass lets the backend and the thread pool finish before it runs a frame, so that
        // the frame sees their results. The wait for the pool ends after 1000 ms even if work is
        // left. The last frame may pass the end slightly.
        for (var end = Time.Seconds + seconds; Time.Seconds < end; )
        {
            host.Platform.WaitUntilIdle();
            SpinWait.SpinUntil(static () => ThreadPool.PendingWorkItemCount == 0, 1000);
            Run();
        }
    }

    private void CopyContent(string name)
    {
        var copy = Path.Combine(files.Folder, "content", name);
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(Path.Combine(Files.ContentFolder, name), copy);
    }

    /// <summary>Assigns all players to another segment.</summary>
    private static void ChangeSegment()
    {
        // Swaps the two names where they stand next to each other. The text must match exactly,
        // including the space, or the file stays as it is. The service has to read the file
        // afterwards, so call this before signing in.
        var file = Path.Combine(Files.ContentFolder, "backend", "segments.json");
        File.WriteAllText(
            file,
            File.ReadAllText(file)
                .Replace("\"default\", \"generous\"", "\"generous\", \"default\"", StringComparison.Ordinal)
        );
    }

    /// <summary>Records the custom keys of crash reports.</summary>
    private sealed class Keys : List<string>, ICrashReporter
    {
        public void Log(string line) { }

        public void SetUserId(string userId) { }

        public void SetCustomKey(string key, string value) => Add(key);

        public void RecordException(Exception exception) { }
    }
}
