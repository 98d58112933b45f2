/*
 * Runs the ad module in a headless game against a simulated ad network, a local ad server and a
 * local backend. The constructor builds these, registers them in static members such as
 * AdModulePlatform.Current and Web.LocalHosts, and signs in; tests then call Start with the result
 * of Settings. The instance itself serves as the SDK's runtime, the ad screen and the consent
 * provider. Wait and Finish drive the game and the backends through Step, so tests use them rather
 * than sleeping or blocking on a task. Dispose takes back the registrations and deletes the
 * temporary folder that holds the data.
 */
using Skyloom;
using Skyloom.Joybay.Auth;
using SdkLogLevel = Skyloom.Logging.LogLevel;

namespace Lexora.AdModule.Tests;

/// <summary>
/// Base class of ad module tests. Provides the ad network, the backends, analytics and a screen for ads.
/// </summary>
public abstract class ModuleTest : ISkyloomRuntime, IAdScreen, IConsentProvider, IDisposable
{
    protected const string Salt = "sixteen letters!";
    private const string AdHost = "adverts.localhost";

    private readonly string folder = Directory.CreateTempSubdirectory("lexora-adverts").FullName;
    private readonly AnalyticsSink analytics;
    /// <summary>
    /// Filled by the SessionUpdated handler during sign-in. Settings passes on the value it has at
    /// the time of the call.
    /// </summary>
    private Session? session;

    protected ModuleTest()
    {
        // Both static stores are redirected before the SDK and the module are created, so that
        // their data lands in this instance's folder.
        Files.DataFolder = Path.Combine(folder, "data");
        KeyValueStore.Current = new(Path.Combine(folder, "values.txt"));
        Log.WritesToConsole = false;
        Log.LineWritten += Listen;
        Platform = new(
            Path.Combine(folder, "backend"),
            Content("segments.json"),
            new() { Faults = { ["*"] = new() { Delay = TimeSpan.Zero } } },
            Lines.Add
        );
        analytics = new(Path.Combine(folder, "analytics.jsonl"), _ => true) { IsCollecting = true };
        var screen = new ReliableScreen(this);
        // Both number pairs have equal ends, which leaves no spread between runs. The only banner
        // is "garden", so tests can expect that ID.
        Network = new(
            new()
            {
                Revenue = new(0.01, 0.01),
                Latency = new(0.5, 0.5),
                FullscreenAds = [new("house", "🏠")],
                Banners = [new("garden", "🌷")],
            },
            screen
        );
        Sdk = new SkyloomSdk(Platform.Library, this);
        // Must be subscribed before Authenticate runs below, or the session of this sign-in would
        // be missed.
        Sdk.Joybay.Auth.SessionUpdated += updated => session = updated;
        // IsCaptureAllowed is a delegate, so a test can still change MayCapture after
        // construction. Both host addresses lead to AdHost, which SetFailure connects to Backend.
        AdModulePlatform.Current = new()
        {
            Network = new ReliableSdk(Network, screen),
            PreBids = new ReliablePreBid(Network.PreBid),
            AdQuality = Network.AdQuality,
            Analytics = analytics.Platforms,
            PackageName = "com.orrerygames.trial",
            IsCaptureAllowed = () => MayCapture,
            ApiHost = $"https://{AdHost}",
            PreviewHost = $"https://{AdHost}",
            PayloadKeySalt = Salt,
        };
        // Registers an ad server without faults, so that AdHost can be reached before anything is
        // initialized.
        SetFailure(null);
        Finish(Sdk.Initialize("a key"));
        Finish(Sdk.Joybay.Auth.Authenticate(isSandbox: false));
    }

    public event Action<bool>? OnDoNotSellChanged;

    public event Action<bool>? OnHasUserConsentChanged;

    /// <summary>
    /// Stays null until SetConsent is called, whereas HasUserConsent starts as true.
    /// </summary>
    public bool? DoNotSell { get; private set; }

    public bool? HasUserConsent { get; private set; } = true;

    public string DataFolder => Path.Combine(folder, "client");

    public string ApplicationVersion => "1.2.3";

    public string LaunchUrl => "";

    public DeviceFacts Device { get; } = new("Desk", "Linux", 1080, 1920, 4096);

    /// <summary>
    /// Implemented explicitly because the name Network is taken by the simulated ad network.
    /// </summary>
    NetworkReachability ISkyloomRuntime.Network => NetworkReachability.LocalNetwork;

    public string AdvertisingId => "";

    public string DeviceId => "device-4711";

    public string Installer => "";

    public string? LegacyInstallationId { get; set; }

    protected HeadlessGame Game { get; } = new();

    protected LocalPlatform Platform { get; }

    protected SkyloomSdk Sdk { get; }

    protected SimulatedNetwork Network { get; }

    protected bool MayCapture { get; set; } = true;

    /// <summary>All lines that were logged.</summary>
    protected List<string> Lines { get; } = [];

    /// <summary>Receives the player's actions in the ad that is on the screen.</summary>
    protected IAdShowListener? Shown { get; set; }

    protected HouseAd? Banner { get; private set; }

    /// <summary>
    /// Looked up at each access, so it follows changes of AdModulePlatform.Current. Once that is
    /// null, the lookup gives null despite the "!".
    /// </summary>
    protected static IAdvertisementModule Module => ISingleton<IAdvertisementModule>.Instance!;

    protected static IAdvertisementModuleServicesProvider Services =>
        ISingleton<IAdvertisementModuleServicesProvider>.Instance!;

