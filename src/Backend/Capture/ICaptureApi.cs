using Skyloom.Tallybay.Capture;

namespace Skyloom.Tallybay;

/// <summary>
/// Takes events and properties of the player for the data hub. Nothing here throws: what can't be sent is an outcome.
/// </summary>
public interface ICaptureApi
{
    Task<Outcome<ApiError<CaptureExecution>>> Capture(AnalyticsEvent eventEvent);

    Outcome<ApiError> SetUserProperty(string name, PropertyValue property);

    Outcome<ApiError> SetUserPropertyOnce(string name, PropertyValue property);

    Outcome<ApiError> SetUserPropertyPermanently(string name, PropertyValue property);

    /// <summary>Removes what the struct names; its values don't matter.</summary>
    Outcome<ApiError> UnsetUserProperty(PropertyValue property);

    Outcome<ApiError> UnsetUserProperty(PropertyPath path);

    Outcome<ApiError> AddUserProperty(string name, PropertyValue property);
}
