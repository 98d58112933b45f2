namespace EmberwickGames.Ads;

/// <summary>The game's way to the module: <see cref="IAdvertisementModule"/>, <see cref="IAdvertisementModuleServicesProvider"/> and <see cref="AdModuleSetupSettings"/>.</summary>
public interface ISingleton<T>
    where T : class
{
    /// <summary>Makes the module when it is first asked for; none before there is an <see cref="AdModulePlatform"/>, and none of other types.</summary>
    static T? Instance => EntryPoint.Resolve<T>();
}
