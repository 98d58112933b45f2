using System.Text;

namespace EmberwickGames.Ads.Internal;

/// <summary>An ad event, with the screen on which it happened.</summary>
/// <param name="UnixEventTime">Unix time in seconds.</param>
internal sealed record UserEvent(
    string EventName,
    string? ScreenName,
    long UnixEventTime,
    IReadOnlyDictionary<string, object?> CustomData
);

/// <summary>Records ad events for telemetry. Does nothing if the telemetry address is invalid.</summary>
internal sealed class TelemetryEventFactory(TelemetryService service)
{
    private ITelemetryEventAdditionalInfoProvider? game;

    public void SetAdditionalInfoProvider(ITelemetryEventAdditionalInfoProvider? provider) => game = provider;

    public void Send(string eventName, string key, object? value) =>
        Send(eventName, key.Length == 0 ? [] : new() { { key, value } });

    public void Send(string eventName, EventParameters customData)
    {
        if (service.State != EventSchedulerState.NotCorrectUrl)
        {
            var time = new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds();
            service.Enqueue(
                new(eventName, game?.GetAdditionalInfo()?.ScreenName, time, new Dictionary<string, object?>(customData))
            );
        }
    }
}

internal enum EventSchedulerState
{
    WaitForInitialization,
    NotCorrectUrl,
    Started,
}

/// <summary>
/// Sends the recorded events in batches: full batches within a second, others once a minute. Events that can't be sent,
/// or haven't been sent when the game closes, are lost.
/// </summary>
internal sealed class TelemetryService : IDisposable
{
    private const int BatchSize = 10;
    private const int FlushInterval = 60;

    private readonly Queue<UserEvent> events = [];
    private readonly CancellationTokenSource stopping = new();

    public EventSchedulerState State { get; private set; }

    public void Enqueue(UserEvent userEvent) => events.Enqueue(userEvent);

    /// <summary>
    /// Starts sending events. Only the first call has an effect. If the address is invalid, the recorded events are
    /// deleted and no more events are recorded.
    /// </summary>
    public void Configure(BackendSettings settings)
    {
        if (State != EventSchedulerState.WaitForInitialization)
        {
            return;
        }

        if (
            !Uri.TryCreate(settings.TelemetryUrl, UriKind.Absolute, out var address)
            || (address.Scheme != Uri.UriSchemeHttps && address.Scheme != Uri.UriSchemeHttp)
        )
        {
            State = EventSchedulerState.NotCorrectUrl;
            events.Clear();
            return;
        }

        State = EventSchedulerState.Started;
        SendPeriodically(address, settings, stopping.Token).Forget();
    }

    public void Dispose()
    {
        stopping.Cancel();
        stopping.Dispose();
    }

    private static string Serialize(IEnumerable<UserEvent> batch, BackendSettings settings) =>
        JsonRecord.Write(
            new TelemetryBatch
            {
                events =
                [
                    .. batch.Select(userEvent => new TelemetryEvent
                    {
                        UserId = settings.UserId,
                        EventTime = userEvent.UnixEventTime,
                        EventName = userEvent.EventName,
                        AppVersion = System.Reflection.Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3),
                        Platform =
                            OperatingSystem.IsWindows() ? "Windows"
                            : OperatingSystem.IsMacOS() ? "macOS"
                            : "Linux",
                        ScreenName = userEvent.ScreenName,
                        UserSegment = settings.UserContext?.GetValueOrDefault("segment") ?? "",
                        BundleId = AdModulePlatform.Current?.PackageName,
                        CustomData = userEvent.CustomData.ToDictionary(
                            static entry => entry.Key,
                            static entry => EventParameters.ToJsonValue(entry.Value)
                        ),
                    }),
                ],
            }
        );

    private async Task SendPeriodically(Uri address, BackendSettings settings, CancellationToken token)
    {
        var lastSent = Clock.Game;
        while (true)
        {
            await Frame.Delay(1, Time.Scaled, token);
            while (events.Count >= BatchSize || Clock.Game - lastSent >= FlushInterval)
            {
                // Restart the interval even if there were no events. Otherwise it would be over when the next event is
                // recorded, which would then be sent alone.
                lastSent = Clock.Game;
                var batch = Enumerable
                    .Range(0, Math.Min(BatchSize, events.Count))
                    .Select(_ => events.Dequeue())
                    .ToList();
                if (batch.Count > 0)
                {
                    await Send(address, Serialize(batch, settings), token);
                }
            }
        }
    }

    private static async Task Send(Uri address, string json, CancellationToken token)
    {
        try
        {
            using var body = new StringContent(json, Encoding.UTF8, "application/json");
            using var response = await Web.Direct.PostAsync(address, body, token);
        }
        catch (Exception exception)
            when (exception is HttpRequestException
                || (exception is OperationCanceledException && !token.IsCancellationRequested)
            )
        {
            Log.Info($"[TelemetryService] A batch was not sent: {exception.Message}");
        }
    }
}

/// <summary>Configures telemetry.</summary>
internal sealed class TelemetryInitializer(TelemetryService service, TelemetryEventFactory factory)
{
    public void Initialize(AdModuleSettings settings)
    {
        factory.SetAdditionalInfoProvider(settings.Services!.TelemetryEventAdditionalInfoProvider);
        service.Configure(settings.Backend!);
    }
}

/// <summary>The telemetry events sent in one request.</summary>
internal sealed class TelemetryBatch
{
    public List<TelemetryEvent> events = [];
}

/// <summary>An event in the backend's format.</summary>
internal sealed class TelemetryEvent
{
    public string? UserId;
    public long EventTime;
    public string EventName = "";
    public string? AppVersion;
    public string? Platform;
    public string? ScreenName;
    public string? UserSegment;
    public string? BundleId;
    public Dictionary<string, object?> CustomData = [];
}
