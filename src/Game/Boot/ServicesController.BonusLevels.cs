namespace Vex.Services;

/// <content>Starts the bonus levels once the remote settings are loaded.</content>
public sealed partial class ServicesController
{
    /// <summary>The service for bonus levels. Null until the remote settings are loaded.</summary>
    public IBonusLevelService? BonusLevelService { get; private set; }

    private Task? bonusLevels;

    /// <summary>
    /// Creates the service only once, although this is called for each attempt to start. Two services would delete each
    /// other's downloads.
    /// </summary>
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
        var bridge = new SkyloomBonusLevelsBridge(Skyloom);
        var store = new BonusLevelConsumptionStore();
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
