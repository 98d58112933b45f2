/*
 * Collects device, app and installation details into an authentication request and manages the
 * installation ID behind it. Build takes the ID from the first source that has one: the legacy
 * text, the provisional ID, the saved bytes or a new ID. Writes to storage run in the background,
 * one after another, while provisionalId bridges the time until the ID is saved. The idLock field
 * keeps concurrent calls from choosing different IDs.
 */
using Skyloom.LocalStorage;
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Skyloom.Joybay.Authentication;

/// <summary>Describes this installation to the platform, in the format that it uses for phones.</summary>
public sealed class AuthRequestBuilder(ISkyloomRuntime runtime, IApplicationScopeStorage storage)
{
    /// <summary>
    /// The storage key of the ID, which is saved as the 16 bytes of a GUID. IDs saved under this
    /// key would no longer be found if it changed.
    /// </summary>
    public const string InstallationKey = "InstallID";

    private const string UserAgent = "SkyloomSDK " + PackageConstants.SdkVersion;
    /// <summary>
    /// The package name of Google Play. An installer with this name makes the distribution method
    /// Store; another name, or one that can't be read, makes it Direct.
    /// </summary>
    private const string Store = "com.android.vending";

    /// <summary>
    /// Guards provisionalId and the chaining of PendingSave. The background save takes it too, but
    /// not until the write is done, so Build doesn't wait for storage writes.
    /// </summary>
    private readonly Lock idLock = new();

    /// <summary>
    /// The installation ID until it is saved. If a saved ID exists but can't be read, this ID is used for the whole
    /// session and doesn't overwrite the saved one.
    /// </summary>
    private Guid? provisionalId;

    /// <summary>The task that saves the installation ID on a worker thread.</summary>
    internal Task PendingSave { get; private set; } = Task.CompletedTask;

    public AuthenticateRequest Build()
    {
        var device = runtime.Device;
        var request = new AuthenticateRequest
        {
            InstallationUid = ObtainInstallationId().ToString(),
            DeviceInfo = new()
            {
                DeviceModel = device.Model,
                OperatingSystem = device.OperatingSystem,
                Mobile = new()
                {
                    ScreenWidth = device.ScreenWidth,
                    ScreenHeight = device.ScreenHeight,
                    RamSize = device.MemoryInMegabytes,
                    NetworkType = GetNetworkType(runtime.Network),
                    SupportsAccelerometer = device.HasAccelerometer,
                    SupportsGyroscope = device.HasGyroscope,
                    SupportsFaceIdOrBiometric = false,
                    SupportsLocationService = device.HasLocation,
                },
            },
            AppPlatformInfo = new()
            {
                AppVersion = runtime.ApplicationVersion,
                UserAgent = UserAgent,
                Android = new()
                {
                    Gaid = ReadOptional("advertising ID", () => runtime.AdvertisingId),
                    AndroidId = ReadOptional("android device ID", () => runtime.DeviceId),
                },
            },
            DistributionPlatform = DistributionPlatform.GooglePlayStore,
            DistributionMethod =
                ReadOptional("android installer package name", () => runtime.Installer) == Store
                    ? DistributionMethod.Store
                    : DistributionMethod.Direct,
            AccessMode = AccessMode.Native,
        };
        // Without a launch URL, AttributionInfo stays unset instead of carrying an empty source.
        if (runtime.LaunchUrl is { Length: > 0 } link)
        {
            request.AttributionInfo = new() { ReferrerSource = link };
        }

        return request;
    }

    private static string GetNetworkType(NetworkReachability network) =>
        network switch
        {
            NetworkReachability.NotReachable => "No Network",
            NetworkReachability.CarrierData => "Mobile Data",
            NetworkReachability.LocalNetwork => "Wi-Fi",
            _ => "Unknown",
        };

