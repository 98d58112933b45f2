namespace EmberwickGames.Ads.Internal;

/// <summary>What both generations do to start.</summary>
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

/// <summary>Starts and ends one generation of loading.</summary>
/// <param name="services">In the order in which they are started; they are stopped in the same.</param>
internal abstract class AdvertisementEntryPoint(
    EntryPointServices steps,
    MaxAdUnitExtraParameters parameters,
    params IAdModuleService[] services
) : IAdvertisementModule
{
    public event Action? Initialized;

    public abstract Task Initialize(AdModuleSettings settings);

    /// <summary>Leaves nobody behind who still listens.</summary>
    public virtual void Dispose()
    {
        foreach (var service in services)
        {
            LogService.Try(service.Stop);
        }
    }

    /// <summary>Hands the settings to all who need them.</summary>
    /// <returns>What the settings lack; then nothing has started.</returns>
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

    /// <summary>The last step before adverts can be had, to be done once in a run: the counters are added to what is there.</summary>
    protected async Task StartNetworks(AdModuleSettings settings, IReadOnlyCollection<string> adUnitIds)
    {
        steps.Telemetry.Initialize(settings);
        steps.Data.InitializeAsync(new(settings.Services!.SkyloomSdk!.Joybay.StateStorage)).Forget();
        await steps.Networks.InitializeAsync(settings, adUnitIds, parameters);
    }

    protected void RaiseInitialized() => Initialized?.Invoke();
}
