/*
 * Filters events through FirebaseEventNameValidator and turns exceptions into warnings, so that a
 * rejected or failed event doesn't interrupt the caller.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Sends events to Firebase. Events and parameters that violate its rules are skipped.</summary>
internal sealed class FirebaseAnalyticsSender(IFirebase firebase, FirebaseEventNameValidator validator)
{
    public void LogEvent(string name, EventParameters? parameters = null)
    {
        if (!validator.IsValidEventName(name))
        {
            return;
        }

        try
        {
            // Int values are widened to long, so both integer types arrive as one. A parameter
            // that fails the check is dropped alone; the event still goes out without it.
            firebase.LogEvent(
                name,
                (parameters ?? [])
                    .ConvertValues(static value =>
                        value is int or long ? Convert.ToInt64(value, CultureInfo.InvariantCulture) : value
                    )
                    .FindAll(parameter => validator.IsValidParameter(parameter.Key, parameter.Value))
            );
        }
        catch (Exception exception)
        {
            Log.Warning($"[FirebaseAnalyticsSender] {name} was not sent: {exception.WithStackTrace()}");
        }
    }
}
