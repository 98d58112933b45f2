namespace Lexora.App;

/// <summary>Starts the services in their order and brings the player straight to the board.</summary>
public sealed class GameStart : Component
{
    public required SaveWarning saveWarning { get; init; }

    protected override void OnStarted() => Start().Forget();

    private async Task Start()
    {
        // Something is to be seen before anything is loaded.
        await Frame.End(Destruction);
        var local = new LocalSaveConfigs();
        var store = new LocalStoreService(local.ConfigID);
        store.OnSaveSyncFailed += saveWarning.Show;
        PlayerSave.Instance.Initialize(new NullSaveService(), store, new CloudSaveConfigs(), local);
        foreach (var service in (IService[])[LogService.Instance, LocallyService.Instance, AudioService.Instance, HapticsManager.Instance])
        {
            await service.Start(Destruction);
        }

        // While other threads unpack the levels, this one makes ready what the first of them needs.
        var levels = LevelsRepositoryService.Instance.Start(Destruction);
        var board = GameplayScene.Build();
        ConfigController.Instance.GetConfig<ColorConfig>();
        while (!await levels)
        {
            await Delay(1, Time.Real);
            levels = LevelsRepositoryService.Instance.Start(Destruction);
        }

        Object.Stage!.Open(board);
    }
}
