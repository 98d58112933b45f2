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
        StartSaves();

        // The player waits longest for its answers. What it refuses at once, the saves have to hear.
        StartBackend();
        AnalyticsController.Instance.SetupNumbers();
        foreach (var service in (IService[])[LogService.Instance, LocallyService.Instance, AudioService.Instance, HapticsManager.Instance])
        {
            await service.Start(Destruction);
        }

        // While the player thinks about the answer, the levels come.
        var consent = FindOutConsent();

        // There is no host of settings: what lies here is all there is.
        ServicesController.Instance.Loaded(LoadedServices.LocalSave | LoadedServices.RemoteConfigs);
        while (!await LevelsRepositoryService.Instance.Start(Destruction))
        {
            await PopUpsManager.ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LocallyKeys.TRY_AGAIN)!.Finished;
        }

        await consent;
        ServicesController.Instance.Loaded(LoadedServices.RemoteLevels);
        if (PlayerSave.Instance.HasLostLocal)
        {
            EventManager.Instance.Notify(new SaveDamagedEvent());
        }
    }

    /// <summary>The game opens when the cloud has said what it holds of the player, or can't be had: then the player plays on without it.</summary>
    private void StartSaves()
    {
        var saves = SaveService.Instance;
        saves.OnLocalSaveFailed += saveWarning.Show;
        saves.OnCloudInitialized += OnCloudSaveInitialized;
        saves.Initialize();

        void OnCloudSaveInitialized()
        {
            saves.OnCloudInitialized -= OnCloudSaveInitialized;
            ServicesController.Instance.Loaded(LoadedServices.CloudSave);
        }
    }

    /// <summary>Nobody learns anything before the player has decided who may.</summary>
    private async Task FindOutConsent()
    {
        var isKnown = await UCConsentService.Instance.Start(Destruction);
        ServicesController.Instance.Loaded(isKnown ? LoadedServices.Usercentrics : LoadedServices.UsercentricsFailed);
        SignIn();
        AnalyticsController.Instance.StartNumbers();
        UCConsentService.Instance.InitializeDoNotSell();
    }

    private static void SignIn()
    {
        var loaded = ServicesController.Instance.LoadedServices;
        if (loaded.HasFlag(LoadedServices.SkyloomInitialized) && (loaded & (LoadedServices.Usercentrics | LoadedServices.UsercentricsFailed)) != 0)
        {
            SkyloomService.Instance.Auth();
        }
    }

    private static void StartBackend()
    {
        var (backend, services) = (SkyloomService.Instance, ServicesController.Instance);
        backend.OnInitialized += () =>
        {
            services.Loaded(LoadedServices.SkyloomInitialized);
            backend.RequestPermission(null);
            TimerService.Instance.Initialize();
            SignIn();
        };
        TimerService.Instance.OnInitialized += () => services.Loaded(LoadedServices.Timer);
        backend.OnAuthenticated += user =>
        {
            services.IsTestUser = user.IsDeveloper;
            services.Loaded(LoadedServices.SkyloomAuthenticated);
        };
        backend.Initialize();
    }
}
