namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Starts the generation that the backend steers. Without a usable answer it gives way to the other one.</summary>
internal sealed class AdvertisementModuleEntryPoint(
    StartSteps steps,
    MaxAdUnitExtraParameters parameters,
    AdUnitLoadStrategyProvider strategy,
    AdPoolSessionProvider session,
    AdPoolPayloadEncryptor encryptor,
    AdPoolClient client,
    AdPoolsManager pools,
    CooldownSettingsProvider backend,
    AdModuleErrorReporter errors,
    params IAdModuleService[] services)
    : AdvertisementEntryPoint(steps, parameters, [pools, .. services])
{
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
        if (await FindFault() is { } reason)
        {
            errors.Report($"[AdvertisementModuleEntryPoint] {reason} Switching to AdUnitLoadStrategy.{(int)AdUnitLoadStrategy.Pooling_v2_6}");
            strategy.SetStrategy(AdUnitLoadStrategy.Pooling_v2_6);
            return;
        }

        var adUnitIds = backend.AdConfigBundle.Banner!.GetAdUnitIds()
            .Concat(backend.AdConfigBundle.SessionAdUnit!.AdTypes.SelectMany(static type => type.GetAdUnitIds()));
        await StartNetworks(settings, [.. adUnitIds.Distinct()]);
        pools.StartLoops();
        RaiseInitialized();
    }

    public override void Dispose()
    {
        base.Dispose();
        encryptor.Unsubscribe();
        session.Unsubscribe();
    }

    /// <summary>What keeps the backend from steering; nothing as a rule.</summary>
    private async Task<string?> FindFault()
    {
        if (await client.RequestAsync() == null)
        {
            return "Initialization AdPool request sent failed.";
        }

        // To take over the answer and to make the pools would together hold up a frame for too long.
        await Frame.Next();
        return pools.CreatePools() ? null : "AdPools initialization failed. Backend not provided any valid ad unit ids.";
    }
}
