namespace EmberwickGames.Ads.Internal;

/// <summary>Tells Amplitude, and the log too when that is wished.</summary>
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

/// <summary>Keeps sums of what the player has seen.</summary>
internal interface IUserPropertyCounter
{
    void AddUserProperty(string name, double value);
}
