namespace EmberwickGames.Ads.Internal;

/// <summary>
/// A service that runs while its loading strategy is active. Stopping it removes all event handlers, and is allowed
/// even if it was never started.
/// </summary>
internal interface IAdModuleService
{
    void Start(AdModuleSettings settings);

    void Stop();
}
