namespace Vex.Numbers;

/// <summary>Makes the analytics services ready, and starts them when it is known who plays.</summary>
public sealed class NumberService : Component, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    public NumbersSettings numbersSettings { get; } = new();

    /// <summary>From here on nothing that is sent is lost.</summary>
    public void SetupNumbers()
    {
        (numbersSettings.IsAmplitudeEnabled, numbersSettings.IsAppsFlyerEnabled, numbersSettings.IsFirebaseEnabled) = (
            true,
            true,
            true
        );
        Numbers.SetupNumbers(
            numbersSettings,
            ConfigController.Instance.GetConfig<UserPropertyKeysHolder>(),
            AnalyticsController.Instance.Platforms
        );
    }

    /// <summary>Lets out what has waited.</summary>
    public void Initialize()
    {
        Numbers.Init(numbersSettings);
        OnInitialized?.Invoke();
    }

    public void FailedToInitialize() => OnFailedToInitialize?.Invoke();
}