    protected LocalAdHost Backend { get; private set; } = null!;

    void ISkyloomRuntime.Log(SdkLogLevel level, string line) => Lines.Add(line);

    /// <summary>
    /// Displayed is posted instead of called directly, so the caller gets its result before the
    /// callback arrives.
    /// </summary>
    bool IAdScreen.Open(HouseAd ad, bool isRewarded, IAdShowListener show)
    {
        Shown = show;
        Frame.Post(show.Displayed);
        return true;
    }

    void IAdScreen.ShowBanner(HouseAd ad, BannerPosition position) => Banner = ad;

    void IAdScreen.HideBanner() => Banner = null;

    public void Dispose()
    {
        // The order matters: the module and its host go first, then pending writes are awaited,
        // and only then is the folder deleted, because a late write would fail or collide with the
        // deletion.
        AdModulePlatform.Current = null;
        Web.LocalHosts.TryRemove(AdHost, out _);
        Game.Dispose();
        Platform.Dispose();
        Sdk.Requests.PendingSave.Wait();
        analytics.Finish();
        KeyValueStore.Current.Finish();
        Log.LineWritten -= Listen;
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected static string Content(string name) => Path.Combine(AppContext.BaseDirectory, "content/backend", name);

    /// <summary>
    /// Creates a new host each time, so records such as Backend.Purchases start empty again. The
    /// registered delegate reads the property when it is invoked and thus returns the latest host.
    /// </summary>
    protected void SetFailure(AdHostFault? failure)
    {
        Backend = new(Platform, Content("adverts.json"), Salt) { Fault = failure };
        Web.LocalHosts[AdHost] = () => Backend;
    }

    protected void SetConsent(bool hasConsent, bool doNotSell)
    {
        // Both properties are set before the events are raised, so a handler that reads them sees
        // the new values.
        HasUserConsent = hasConsent;
        DoNotSell = doNotSell;
        OnHasUserConsentChanged?.Invoke(hasConsent);
        OnDoNotSellChanged?.Invoke(doNotSell);
    }

    /// <summary>Settings for starting the module, similar to those of the game.</summary>
    protected AdModuleSettings Settings(int strategy = 3, string telemetryUrl = "")
    {
        return new(
            Clock.UtcNow,
            new(
                ["banner"],
                ["interstitial", "interstitial_partner"],
                ["rewarded", "rewarded_partner"],
                new("app", "b", "i", "r"),
                "quality key"
            ),
            new(Format(isFlexible: false), Format(isFlexible: true), strategy, BannerPosition.BottomCenter, [0.02f]),
            new(Sdk, this),
            new("the api key", session, new Dictionary<string, string?> { ["segment"] = "generous" }, telemetryUrl)
        );

        static AdSettings.FormatSettings Format(bool isFlexible) =>
            new(1, 30, 2, new Dictionary<string, int[]>(), [1], isFlexible);
    }

    /// <summary>Starts the module and lets it load ads.</summary>
    /// <returns>Whether the module has reported that it is initialized.</returns>
    protected bool Start(AdModuleSettings settings)
    {
        // Subscribed before Initialize, because the event may be raised while that runs. The 10
        // seconds afterwards give ads time to load.
        var isReady = false;
        Module.Initialized += () => isReady = true;
        Finish(Module.Initialize(settings));
        Wait(10);
        return isReady;
    }

    /// <summary>Runs the game and the backends for the given time, while the player is active.</summary>
    protected void Wait(double seconds)
    {
        // The end is fixed once on Clock.Real, so slow steps reduce the number of rounds. With
        // zero seconds, no step runs.
        for (var end = Clock.Real + seconds; Clock.Real < end; )
        {
            Game.Stage.Pointer.Move(default);
            Step();
        }
    }

    protected void Finish(Task task)
    {
        for (var timeout = 0; !task.IsCompleted; timeout++)
        {
            // Gives up after 12,000 steps, so a task that never completes fails the test instead
            // of hanging it.
            Assert.True(timeout < 60 * 200, "The task didn't end in time.");
            Step();
        }

        // Rethrows the task's own exception, not an AggregateException.
        task.GetAwaiter().GetResult();
    }

    protected T Finish<T>(Task<T> task)
    {
        // The cast selects the non-generic overload. Without it, this method would call itself
        // endlessly.
        Finish((Task)task);
        return task.Result;
    }

    /// <summary>The events that the backend's analytics service has received.</summary>
    protected List<string> BackendEvents()
    {
        Platform.WaitUntilIdle();
        var log = Path.Combine(folder, "backend", "events.log");
        return File.Exists(log) ? [.. File.ReadLines(log)] : [];
    }

    /// <summary>Returns the events that Firebase, Amplitude and AppsFlyer have received.</summary>
    protected List<string> AnalyticsEvents()
    {
        analytics.Finish();
        var log = Path.Combine(folder, "analytics.jsonl");
        return File.Exists(log) ? [.. File.ReadLines(log)] : [];
    }

    /// <summary>
    /// The "|" operators don't short-circuit, so all three are asked in each round even if the
    /// first one had work.
    /// </summary>
    private void Step()
    {
        // Repeat until the workers and both backends are idle, because each can start work in the others.
        while (Frame.WaitForWorkers() | Platform.WaitUntilIdle() | Backend.WaitUntilIdle()) { }

        Game.Wait();
    }

    /// <summary>
    /// A named method rather than a lambda, so that Dispose can remove the same handler from the
    /// static event.
    /// </summary>
    private void Listen(LogLevel level, string line) => Lines.Add(line);
}
