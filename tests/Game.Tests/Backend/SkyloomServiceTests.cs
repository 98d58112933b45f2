using Lexora.Bridge;
using Lexora.LocalBackend;
using Skyloom;
using Skyloom.Execution;

namespace Lexora.Game.Tests.Backend;

/// <summary>Signing in and what the backend decides, over the real client and the backend on this machine.</summary>
public sealed class SkyloomServiceTests : StageTest, IDisposable
{
    private static readonly LocalBackendOptions Prompt = new()
    {
        Faults = new Dictionary<string, LocalBackendOptions.Fault> { ["*"] = new() { Delay = TimeSpan.Zero } },
    };

    private readonly OwnFiles files = new();
    private readonly BackendHost host = new();
    private readonly SkyloomService service;

    public SkyloomServiceTests()
    {
        CopyContent("settings/CredentialsConfigs.json");
        CopyContent("backend/segments.json");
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
        Assert.NotNull(service.SDK);
        ConfigController.Instance.GetConfig<LocalBackendSettings>().isDeveloper = true;
        service.OnInitialized += () => Told.Add("initialized");
        service.OnFailedToInitializeWithCode += code => Told.Add($"failed with {code}");
        service.OnAuthenticated += user => Told.Add($"signed in, segment {service.SegmentName}");
        service.OnAuthenticatedFailed += () => Told.Add("not signed in");
        service.FeatureFlagChanged += (flag, value) => Told.Add($"{flag} is {value}");
    }

    [Fact]
    public void A_changed_segment_is_told_once()
    {
        ChangeSegment();
        SignIn();
        Assert.Equal(["initialized", "segment is generous", "signed in, segment generous"], Told);
        Assert.Equal(
            ("GameplaySettings", "generous"),
            service.LinkedConfigs!.Select(static config => (config.configName, config.variantName)).Single()
        );

        Told.Clear();
        service.Auth();
        Live(1);
        Assert.Equal(["signed in, segment generous"], Told);
    }

    [Fact]
    public void A_change_that_two_late_answers_bring_is_told_once()
    {
        ChangeSegment();
        host.Platform.Options = Fault("getMyPersonalizationAsync", new() { Delay = TimeSpan.FromSeconds(0.5) });
        SignIn();
        Live(8);
        service.Auth();
        Live(0.1);
        Thread.Sleep(600);
        Live(8.5);
        Assert.Single(Told, "segment is generous");
    }

    [Fact]
    public void A_store_that_was_left_sends_nothing_more()
    {
        SignIn();
        var store = new SkyloomCloudSaveService(new(), new(), isPlayerBusy: static () => false);
        Live(0.2);
        host.Platform.Options = Fault("saveMyStateRawAsync", new() { Delay = TimeSpan.FromSeconds(0.3) });
        store.SetSave("older");
        store.SetSave("old");
        store.Detach();
        Thread.Sleep(400);
        Live(0.2);
        Thread.Sleep(400);
        Live(0.2);
        var states = service.SDK!.Joybay.StateStorage.ListMyStates();
        Live(0.2);
        Assert.Equal("older", Assert.Single(states.Result.Value!).Value);
    }

    [Fact]
    public void What_came_during_a_save_is_sent_when_the_game_closes()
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
    public void A_device_keeps_its_id_when_it_could_not_be_read_once()
    {
        var id = new SkyloomRuntime("").DeviceId;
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
            Assert.NotEqual(id, new SkyloomRuntime("").DeviceId);
        }

