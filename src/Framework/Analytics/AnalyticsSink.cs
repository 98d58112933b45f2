using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json.Serialization;

namespace Vex.Numbers;

/// <summary>
/// Local replacement of the analytics services. Writes each call to a service with the player's consent as a JSON line
/// to a file on their machine, and sends nothing.
/// </summary>
/// <param name="path">
/// The output file. When it reaches its maximum size, it is renamed to .old and a new file is started.
/// </param>
/// <param name="isAllowed">Whether the player has consented to a service.</param>
public sealed class AnalyticsSink(string path, Func<AnalyticsService, bool> isAllowed)
    : IFirebase,
        IAppsFlyer,
        IAmplitude
{
    private const int MaxSize = 2_000_000;
    private const string Hidden = "***";

    private const string InstanceKey = "analytics_instance_id";
    private const int StatusOk = 200;

    private static readonly FrameworkJsonContext Readable = new(
        new()
        {
            Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
            NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        }
    );

    /// <summary>
    /// The latest user properties and IDs for services without consent. They are written before the first call that
    /// follows the player's consent.
    /// </summary>
    private readonly Dictionary<
        AnalyticsService,
        OrderedDictionary<string, (string Call, string? Name, object? Value)>
    > withheld = [];

    private readonly Lock writeLock = new();
    private Task writing = Task.CompletedTask;
    private IAppsFlyerListener? appsFlyerListener;
    private bool hasFailed;

    private string OldPath => path + ".old";

    public AnalyticsPlatforms Platforms => new(this, this, this);

    public bool IsCollecting { get; set; }

    /// <summary>
    /// A random ID of this installation. It is created when the player has consented, and deleted together with the
    /// player's data.
    /// </summary>
    public string AppInstanceId
    {
        get
        {
            var id = KeyValueStore.Current.GetText(InstanceKey);
            if (!Guid.TryParseExact(id, "N", out _) && isAllowed(AnalyticsService.Firebase))
            {
                id = $"{Guid.NewGuid():N}";
                KeyValueStore.Current.Set(InstanceKey, id);
                KeyValueStore.Current.Flush();
            }

            return id;
        }
    }

    /// <summary>Reports a completed purchase.</summary>
    public void SendPurchase(string productId, decimal price, string currency) =>
        Write(
            AnalyticsService.AppsFlyer,
            "purchase",
            productId,
            Table<object?>([new("price", price), new("currency", currency)]),
            isWritten =>
            {
                if (isWritten)
                {
                    appsFlyerListener?.didReceivePurchaseRevenueValidationInfo(productId);
                }
                else
                {
                    appsFlyerListener?.didReceivePurchaseRevenueError(productId);
                }
            }
        );

    /// <summary>
    /// Deletes everything that was collected on this machine, and the ID of this installation. Call this when the
    /// player withdraws their consent.
    /// </summary>
    public void DeleteData()
    {
        KeyValueStore.Current.Delete(InstanceKey);
        Enqueue(() =>
            TryChangeFile(() =>
            {
                File.Delete(path);
                File.Delete(OldPath);
            })
        );
    }

    /// <summary>Waits until all analytics calls are written to the file.</summary>
    public void Finish() => writing.Wait();

    void IFirebase.SetUserId(string id) => Write(AnalyticsService.Firebase, "user_id", id);

    void IFirebase.SetUserProperty(string key, string? value) => WriteFirebase("user_property", key, value);

    void IFirebase.LogEvent(string name, IReadOnlyCollection<KeyValuePair<string, object>> parameters) =>
        WriteFirebase("event", name, Table(parameters));

    void IAppsFlyer.Start(AppsFlyerData app, string userId, bool isDebug, IAppsFlyerListener listener) =>
        Write(AnalyticsService.AppsFlyer, "start", userId, null, isWritten =>
        {
            listener.OnRequestResponse(isWritten ? StatusOk : null);
            listener.onConversionDataSuccess("organic");
        });

    void IAppsFlyer.ObservePurchases(bool isSandbox, IAppsFlyerListener listener) => appsFlyerListener = listener;

    void IAppsFlyer.SendEvent(string name, IReadOnlyCollection<KeyValuePair<string, string>> parameters) =>
        Write(AnalyticsService.AppsFlyer, "event", name, Table(parameters), isWritten =>
            appsFlyerListener?.OnInAppResponse(isWritten ? StatusOk : null)
        );

    void IAppsFlyer.LogAdRevenue(
        string? network,
        string mediation,
        string currency,
        double revenue,
        IReadOnlyCollection<KeyValuePair<string, string>> parameters
    ) =>
        Write(
            AnalyticsService.AppsFlyer,
            "ad_revenue",
            network,
            Table<object?>([
                new("mediation", mediation),
                new("currency", currency),
                new("revenue", revenue),
                new("parameters", Table(parameters)),
            ])
        );

    void IAmplitude.Start(string apiKey, string userId) => Write(AnalyticsService.Amplitude, "start", userId);

    void IAmplitude.SetUserId(string id) => Write(AnalyticsService.Amplitude, "user_id", id);

    void IAmplitude.SetUserProperty(string key, object? value) =>
        Write(AnalyticsService.Amplitude, "user_property", key, value);

    void IAmplitude.AddUserProperty(string key, double value) =>
        Write(AnalyticsService.Amplitude, "add_user_property", key, value);

    void IAmplitude.LogEvent(string name, EventParameters? properties) =>
        Write(AnalyticsService.Amplitude, "event", name, Table(properties ?? []));

    void IAmplitude.LogRevenue(AmplitudeRevenue revenue) =>
        Write(
            AnalyticsService.Amplitude,
            "revenue",
            revenue.ProductId,
            Table<object?>([
                new("Quantity", revenue.Quantity),
                new("Price", revenue.Price),
                new("RevenueType", revenue.RevenueType),
                new("Receipt", revenue.Receipt == null ? null : Hidden),
                new("Signature", revenue.Signature == null ? null : Hidden),
                new("Properties", Table(revenue.Properties ?? [])),
            ])
        );

    private static OrderedDictionary<string, object?> Table<T>(IEnumerable<KeyValuePair<string, T>> entries) =>
        new(entries.Select(static entry => KeyValuePair.Create(entry.Key, EventParameters.ToJsonValue(entry.Value))));

    private void WriteFirebase(string call, string name, object? value = null)
    {
        if (IsCollecting)
        {
            Write(AnalyticsService.Firebase, call, name, value);
        }
    }

    /// <param name="onWritten">
    /// Called after the attempt to write the call. Its argument is whether that succeeded.
    /// </param>
    private void Write(
        AnalyticsService service,
        string call,
        string? name,
        object? value = null,
        Action<bool>? onWritten = null
    )
    {
        var subject = call == "user_property" ? $"{call} {name}" : call;
        if (!isAllowed(service))
        {
            if (call is "start" or "user_id" or "user_property")
            {
                withheld.TryAdd(service, []);
                withheld[service][subject] = (call, name, value);
            }

            return;
        }

        if (withheld.Remove(service, out var player))
        {
            player.Remove(subject);
            player.Values.ToList().ForEach(previous => Write(service, previous.Call, previous.Name, previous.Value));
        }

        var line =
            JsonSerializer.Serialize(
                new(Clock.UtcNow, $"{service}", call, name, EventParameters.ToJsonValue(value)),
                Readable.AnalyticsLine
            ) + "\n";
        var callerContext = SynchronizationContext.Current ?? new();
        Enqueue(() =>
        {
            var isWritten = TryChangeFile(() => Append(line));
            if (onWritten != null)
            {
                callerContext.Post(_ => onWritten(isWritten), null);
            }
        });
    }

    /// <summary>Runs an action on a worker thread, after all earlier ones.</summary>
    private void Enqueue(Action action)
    {
        lock (writeLock)
        {
            var previousWrite = writing;
            writing = Frame.OnWorker(async () =>
            {
                await previousWrite.ConfigureAwait(
                    ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing
                );
                action();
            });
        }
    }

    private bool TryChangeFile(Action change)
    {
        try
        {
            change();
            hasFailed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!hasFailed)
            {
                Log.Warning($"[Analytics] {Path.GetFileName(path)} can't be written: {exception.Message}");
            }

            hasFailed = true;
        }

        return !hasFailed;
    }

    private void Append(string line)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        if (File.Exists(path) && new FileInfo(path).Length + Encoding.UTF8.GetByteCount(line) > MaxSize)
        {
            File.Move(path, OldPath, overwrite: true);
        }

        using var file = new FileStream(path, FileMode.OpenOrCreate);
        file.Position = Math.Max(0, file.Length - 1);
        if (file.ReadByte() is not (-1 or '\n'))
        {
            // The last line is incomplete because the disk was full or the game was killed. Start a new line.
            file.WriteByte((byte)'\n');
        }

        file.Write(Encoding.UTF8.GetBytes(line));
        file.Flush();
    }
}

/// <summary>A line of the output file.</summary>
internal sealed record AnalyticsLine(DateTime time, string service, string call, string? name, object? value);
