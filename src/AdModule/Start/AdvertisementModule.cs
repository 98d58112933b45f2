namespace EmberwickGames.Ads.Internal;

/// <summary>
/// The ad module. Starts the loading strategy that the settings select, v2.6 or v3.0. If the backend doesn't send the
/// ad units that v3.0 needs, starts v2.6 instead.
/// </summary>
internal sealed class AdvertisementModule(
    AdUnitLoadStrategyProvider strategy,
    Pooling_v2_6.AdvertisementModuleEntryPoint_v2_6 older,
    Pooling_v3_0.AdvertisementModuleEntryPoint newer,
    ModuleInitializationSignal signal,
    BannerVisibilityCoordinator banners,
    ScrambledLogFormatter formatter,
    AmplitudeEventSender amplitude
) : IAdvertisementModule, IDisposable
{
    public event Action? Initialized
    {
        add
        {
            older.Initialized += value;
            newer.Initialized += value;
        }
        remove
        {
            older.Initialized -= value;
            newer.Initialized -= value;
        }
    }

    private AdvertisementEntryPoint Current => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0 ? newer : older;

    public async Task Initialize(AdModuleSettings settings)
    {
        try
        {
            formatter.SetDecryptionKey(settings.Debug.LogsDecryptionKey);
            amplitude.IsLogEnabled = settings.Debug.IsAmplitudeLogsForModuleEnabled;
            if (settings.Ad is { } ad)
            {
                strategy.ApplyConfiguredStrategy(ad.AdLoadStrategy);
            }

            await Current.Initialize(settings);
            if (strategy.HasFallenBack)
            {
                newer.Dispose();
                await older.Initialize(settings);
            }
        }
        finally
        {
            signal.SetInitialized();
        }
    }

    /// <summary>Stops the module. Pending and later requests complete without an ad.</summary>
    public void Dispose()
    {
        Current.Dispose();
        banners.Close();
        signal.SetInitialized();
    }
}
