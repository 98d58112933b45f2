namespace EmberwickGames.Consent;

/// <summary>Entry point of the consent module: creates its services and starts them in two phases.</summary>
public sealed class ConsentModuleEntryPoint : IDisposable
{
    private readonly DoNotSellFlagProvider doNotSell;

    public ConsentModuleEntryPoint(ConsentPlatform platform, IAmplitude amplitude)
    {
        ConsentService = new(platform);
        DoNotSellAnalytics = new(amplitude);
        doNotSell = new(ConsentService, new(), DoNotSellAnalytics);
    }

    public ConsentService ConsentService { get; }

    public IDoNotSellFlagProvider DoNotSellFlagProvider => doNotSell;

    public IDoNotSellFlagModifier DoNotSellFlagModifier => doNotSell;

    public DoNotSellAnalytics DoNotSellAnalytics { get; }

    /// <summary>Determines the player's consent, and asks the player where the law requires it.</summary>
    /// <exception cref="TimeoutException">The consent platform doesn't respond.</exception>
    public Task Initialize(ConsentModuleSettings settings, CancellationToken cancellationToken) =>
        ConsentService.LaunchAsync(settings.IsDebugMode, settings.InternetConnectionHandler, cancellationToken);

    /// <summary>
    /// Determines whether data may be sold. Call this once analytics is ready, because changes are reported to it.
    /// </summary>
    public void InitializeDoNotSell() => doNotSell.Initialize();

    public void Dispose()
    {
        ConsentService.Dispose();
        doNotSell.Dispose();
    }
}
