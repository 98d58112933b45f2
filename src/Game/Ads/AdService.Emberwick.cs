using EmberwickGames.Ads;

namespace Lexora.Services;

/// <content>The way of the advertising module, which few players have.</content>
public sealed partial class AdService
{
    private const string LogTag = "[EmberwickAdModule]";

    /// <summary>Set while the module runs.</summary>
    private Action? endModule;

    /// <summary>Tells the advertising backend, where there is one, of something that the player has bought.</summary>
    public void NotifyPurchase(string productId)
    {
        try
        {
            (AdModule as IBackendAdModule)?.NotifyPurchase(productId);
            Log.Info($"[PurchaseHandler] NotifyPurchase successful: {productId} : {Clock.UtcNow:o}");
        }
        catch (Exception exception)
        {
            Log.Warning($"[PurchaseHandler] NotifyPurchase failed: {exception.WithStackTrace()}");
        }
    }

    private void InitializeEmberwickAdModule()
    {
        if (EmberwickSettings.Build() is not { } settings)
        {
            OnFailedToInitialize?.Invoke();
            return;
        }

        AdModulePlatform.Current = EmberwickSettings.BuildPlatform();
        endModule = static () => AdModulePlatform.Current = null;
        StartEmberwick(settings).Forget();
    }

    private async Task StartEmberwick(AdModuleSettings settings)
    {
        // To make all its parts takes longer than a frame may.
        var (module, services) = await Frame.OnWorker(
            static () =>
                (
                    ISingleton<IAdvertisementModule>.Instance!,
                    ISingleton<IAdvertisementModuleServicesProvider>.Instance!
                ),
            Destruction
        );
        AdModule = new EmberwickAdModule(services, AdsSettings.FlexibleAd);
        var hasStarted = false;
        module.Initialized += OnEmberwickAdModuleInitialized;
        try
        {
            await module.Initialize(settings);
        }
        finally
        {
            module.Initialized -= OnEmberwickAdModuleInitialized;
            if (!hasStarted)
            {
                Log.Error($"{LogTag} Emberwick AdModule failed to initialize");
                OnFailedToInitialize?.Invoke();
            }
        }

        void OnEmberwickAdModuleInitialized()
        {
            Log.Info($"{LogTag} Emberwick AdModule Initialized callback");
            hasStarted = true;
            OnInitialized?.Invoke();
        }
    }
}
