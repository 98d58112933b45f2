namespace EmberwickGames.Ads.Internal;

/// <summary>Services that both loading strategies need to start.</summary>
internal sealed record EntryPointServices(
    AdModuleSettingsValidator Validator,
    AdSettingsHolder Settings,
    AdAnalyticsSettings AnalyticsSettings,
    AdSessionAnalyticsCounters Counters,
    AdEventsCaptureSender Capture,
    TelemetryInitializer Telemetry,
    AdModuleDataService Data,
    NetworkInitializer Networks
);

/// <summary>Starts and stops one loading strategy.</summary>
/// <param name="services">Started and stopped in this order.</param>
internal abstract class AdvertisementEntryPoint(
    EntryPointServices steps,
    MaxAdUnitExtraParameters parameters,
    params IAdModuleService[] services
) : IAdvertisementModule
{
    public event Action? Initialized;

    public abstract Task Initialize(AdModuleSettings settings);

    /// <summary>Stops all services, which removes their event handlers.</summary>
    public virtual void Dispose()
    {
        foreach (var service in services)
        {
            LogService.Try(service.Stop);
        }
    }

    /// <summary>Validates the settings and starts all services.</summary>
    /// <returns>Errors in the settings. If there are any, nothing was started.</returns>
    protected IReadOnlyList<string> StartServices(AdModuleSettings settings)
    {
        var errors = steps.Validator.Validate(settings);
        if (errors.Count == 0)
        {
            steps.Settings.Apply(settings);
            steps.AnalyticsSettings.Apply(settings.Ad!);
            steps.Counters.SetLaunchTime(settings.AppLaunchInitiatedTimestamp);
            steps.Capture.SetSdk(settings.Services!.SkyloomSdk);
            Array.ForEach(services, service => service.Start(settings));
        }

        return errors;
    }

    /// <summary>
    /// Initializes telemetry and the ad network, and loads the saved numbers of watched ads. Call this only once per
    /// session, because another call would add the saved numbers again.
    /// </summary>
    protected async Task StartNetworks(AdModuleSettings settings, IReadOnlyCollection<string> adUnitIds)
    {
        steps.Telemetry.Initialize(settings);
        steps.Data.InitializeAsync(new(settings.Services!.SkyloomSdk!.Joybay.StateStorage)).Forget();
        await steps.Networks.InitializeAsync(settings, adUnitIds, parameters);
    }

    protected void RaiseInitialized() => Initialized?.Invoke();
}
