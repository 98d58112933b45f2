namespace EmberwickGames.Ads;

/// <summary>
/// The game's access to the module: <see cref="IAdvertisementModule"/>,
/// <see cref="IAdvertisementModuleServicesProvider"/> and <see cref="AdModuleSetupSettings"/>.
/// </summary>
public interface ISingleton<T>
    where T : class
{
    /// <summary>
    /// Creates the module at the first use. Null if there is no <see cref="AdModulePlatform"/> yet, and for all other
    /// types.
    /// </summary>
    static T? Instance => EntryPoint.Resolve<T>();
}
