namespace EmberwickGames.Ads.Internal;

/// <summary>Works while its generation is in force. Stopped, it listens to nobody any more, also when it was never started.</summary>
internal interface IAdModuleService
{
    void Start(AdModuleSettings settings);

    void Stop();
}
