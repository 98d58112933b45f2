namespace Vex.Services;

/// <content>The bonus levels, which need the settings from afar.</content>
public sealed partial class ServicesController
{
    /// <summary>None before the settings from afar are there.</summary>
    public IBonusLevelService? BonusLevelService { get; private set; }

    private Task? bonusLevels;

    /// <summary>Every start that is tried comes by here, and two services would delete each other's downloads.</summary>
    private Task InitializeBonusLevelsConfigAsync()
    {
        LogCall();
        if (bonusLevels is { IsFaulted: false })
        {
            LogInfo("BonusLevelService already built - skipping");
            return bonusLevels;
        }

        return bonusLevels = BuildBonusLevels();
    }

    private async Task BuildBonusLevels()
    {
        await Until(() => LoadedServices.HasFlag(LoadedServices.RemoteConfigs));
        var (bridge, store) = (new SkyloomBonusLevelsBridge(Skyloom), new BonusLevelConsumptionStore());
        var settings = new FixedCacheSettings(Math.Max(1, bridge.GetBonusLevelsPrecacheCount()));
        var cache = await Frame.OnWorker(() => new PlayableLevelCacheFactory().Create(settings));
        var views = new PlayableLevelWebViewFactory
        {
            Order = Layers.Page,
            CreateLoadingScreen = BonusLevelLoadingScreen.Build,
            NeverLoads = static () => ConfigController.Instance.GetConfig<BonusLevelSettings>().isSilent,
        };
        BonusLevelService = new BonusLevelService(
            bridge,
            bridge,
            new BonusLevelsConfigProvider(bridge, store),
            new BonusLevelStateFactory(),
            cache,
            new PlayableLevelService(views),
            store
        );
        BonusLevelService.Initialize();
    }
}