        Assert.Equal(id, new SkyloomRuntime("").DeviceId);
        TakeErrors();
    }

    [Fact]
    public void A_debug_link_outranks_the_segment()
    {
        Ask("segment", "tiny");
        ChangeSegment();
        SignIn();
        Assert.Equal(["initialized", "signed in, segment tiny"], Told);
    }

    [Theory]
    [InlineData("fail", "not signed in", 3)]
    [InlineData("Throw", "not signed in", 3)]
    [InlineData("3", "not signed in", 20)]
    [InlineData("reject", "not signed in", 0)]
    [InlineData("flaky", "signed in, segment default", 1)]
    [InlineData("post", "not signed in", 0)]
    public void Signing_in_can_be_made_to_fail(string how, string result, double seconds)
    {
        var keys = new Keys();
        LogService.CrashReporter = keys;
        Ask("force_auth", how);
        Log.Secrets = ["player-7"];
        service.Initialize();
        Live(0.1);
        Assert.Equal(["initialized"], Told);

        service.Auth();
        if (seconds > 0)
        {
            Live(seconds - 0.1);
            Assert.Equal(["initialized"], Told);
        }

        Live(0.3);
        Assert.Equal(["initialized", result], Told);
        Assert.Equal(["forced_auth_failure"], keys);
        Assert.NotEmpty(Log.Secrets);
        LogService.CrashReporter = null;
        TakeErrors();
    }

    [Fact]
    public void A_late_answer_serves_the_next_attempt()
    {
        var calls = new List<string>();
        CallLog.Listener = line => calls.Add(line);
        host.Platform.Options = Fault("authRawAsync", new() { Delay = TimeSpan.FromSeconds(0.3) });
        service.Initialize();
        Live(0.1);
        service.Auth();
        Live(8.5);
        Assert.Equal(["initialized"], Told);
        Thread.Sleep(400);
        Live(1);
        CallLog.Listener = null;
        Assert.Equal(["initialized", "signed in, segment default"], Told);
        Assert.Single(calls, static call => call.Contains("authRawAsync", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_has_lost_the_session_is_signed_in_again_when_the_player_looks()
    {
        SignIn();
        Told.Clear();
        Stage.NotifyFocus(false);
        Live(0.1);
        host.Platform.CollapseSession();
        Live(1);
        Assert.False(service.IsAuthenticated);
        Assert.Empty(Told);

        Stage.NotifyFocus(true);
        Live(1);
        Assert.True(service.IsAuthenticated);
        Assert.Equal(["signed in, segment default"], Told);
    }

    [Fact]
    public void A_renewal_that_fails_is_tried_again_when_the_network_returns()
    {
        SignIn();
        host.Platform.Options = Fault("authRawAsync", new() { Codes = [2, 2, 0, 2], Delay = TimeSpan.Zero });
        host.Platform.CollapseSession();
        Live(5);
        Assert.False(service.IsAuthenticated);

        host.Platform.Options = Prompt;
        NetworkManager.TestNetworkOff();
        NetworkManager.TestNetworkOn();
        Live(1);
        Assert.True(service.IsAuthenticated);
        TakeErrors();
    }

    [Fact]
    public void A_session_lost_while_signing_in_is_renewed()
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

    [Theory]
    [InlineData("")]
    [InlineData("  ")]
    public void Without_a_key_nothing_starts(string key)
    {
        ConfigController.Instance.GetConfig<CredentialsConfigs>().Skyloom.ApiKey = key;
        service.Initialize();
        Live(0.1);
        Assert.Equal(["failed with 1001"], Told);
        TakeErrors();
    }

    [Fact]
    public void A_log_level_that_cannot_be_set_costs_nobody_the_backend()
    {
        PlatformLibrary library = [host.Platform.Library.Class(JniConstants.Classes.GlobalStatic)];
        Assert.NotNull(Restart(() => new SkyloomSdk(library, new SkyloomRuntime(""))).SDK);
        TakeErrors();
    }

    [Fact]
    public void Without_a_client_the_players_properties_are_told_to_be_missing()
    {
        var restarted = Restart(static () => throw new InvalidOperationException("No library"));
        var failures = 0;
        restarted.OnCustomUserPropertiesFailed += () => failures++;
        restarted.GetCustomUserProperties();
        Live(0.1);
        Assert.Equal(1, failures);
        TakeErrors();
    }

    [Fact]
    public void A_silent_library_is_a_failure_and_time_comes_from_the_machine()
    {
        host.Platform.Options = Fault("*", new() { Silent = true });
        var times = new List<DateTime>();
        service.OnTimeReceived += times.Add;
        service.Initialize();
        service.GetTime();
        Live(7.9);
        Assert.Empty(Told);
        Live(0.2);
        Assert.Equal(["failed with 1002"], Told);
        Assert.InRange(Time.UtcNow - Assert.Single(times), TimeSpan.Zero, TimeSpan.FromSeconds(0.2));
    }

    [Fact]
    public void Without_a_network_nobody_signs_in_until_it_is_back()
    {
        NetworkManager.TestNetworkOff();
        SignIn();
        Live(3);
        Assert.Equal(["initialized", "not signed in"], Told);

        NetworkManager.TestNetworkOn();
        service.Auth();
        Live(0.5);
        Assert.Equal("signed in, segment default", Told[^1]);
        TakeErrors();
    }

    public new void Dispose()
    {
        base.Dispose();
        files.Dispose();
    }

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

    private static void Ask(string argument, string value) =>
        DeepLinkController.Instance.DeepLink =
            $"{DeepLinkController.Instance.appIdentifier}://debugTools?{argument}={value}";

    private void SignIn()
    {
        service.Initialize();
        Live(0.1);
        service.Auth();
        Live(0.5);
    }

    /// <summary>Lets game and library go on together.</summary>
    private void Live(double seconds)
    {
        for (var end = Time.Seconds + seconds; Time.Seconds < end; )
        {
            host.Platform.WaitUntilIdle();
            Run();
        }
    }

    private void CopyContent(string name)
    {
        var copy = Path.Combine(files.Folder, "content", name);
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(Path.Combine(Files.ContentFolder, name), copy);
    }

    /// <summary>Makes another segment everybody's.</summary>
    private static void ChangeSegment()
    {
        var file = Path.Combine(Files.ContentFolder, "backend", "segments.json");
        File.WriteAllText(
            file,
            File.ReadAllText(file)
                .Replace("\"default\", \"generous\"", "\"generous\", \"default\"", StringComparison.Ordinal)
        );
    }

    /// <summary>What a report of a crash would say beside the log.</summary>
    private sealed class Keys : List<string>, ICrashReporter
    {
        public void Log(string line) { }

        public void SetUserId(string userId) { }

        public void SetCustomKey(string key, string value) => Add(key);

        public void RecordException(Exception exception) { }
    }
}
