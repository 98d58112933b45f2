using Skyloom;
using Skyloom.Tallybay.Capture;

namespace EmberwickGames.Ads.Internal;

/// <summary>Sends events to the backend's analytics service, as long as the player allows it.</summary>
internal sealed class AdEventsCaptureSender(Func<bool> isAllowed) : IUserPropertyCounter
{
    /// <summary>Name of the event parameter that is also sent as a <see cref="ComputedEventProperty"/>.</summary>
    private const string ComputedKey = "ad_value";

    private ISkyloomSdk? sdk;

    public void SetSdk(ISkyloomSdk? platform) => sdk = platform;

    public void AddUserProperty(string name, double value)
    {
        if (isAllowed())
        {
            sdk?.Tallybay.Capture.AddUserProperty(name, new(value));
        }
    }

    public void SendEvent(string name, EventParameters parameters)
    {
        if (sdk == null || !isAllowed())
        {
            return;
        }

        // Use a loop, because compiling a LINQ query over this type at its first use takes longer than a frame.
        var properties = new Dictionary<string, PropertyValue>();
        foreach (var (key, value) in parameters)
        {
            if (value != null)
            {
                properties[key] = ToProperty(value);
            }
        }

        sdk.Tallybay.Capture.Capture(
                properties.TryGetValue(ComputedKey, out var computed)
                    ? new AnalyticsEvent(name, properties, new ComputedEventProperty(ComputedKey, computed))
                    : new AnalyticsEvent(name, properties)
            )
            .Forget();
    }

    private static PropertyValue ToProperty(object value) =>
        value switch
        {
            bool flag => new(flag),
            double number => new(number),
            float number => new(number),
            int number => new(number),
            _ => new(EventParameters.ToInvariantString(value)),
        };
}
