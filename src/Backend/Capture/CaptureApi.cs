/*
 * Sends analytics events and player property changes to the platform as serialized protobuf
 * values. Capture awaits a callback that carries the result, while the property methods make a
 * synchronous call through Apply. Set and add operations reach Apply through Write, and removals
 * reach it through UnsetTree. Exceptions are logged and returned as internal errors, which keeps
 * the promise of ICaptureApi not to throw.
 */
using Google.Protobuf.WellKnownTypes;

namespace Skyloom.Tallybay.Capture;

public enum CaptureExecution
{
    Unspecified = 0,
}

/// <summary>An operation on a property of the player, with the codes used by the platform.</summary>
public enum UserPropertyOperation
{
    Set = 0,
    SetOnce = 1,
    SetPermanently = 2,
    Unset = 3,
    Add = 4,
}

public sealed class CaptureApi(PlatformObject capture) : PlatformUnit(capture), ICaptureApi
{
    /// <summary>
    /// Empty, so no platform reason is mapped to a specific CaptureExecution value here.
    /// </summary>
    private static readonly ExecutionMap<CaptureReason, CaptureExecution> Errors = [];

    public async Task<Outcome<ApiError<CaptureExecution>>> Capture(AnalyticsEvent eventEvent)
    {
        try
        {
            // A default AnalyticsEvent has null properties. Throwing inside the try block turns
            // that into a logged internal error before anything is sent.
            ArgumentNullException.ThrowIfNull(eventEvent.Properties);
            var properties = new PropertyValue(eventEvent.Properties).ToProtoValue().StructValue;
            var report = await AwaitableAsync.CallWithStringAndBytes(
                Platform,
                "captureRawAsync",
                eventEvent.Name,
                properties.ToByteArray()
            );
            // The awaited call yields null on success, so a report means failure.
            return report is null ? Outcome<ApiError<CaptureExecution>>.Ok : Failure(report);
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception);
            return Failure(SdkErrorReport.CrossPlatformInternal());
        }

        static Outcome<ApiError<CaptureExecution>> Failure(SdkErrorReport report) =>
            Outcome<ApiError<CaptureExecution>>.FromError(report, Errors.ToError);
    }

    public Outcome<ApiError> SetUserProperty(string name, PropertyValue property) =>
        Write(UserPropertyOperation.Set, name, property);

    public Outcome<ApiError> SetUserPropertyOnce(string name, PropertyValue property) =>
        Write(UserPropertyOperation.SetOnce, name, property);

    public Outcome<ApiError> SetUserPropertyPermanently(string name, PropertyValue property) =>
        Write(UserPropertyOperation.SetPermanently, name, property);

    /// <summary>
    /// The names of the properties to remove are the top-level fields of the tree, so no single
    /// name is passed. A value that isn't a struct, or has nothing to select, gives a null tree and
    /// thus an input error.
    /// </summary>
    public Outcome<ApiError> UnsetUserProperty(PropertyValue property) =>
        Apply(UserPropertyOperation.Unset, "", UnsetTree.Of(property));

    public Outcome<ApiError> UnsetUserProperty(PropertyPath path) => UnsetUserProperty(path.ToPropertyValue());

    public Outcome<ApiError> AddUserProperty(string name, PropertyValue property) =>
        Write(UserPropertyOperation.Add, name, property);

    /// <summary>
    /// A null property is mapped to a null message, which Apply rejects, so these operations can't
    /// be used to clear a property.
    /// </summary>
    private Outcome<ApiError> Write(UserPropertyOperation operation, string name, PropertyValue property) =>
        Apply(operation, name, property.IsNull() ? null : property.ToProtoValue());

    /// <summary>
    /// A null value marks invalid input and is answered without calling the platform.
    /// </summary>
    private Outcome<ApiError> Apply(UserPropertyOperation operation, string name, Value? value)
    {
        if (value is null)
        {
            return Outcome<ApiError>.FromError(SdkErrorReport.CrossPlatformInput(), ApiError.From);
        }

        try
        {
            // The operation crosses as its number, for example 4 for Add. Ok means only that this
            // call returned without an exception.
            Platform.Call(
                "setUserProperty",
                JniConstants.Sig.IntStringAndBytes,
                (int)operation,
                name,
                value.ToByteArray()
            );
            return Outcome<ApiError>.Ok;
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception);
            return Outcome<ApiError>.FromError(SdkErrorReport.CrossPlatformInternal(), ApiError.From);
        }
    }
}
