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
    /// Removes the player's properties that have the names of the struct's fields. The values of the fields are
    /// ignored.
    /// </summary>
    Outcome<ApiError> UnsetUserProperty(PropertyValue property);

    Outcome<ApiError> UnsetUserProperty(PropertyPath path);

    Outcome<ApiError> AddUserProperty(string name, PropertyValue property);
}
