namespace EmberwickGames.Ads;

/// <summary>
/// Gives the game access to the services and settings of the ad module: <see cref="IAdvertisementModule"/>,
/// <see cref="IAdvertisementModuleServicesProvider"/> and <see cref="AdModuleSetupSettings"/>.
/// </summary>
public interface ISingleton<T>
    where T : class
{
    /// <summary>
    /// The instance of <typeparamref name="T"/>. Creates the module at the first use. Null if
    /// <see cref="AdModulePlatform.Current"/> isn't set, and for types that the game has no access to.
    /// </summary>
    static T? Instance => EntryPoint.Resolve<T>();
}
