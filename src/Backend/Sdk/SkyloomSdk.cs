/*
 * Creates the client and controls its start. The constructor sets up logging, finds the platform's
 * root object and builds the service wrappers on its fields. Callers may then set the log level
 * and must await Initialize before using the services. Failures of the platform and invalid input
 * are returned as outcomes built from an SdkErrorReport. After a successful start, device metadata
 * is sent, and its failure doesn't affect the result.
 */
using Skyloom.Joybay;
using Skyloom.Joybay.Authentication;
using Skyloom.LocalStorage;
using Skyloom.Privacy;
using Skyloom.Tallybay;

namespace Skyloom;

public static class PackageConstants
{
    public const string SdkVersion = "0.2.2";
    public const string ContractsVersion = "v0.105.2";
}

/// <summary>The client of the backend platform. There is only one per process.</summary>
public sealed class SkyloomSdk : ISkyloomSdk
{
    private readonly PlatformLibrary library;
    private readonly PlatformObject sdk;

    internal AuthRequestBuilder Requests { get; }

    /// <summary>Throws if the platform library lacks a class or field that the client needs.</summary>
    public SkyloomSdk(PlatformLibrary library, ISkyloomRuntime runtime)
    {
        this.library = library;
        // Set first so that the version line and later messages reach the runtime's log. The sink
        // is static and therefore shared by the whole process.
        SkyloomEngineLogging.Sink = runtime.Log;
        SkyloomEngineLogging.Warning(
            $"Skyloom SDK {PackageConstants.SdkVersion}, Contracts {PackageConstants.ContractsVersion}"
        );
        // The other wrappers hang on this object, so it has to be found before any of them is
        // created.
        sdk = library.Class(JniConstants.Classes.GlobalStatic).Field("shared").Field("sdk");
        Requests = new(runtime, new ApplicationScopeStorage(runtime.DataFolder));
        SecureStorage = new DeviceSecureStorage(sdk.Field("secureStorage"));
        // One object fills both properties below, so developer tools and services work on the same
        // account and personalization instances.
        var joybay = new JoybaySdk(sdk.Field("joybay"), library, runtime, Requests);
        Joybay = joybay;
        InternalDevTools = joybay;
        Tallybay = new TallybaySdk(sdk.Field("tallybay"));
    }

    public IJoybaySdk Joybay { get; }

    public ITallybaySdk Tallybay { get; }

    public IInternalDevTools InternalDevTools { get; }

    public IDeviceSecureStorage SecureStorage { get; }

    /// <summary>
    /// Subscribe and request on the same returned object. Reading the property again gives an
    /// instance without the handlers.
    /// </summary>
    public ITransparency Transparency => new Transparency();

    public Outcome<SetLogLevelError> SetLogLevel(LogLevel level)
    {
        // The level crosses as a number, so the values of LogLevel have to agree with those the
        // platform's fromInt expects.
        var platformLevel = library.Class(JniConstants.Classes.LogLevel).CallByName("fromInt", (int)level);
        // Only the integer 0 counts as success; a null result is a failure too.
        if (sdk.CallByName("setLogLevel", platformLevel) is not 0)
        {
            return Outcome<SetLogLevelError>.FromError(
                SdkErrorReport.NativeInternal(),
                LifecycleReasonMap.ToSetLogLevelError
            );
        }

        // Changed only after the platform has accepted the level, so a refusal leaves the client's
        // own logging as it was.
        SkyloomEngineLogging.LogLevel = level;
        return Outcome<SetLogLevelError>.Ok;
    }

    public async Task<Outcome<InitializeError>> Initialize(string? apiKey)
    {
        // " abc " is sent as "abc". Null and a key of spaces both end in the input error below,
        // before the platform is called.
        var key = apiKey?.Trim();
        if (string.IsNullOrEmpty(key))
        {
            SkyloomEngineLogging.Error("API key is empty");
            return Failure(SdkErrorReport.CrossPlatformInput());
        }

        try
        {
            // The platform's code itself isn't passed on: every nonzero result becomes the same
            // native internal error.
            if (await AwaitableAsync.ExecuteIntResult(sdk, "initAsync", key) != 0)
            {
                return Failure(SdkErrorReport.NativeInternal());
            }

            CollectMetadata();
            return Outcome<InitializeError>.Ok;
        }
        catch (Exception exception)
        {
            // An exception during the start is logged and becomes an internal client error, so the
            // caller handles an outcome instead of a throw.
            SkyloomEngineLogging.Exception(exception);
            return Failure(SdkErrorReport.CrossPlatformInternal());
        }

        static Outcome<InitializeError> Failure(SdkErrorReport report) =>
            Outcome<InitializeError>.FromError(report, LifecycleReasonMap.ToInitializeError);
    }

    /// <summary>Sends information about the device. The platform also works without it.</summary>
    private void CollectMetadata()
    {
        // Covers building the request as well as the call. An exception that escaped would make
        // Initialize report a failure although the platform had started.
        try
        {
            sdk.Call("collectMetadata", JniConstants.Sig.Bytes, Requests.Build().ToByteArray());
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception);
        }
    }
}
