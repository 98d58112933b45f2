namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Entry point of loading strategy v3.0, which is controlled by the backend. If the backend sends no valid response or
/// no ad units, the module falls back to v2.6.
/// </summary>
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
    /// <summary>Maximum seconds between two requests to the backend while ads are missing.</summary>
    private const int MaxRequestInterval = 300;

    private readonly CancellationTokenSource stopping = new();

    public override async Task Initialize(AdModuleSettings settings)
    {
        if (StartServices(settings) is { Count: > 0 } validationErrors)
        {
            var text = $"[ADMOD] [v3] Invalid settings:\n{string.Join('\n', validationErrors)}";
            Log.Error(text);
            errors.Report(text);
            return;
        }

        encryptor.Subscribe();
        await Frame.OnWorker(() => session.Initialize(settings));
        var failure = await InitializeBackend();
        if (stopping.IsCancellationRequested)
        {
            pools.Stop();
            return;
        }

        if (failure is { } reason)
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
    /// Requests new settings from the backend regularly while an ad type has no loaded ad. Otherwise, the backend only
    /// sends settings in response to reports on loaded and shown ads, so invalid settings would never be replaced.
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

    /// <summary>
    /// Requests the backend's settings and creates the ad pools. Returns an error message if that fails, otherwise
    /// null.
    /// </summary>
    private async Task<string?> InitializeBackend()
    {
        if (await client.RequestAsync() == null)
        {
            return "Initialization AdPool request sent failed.";
        }

        // Create the pools in the next frame, because applying the response already takes most of the current frame.
        await Frame.Next();
        return pools.CreatePools()
            ? null
            : "AdPools initialization failed. Backend not provided any valid ad unit ids.";
    }
}
