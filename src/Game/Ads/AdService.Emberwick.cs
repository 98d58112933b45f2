using EmberwickGames.Ads;

namespace Lexora.Services;

/// <content>Ads from the studio's ad module, which is only used if the settings select it.</content>
public sealed partial class AdService
{
    private const string LogTag = "[EmberwickAdModule]";

    /// <summary>Disposes the ad module; null if it wasn't started.</summary>
    private Action? endModule;

    /// <summary>Reports a purchase to the ad backend, if the ad module has one.</summary>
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
        // Create the module on a worker thread, because it takes longer than a frame.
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
