using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Account.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// The platform library for desktops. Does the work of the whole backend in a local folder, on a thread of its own. A
/// program has only one instance. Disposing it finishes the work of all pending calls, but discards responses that
/// aren't due yet.
/// </summary>
public sealed class LocalPlatform : IDisposable
{
    private const int ErrorLevel = 2;

    private readonly string contentFile;
    private readonly Action<string> log;
    private readonly Auth auth;
    private readonly HashSet<string> reportedErrors = [];
    private Player? player;

    /// <param name="folder">Folder for the backend's users. It must not contain anything else.</param>
    /// <param name="contentFile">
    /// File with a <see cref="BackendContent"/>. Changes take effect at the next start or session renewal.
    /// </param>
    /// <param name="log">Called for all errors of the library, on any thread.</param>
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

    /// <summary>The platform library that the client connects to.</summary>
    public PlatformLibrary Library { get; }

    /// <summary>
    /// Developer options of the backend. They can be replaced at any time, and then apply to all further calls.
    /// </summary>
    public LocalBackendOptions Options { get; set; }

    /// <summary>
    /// Whether the servers can be reached. Called on the library's thread before every call to a server.
    /// </summary>
    public Func<bool> IsReachable { get; init; } = static () => true;

    /// <summary>The current time in UTC. Called on any thread.</summary>
    public Func<DateTime> Calendar { get; init; } = static () => DateTime.UtcNow;

    /// <summary>The current time of the backend.</summary>
    internal DateTime Now => Calendar() + Options.TimeOffset;

    /// <summary>The most detailed level that the client wants to log; warnings by default.</summary>
    internal int LogLevel { get; set; } = 3;

    internal LibraryThread Thread { get; }

    internal Store Files { get; }

    /// <summary>The authenticated player.</summary>
    internal Player Player
    {
        get => player ?? throw PlatformFailure.SessionNotFound;
        set => player = value;
    }

    /// <summary>
    /// Ends the session as if it couldn't be renewed. The client is notified and has to authenticate again.
    /// </summary>
    public void CollapseSession() =>
        Thread.Run(() =>
        {
            player = null;
            auth.Collapse();
        });

    /// <summary>Waits until all due calls and their responses are processed. For use with a manual clock.</summary>
    /// <returns>Whether there were any due calls.</returns>
    public bool WaitUntilIdle() => Thread.WaitUntilIdle();

    public void Dispose() => Thread.Dispose();

    internal Skyloom.Protocol.Functional.Auth.V1.Session? FindSession(string? accessToken) => auth.Find(accessToken);

    /// <summary>Logs each content error only once, because the content is re-read on every request.</summary>
    internal BackendContent ReadContent() => BackendContent.Read(contentFile, Calendar(), error =>
        {
            if (reportedErrors.Add(error))
            {
                LogError(error);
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

/// <param name="Files">The user's files.</param>
/// <param name="Variations">
/// The variations of feature flags that a developer selected before the player was authenticated.
/// </param>
internal sealed record Player(User User, Store Files, Struct Variations);
