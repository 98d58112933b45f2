using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Account.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// The platform's library on a desktop: it does the work of the whole backend in a folder of the player's, on a thread of
/// its own. A program has one, and disposes of it when it ends: what was handed over by then is still done.
/// </summary>
public sealed class LocalPlatform : IDisposable
{
    private const int ErrorLevel = 2;

    private readonly string contentFile;
    private readonly Action<string> log;
    private readonly Auth auth;
    private readonly HashSet<string> reportedErrors = [];
    private Player? player;

    /// <param name="folder">Where the backend's users live; nothing else may be in there.</param>
    /// <param name="contentFile">
    /// What <see cref="BackendContent"/> reads. A change reaches the player at the next start, or when the session is renewed.
    /// </param>
    /// <param name="log">Hears of everything that goes wrong in here, from any thread.</param>
    public LocalPlatform(string folder, string contentFile, LocalBackendOptions options, Action<string> log)
    {
        this.contentFile = contentFile;
        this.log = log;
        Options = options;
        Files = new(folder, LogError);
        Thread = new(LogError);
        var personalization = new Personalization(this);
        var notifications = new Notifications(this);
        var capture = new Capture(this, folder);
        auth = new(this, notifications, personalization);
        var sdk = new Sdk(this)
        {
            { "secureStorage", new SecureStorage(this, folder) },
            {
                "joybay",
                new PlatformObject(JoybayPackage)
                {
                    { "auth", auth },
                    { "system", new SystemTime(this) },
                    { "stateStorage", new StateStorage(this) },
                    { "account", new Account(this) },
                    { "iap", new Iap(this) },
                    { "personalization", personalization },
                    { "notification", notifications },
                    { "economy", new Economy(this) },
                    { "tournament", new Tournaments(this) },
                    { "integrations", new Integrations(this, capture) },
                    { "configStorage", new ConfigStorage(this, personalization) },
                }
            },
            {
                "tallybay",
                new PlatformObject($"{SdkPackage}.tallybay") { { "capture", capture } }
            },
        };
        Library =
        [
            new(Classes.GlobalStatic)
            {
                {
                    "shared",
                    new PlatformObject($"{SdkPackage}.Shared") { { "sdk", sdk } }
                },
            },
            new(Classes.LogLevel)
            {
                { "fromInt", $"({Types.Int})L{Classes.LogLevel};", arguments => new LogLevel((int)arguments[0]!) },
            },
            new(Classes.ReassignmentTrigger)
            {
                {
                    "valueOf",
                    $"({Types.String}){Types.ReassignmentTrigger}",
                    _ => new PlatformObject(Classes.ReassignmentTrigger)
                },
            },
        ];
    }

    /// <summary>What its client is given.</summary>
    public PlatformLibrary Library { get; }

    /// <summary>Can be replaced at any time, and counts for every call from then on.</summary>
    public LocalBackendOptions Options { get; set; }

    /// <summary>Whether there is a way to the servers, as the library would need one. Asked on its thread, before every call to them.</summary>
    public Func<bool> IsReachable { get; init; } = static () => true;

    /// <summary>The machine's calendar, in UTC. Asked from any thread.</summary>
    public Func<DateTime> Calendar { get; init; } = static () => DateTime.UtcNow;

    /// <summary>The backend's clock.</summary>
    internal DateTime Now => Calendar() + Options.TimeOffset;

    /// <summary>What the client wants to hear of; by default warnings and everything worse.</summary>
    internal int LogLevel { get; set; } = 3;

    internal LibraryThread Thread { get; }

    internal Store Files { get; }

    /// <summary>Who is signed in.</summary>
    internal Player Player
    {
        get => player ?? throw PlatformFailure.SessionNotFound;
        set => player = value;
    }

    /// <summary>Ends the session as if it could not be renewed: the client hears of it and has to sign in again.</summary>
    public void CollapseSession() =>
        Thread.Run(() =>
        {
            player = null;
            auth.Collapse();
        });

    /// <summary>Waits until everything is done and answered that is due; for who turns the clock by hand.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool WaitUntilIdle() => Thread.WaitUntilIdle();

    public void Dispose() => Thread.Dispose();

    internal Skyloom.Protocol.Functional.Auth.V1.Session? FindSession(string? accessToken) => auth.Find(accessToken);

    /// <summary>What is impossible in the content is named once, since it is read anew each time.</summary>
    internal BackendContent ReadContent() => BackendContent.Read(contentFile, Calendar(), slip =>
        {
            if (reportedErrors.Add(slip))
            {
                LogError(slip);
            }
        });

    internal void LogError(string line)
    {
        if (LogLevel >= ErrorLevel)
        {
            log(line);
        }
    }
}

/// <param name="Files">What belongs to the user.</param>
/// <param name="Variations">The variations of feature flags that a developer had chosen before signing in.</param>
internal sealed record Player(User User, Store Files, Struct Variations);
