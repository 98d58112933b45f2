namespace Vex.Numbers;

/// <summary>Sets up the analytics services, and starts them once the player's ID is known.</summary>
public sealed class NumberService : Component, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    public NumbersSettings numbersSettings { get; } = new();

    /// <summary>
    /// Creates an adapter for each analytics service. The adapters queue events until the services are started.
    /// </summary>
    public void SetupNumbers()
    {
        numbersSettings.IsAmplitudeEnabled = true;
        numbersSettings.IsAppsFlyerEnabled = true;
        numbersSettings.IsFirebaseEnabled = true;
        Numbers.SetupNumbers(
            numbersSettings,
            ConfigController.Instance.GetConfig<UserPropertyKeysHolder>(),
            AnalyticsController.Instance.Platforms
        );
    }

    /// <summary>Starts the services, which then send the queued events.</summary>
    public void Initialize()
    {
        Numbers.Init(numbersSettings);
        OnInitialized?.Invoke();
    }

    [Unused]
    public void FailedToInitialize() => OnFailedToInitialize?.Invoke();
}
