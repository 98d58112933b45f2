/*
 * Holds the module's single container and resolves a short list of types from it. The first
 * accepted request builds the container and later ones reuse it; after Close, the next request
 * builds a new one.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Creates the ad module when it is first used, and disposes it when the game closes.</summary>
internal static class EntryPoint
{
    private static readonly Type[] ResolvableTypes =
    [
        typeof(IAdvertisementModule),
        typeof(IAdvertisementModuleServicesProvider),
        typeof(AdModuleSetupSettings),
    ];

    private static ServiceContainer? container;

    /// <summary>
    /// Platform and type are checked before building, so a refused request returns null without
    /// creating the module.
    /// </summary>
    public static T? Resolve<T>()
        where T : class =>
        AdModulePlatform.Current is { } platform && ResolvableTypes.Contains(typeof(T))
            ? (container ??= Build(platform)).Resolve<T>()
            : null;

    public static void Close()
    {
        container?.Dispose();
        container = null;
    }

    internal static ServiceContainer Build(AdModulePlatform platform)
    {
        var created = new ServiceContainer();
        new AdModuleInstaller(created, platform).Install();
        return created;
    }
}
