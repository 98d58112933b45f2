/*
 * Starts the services, then the networks with the ad units from the game's settings, and reports
 * the module as initialized only after both steps have succeeded.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>Entry point of loading strategy v2.6, which is configured by the game's settings only.</summary>
internal sealed class AdvertisementModuleEntryPoint_v2_6(
    EntryPointServices steps,
    AdSettingsHolder holder,
    MaxAdUnitExtraParameters parameters,
    params IAdModuleService[] services
) : AdvertisementEntryPoint(steps, parameters, services)
{
    public override async Task Initialize(AdModuleSettings settings)
    {
        // Ends without an exception, so callers learn of invalid settings only from the log and
        // the missing initialized event.
        if (StartServices(settings) is { Count: > 0 } errors)
        {
            Log.Error($"[ADMOD] [v2] Invalid AdModuleSettings:\n{string.Join('\n', errors)}");
            return;
        }

        settings.Services!.SkyloomSdk!.SetLogLevel(settings.Debug.SkyloomLogLevel);
        // Duplicates are removed within each type only.
        await StartNetworks(
            settings,
            [
                .. ((AdUnitType[])[AdUnitType.Banner, AdUnitType.Interstitial, AdUnitType.Rewarded]).SelectMany(type =>
                    holder.GetAdUnitIds(type).Distinct()
                ),
            ]
        );
        RaiseInitialized();
    }
}
