namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Starts the generation that the backend steers. Without a usable answer it gives way to the other one.</summary>
internal sealed class AdvertisementModuleEntryPoint(
    EntryPointServices steps,
    MaxAdUnitExtraParameters parameters,
    AdUnitLoadStrategyProvider strategy,
    AdPoolSessionProvider session,
    AdPoolPayloadEncryptor encryptor,
    AdPoolClient client,
    AdPoolsManager pools,
    CooldownSettingsProvider backend,
    AdModuleErrorReporter errors,
    params IAdModuleService[] services
) : AdvertisementEntryPoint(steps, parameters, [pools, .. services])
{
    /// <summary>Seconds after which the backend is asked again while adverts lack, at the latest.</summary>
    private const int MaxRequestInterval = 300;

    private readonly CancellationTokenSource stopping = new();

    public override async Task Initialize(AdModuleSettings settings)
    {
        if (StartServices(settings) is { Count: > 0 } faults)
        {
            var text = $"[ADMOD] [v3] Invalid settings:\n{string.Join('\n', faults)}";
            Log.Error(text);
            errors.Report(text);
            return;
        }

        encryptor.Subscribe();
        await Frame.OnWorker(() => session.Initialize(settings));
        var fault = await InitializeBackend();
        if (stopping.IsCancellationRequested)
        {
            pools.Stop();
            return;
        }

        if (fault is { } reason)
        {
            errors.Report(
                $"[AdvertisementModuleEntryPoint] {reason} Switching to AdUnitLoadStrategy.{(int)AdUnitLoadStrategy.Pooling_v2_6}"
            );
            strategy.SetStrategy(AdUnitLoadStrategy.Pooling_v2_6);
            return;
        }

        var adUnitIds = backend
            .AdConfigBundle.Banner!.GetAdUnitIds()
            .Concat(backend.AdConfigBundle.SessionAdUnit!.AdTypes.SelectMany(static type => type.GetAdUnitIds()));
        await StartNetworks(settings, [.. adUnitIds.Distinct()]);
        if (stopping.IsCancellationRequested)
        {
            return;
        }

        pools.StartLoops();
        RequestSettingsWhileAdsAreMissing(stopping.Token).Forget();
        RaiseInitialized();
    }

    public override void Dispose()
    {
        stopping.Cancel();
        base.Dispose();
        encryptor.Unsubscribe();
        session.Unsubscribe();
    }

    /// <summary>
    /// The backend is told of every advert that comes or is shown, and answers how to load the next. Where none comes, its last answer may
    /// be the reason.
    /// </summary>
    private async Task RequestSettingsWhileAdsAreMissing(CancellationToken token)
    {
        while (true)
        {
            await Frame.Delay(Math.Min(pools.RecacheInterval, MaxRequestInterval), Time.Real, token);
            if (pools.HasEmptyPool)
            {
                client.RequestAsync().Forget();
            }
        }
    }

    /// <summary>What keeps the backend from steering; nothing as a rule.</summary>
    private async Task<string?> InitializeBackend()
    {
        if (await client.RequestAsync() == null)
        {
            return "Initialization AdPool request sent failed.";
        }

        // To take over the answer and to make the pools would together hold up a frame for too long.
        await Frame.Next();
        return pools.CreatePools()
            ? null
            : "AdPools initialization failed. Backend not provided any valid ad unit ids.";
    }
}
