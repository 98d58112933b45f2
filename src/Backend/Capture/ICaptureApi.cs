using Skyloom.Tallybay.Capture;

namespace Skyloom.Tallybay;

/// <summary>
/// Receives analytics events and properties of the player. The methods return errors instead of throwing exceptions.
/// </summary>
public interface ICaptureApi
{
    Task<Outcome<ApiError<CaptureExecution>>> Capture(AnalyticsEvent eventEvent);

    Outcome<ApiError> SetUserProperty(string name, PropertyValue property);

    Outcome<ApiError> SetUserPropertyOnce(string name, PropertyValue property);

    Outcome<ApiError> SetUserPropertyPermanently(string name, PropertyValue property);

    /// <summary>
    /// Removes several of the player's properties at once. <paramref name="property"/> is a struct whose field names
    /// are the names of these properties. Structs and lists in its fields select nested properties. All other values
    /// are ignored.
    /// </summary>
    Outcome<ApiError> UnsetUserProperty(PropertyValue property);

    Outcome<ApiError> UnsetUserProperty(PropertyPath path);

    Outcome<ApiError> AddUserProperty(string name, PropertyValue property);
}
