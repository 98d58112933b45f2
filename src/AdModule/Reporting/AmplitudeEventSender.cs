namespace EmberwickGames.Ads.Internal;

/// <summary>Sends events to Amplitude, and optionally writes them to the log.</summary>
internal sealed class AmplitudeEventSender(IAmplitude amplitude, AdModuleLogWriter log) : IUserPropertyCounter
{
    public bool IsLogEnabled { get; set; }

    public void AddUserProperty(string name, double value)
    {
        Echo($"{name} + {EventParameters.ToInvariantString(value)}");
        amplitude.AddUserProperty(name, value);
    }

    public void SendEvent(string name, EventParameters? parameters)
    {
        Echo($"{name} {parameters}");
        amplitude.LogEvent(name, parameters);
    }

    private void Echo(string line)
    {
        if (IsLogEnabled)
        {
            log.Write($"[Amplitude] {line}");
        }
    }
}

/// <summary>Adds values to numeric properties in the player's analytics profile.</summary>
internal interface IUserPropertyCounter
{
    void AddUserProperty(string name, double value);
}
