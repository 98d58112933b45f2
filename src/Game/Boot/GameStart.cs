namespace Lexora.App;

/// <summary>Starts the services in their order. The splash waits for them.</summary>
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

        // There is neither a cloud nor a host of settings: what lies here is all there is.
        ServicesController.Instance.Loaded(LoadedServices.LocalSave | LoadedServices.CloudSave | LoadedServices.RemoteConfigs);
        while (!await LevelsRepositoryService.Instance.Start(Destruction))
        {
            await Delay(1, Time.Real);
        }

        ServicesController.Instance.Loaded(LoadedServices.RemoteLevels);
        if (PlayerSave.Instance.HasLostLocal)
        {
            EventManager.Instance.Notify(new SaveDamagedEvent());
        }
    }
}
