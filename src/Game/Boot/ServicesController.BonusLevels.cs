namespace Vex.Services;

/// <content>The bonus levels, which need the settings from afar.</content>
public sealed partial class ServicesController
{
    /// <summary>None before the settings from afar are there.</summary>
    public IBonusLevelService? BonusLevelService { get; private set; }

    private async Task InitializeBonusLevelsConfigAsync()
    {
        TellCall();
        await Until(() => LoadedServices.HasFlag(LoadedServices.RemoteConfigs));
        if (BonusLevelService != null)
        {
            Tell("BonusLevelService already built - skipping");
            return;
        }

        var (bridge, store) = (new SkyloomBonusLevelsBridge(Skyloom), new BonusLevelConsumptionStore());
        var settings = new FixedCacheSettings(Math.Max(1, bridge.GetBonusLevelsPrecacheCount()));
        var cache = await Frame.OnWorker(() => new PlayableLevelCacheFactory().Create(settings));
        var views = new PlayableLevelWebViewFactory
        {
            Order = Layers.Page,
            Curtain = BonusLevelCurtain.Build,
            IsSilent = static () => ConfigController.Instance.GetConfig<BonusLevelSettings>().isSilent,
        };
        BonusLevelService = new BonusLevelService(
            bridge,
            bridge,
            new BonusLevelsConfigProvider(bridge, store),
            new BonusLevelStateFactory(),
            cache,
            new PlayableLevelService(views),
            store);
        BonusLevelService.Initialize();
    }
}