    /// <summary>
    /// Returns a value, or an empty text if it can't be read. Logs only its length, because it can identify the player.
    /// </summary>
    private static string ReadOptional(string name, Func<string> read)
    {
        try
        {
            var found = read();
            // Reading the length also catches null: it throws here, and the catch block returns an
            // empty text, which the protobuf setters accept.
            SkyloomEngineLogging.Info($"Found {name}, length={found.Length}");
            return found;
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception, $"Exception while fetching {name}: ");
            return "";
        }
    }

    private Guid ObtainInstallationId()
    {
        lock (idLock)
        {
            // The order matters. The provisional ID comes before the saved one, because a write
            // may still be pending or may have failed, and reading storage then could lead to a
            // second ID in the same session.
            return LegacyId() ?? provisionalId ?? SavedId() ?? NewId();
        }
    }

    /// <summary>
    /// Returns the installation ID that an earlier version of the client has stored as text, or null. It has priority
    /// over the saved file.
    /// </summary>
    private Guid? LegacyId()
    {
        if (runtime.LegacyInstallationId is not { Length: > 0 } text)
        {
            return null;
        }

        SkyloomEngineLogging.Info($"[InstallID] Found a legacy value, length={text.Length}");
        if (!Guid.TryParse(text, out var id))
        {
            SkyloomEngineLogging.Error(
                $"[InstallID] The legacy value is not an ID and is deleted, length={text.Length}"
            );
            // Deleted so that later calls don't parse it again. Returning null lets the other
            // sources supply the ID.
            runtime.LegacyInstallationId = null;
            return null;
        }

        // A valid legacy value isn't removed, so later calls return the same ID and queue this
        // save again.
        Save(id, "Migrated legacy InstallID to ApplicationStorage");
        return id;
    }

    private Guid? SavedId()
    {
        if (storage.LoadAsBytes(InstallationKey) is not { } bytes)
        {
            // Null means that the saved ID can't be read. The replacement is kept in memory and
            // not saved, so the stored ID can be used again in a later session.
            return provisionalId = Guid.NewGuid();
        }

        // Empty data means that there is no saved ID, so the caller goes on to NewId, which does
        // save.
        if (bytes.Length == 0)
        {
            return null;
        }

        SkyloomEngineLogging.Info($"Found ApplicationStorage InstallID, length={bytes.Length}");
        try
        {
            return new Guid(bytes);
        }
        catch (ArgumentException exception)
        {
            SkyloomEngineLogging.Error(
                $"Invalid GUID bytes in ApplicationStorage. Length={bytes.Length}, Error={exception.Message}"
            );
            // The Guid constructor throws unless there are exactly 16 bytes. With 15, the deletion
            // is queued here and NewId then queues its save behind it; in the reverse order, the
            // deletion would remove the new ID.
            SaveInBackground(() => storage.Delete(InstallationKey));
            return null;
        }
    }

    private Guid NewId()
    {
        var id = Guid.NewGuid();
        // Set before the save is queued, so that calls made during the write return this ID.
        provisionalId = id;
        Save(id, "Saved new installation ID to ApplicationStorage");
        return id;
    }

    private void Save(Guid id, string done) =>
        SaveInBackground(() =>
        {
            // Zero means success. Clearing provisionalId after the write leaves no moment without
            // an ID; after another result it stays set and serves the rest of the session.
            if (storage.Save(InstallationKey, id.ToByteArray()) == 0)
            {
                SkyloomEngineLogging.Info(done);
                lock (idLock)
                {
                    provisionalId = null;
                }
            }
        });

    /// <summary>
    /// Chaining keeps the writes in the order of the calls. ContinueWith also runs after a failed
    /// task, so one failed write doesn't block the next. Callers hold idLock, since two unguarded
    /// updates of PendingSave could fork the chain.
    /// </summary>
    private void SaveInBackground(Action write) =>
        PendingSave = PendingSave.ContinueWith(_ => write(), TaskScheduler.Default);
}
