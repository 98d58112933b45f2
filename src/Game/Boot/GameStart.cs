namespace Lexora.App;

/// <summary>Starts the services in their order and brings the player straight to the board.</summary>
public sealed class GameStart : Component
{
    protected override void OnStarted() => Start().Forget();

    private async Task Start()
    {
        // Something is to be seen before anything is loaded.
        await Frame.End(Destruction);
        var local = new LocalSaveConfigs();
        var store = new LocalStoreService(local.ConfigID);
        store.OnSaveSyncFailed += Object.Stage!.FindAll<SaveWarning>().First().Show;
        PlayerSave.Instance.Initialize(new NullSaveService(), store, new CloudSaveConfigs(), local);
        foreach (var service in (IService[])[LogService.Instance, LocallyService.Instance, AudioService.Instance, HapticsManager.Instance])
        {
            await Ready(service);
        }

        // While other threads unpack the levels, this one makes ready what the first of them needs.
        var levels = Ready(LevelsRepositoryService.Instance);
        var board = GameplayScene.Build();
        ConfigController.Instance.GetConfig<ColorConfig>();
        while (!await levels)
        {
            await Frame.Delay(1, Time.Real, Destruction);
            levels = Ready(LevelsRepositoryService.Instance);
        }

        var stage = Object.Stage!;
        stage.Open(board);
        stage.FindAll<GameplayController>(includeInactive: true).First().Show();
        EventManager.Instance.Notify(new ScreenTransitionCompletedEvent(ScreenType.Gameplay));
    }

    /// <summary>Starts a service and waits for its word; false when it failed.</summary>
    private async Task<bool> Ready(IService service)
    {
        var answer = new TaskCompletionSource<bool>();
        void Started() => answer.TrySetResult(true);
        void Failed() => answer.TrySetResult(false);
        service.OnInitialized += Started;
        service.OnFailedToInitialize += Failed;
        service.Initialize();
        var isReady = await answer.Task.WaitAsync(Destruction);
        service.OnInitialized -= Started;
        service.OnFailedToInitialize -= Failed;
        return isReady;
    }
}
