namespace Lexora.SplashScreen;

/// <summary>Shows the splash screen until all required services are loaded, then opens the game.</summary>
public sealed class SplashScreenManager : Component
{
    private const float InitialDelay = 0.1f;

    /// <summary>Whether the splash screen has ended and the game is open.</summary>
    public static bool LoadingComplete { get; private set; }

    public required SplashAnimation splashAnimation { get; init; }

    /// <summary>
    /// Seconds until the game opens, after loading is complete and the request for notifications is answered.
    /// </summary>
    public float waitTime { get; init; } = 0.5f;

    private static LoadedServices Loaded => ServicesController.Instance.LoadedServices;

    public static LoadedServices RequiredServices() =>
        LoadedServices.LocalSave
        | LoadedServices.CloudSave
        | LoadedServices.RemoteConfigs
        | LoadedServices.RemoteLevels;

    public void UpdateProgress(float progress) => splashAnimation.SetProgress(progress);

    protected override void OnEnabled() =>
        Subscribe(
            ShowProgress,
            on => ServicesController.Instance.OnServiceLoaded += on,
            off => ServicesController.Instance.OnServiceLoaded -= off
        );

    protected override void OnStarted() => OpenGame().Forget();

    private void ShowProgress()
    {
        var required = (uint)RequiredServices();
        UpdateProgress((float)uint.PopCount((uint)Loaded & required) / uint.PopCount(required));
    }

    private async Task OpenGame()
    {
        LoadingComplete = false;
        await Delay(InitialDelay, Time.Real);

        // Build the scene as soon as the save and the settings are loaded. Other threads are still unpacking the
        // levels.
        await Until(static () => Loaded.HasFlag(LoadedServices.LocalSave | LoadedServices.RemoteConfigs));
        var gameplay = GameplayScene.Build();
        ConfigController.Instance.GetConfig<ColorConfig>();
        await Until(static () => Loaded.HasFlag(RequiredServices()));
        Log.Info($"SplashScreenManager: ServicesController.Instance.LoadedServices: {Loaded}");
        Log.Info("SplashScreenManager: Now loading the gameplay");
        splashAnimation.SetComplete();
        OneSignalService.Instance.ShowNotificationPermission();
        await OneSignalService.Instance.WhenPermissionAnswered;
        await Delay(waitTime, Time.Real);
        Object.Stage!.Open(gameplay);
        LoadingComplete = true;
        Log.Info("[SplashScreenManager] LoadingComplete = true");
    }
}
